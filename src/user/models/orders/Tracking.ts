import { read } from '#/core/models/read'

export type Tracking = ReturnType<typeof Tracking.fromJson>

const unreachedColours = ['#b5b5b5', '#CFCFD4']

/** A tracking point of a delivery, such as "shipped". */
export const Tracking = {
  fromJson(json: unknown) {
    const { text, flag } = read(json)
    const colour = text('corTracking')
    return {
      /** For example "ETR" (shipped or ready for pickup) or "NFS" (invoiced). Empty if the delivery hasn't got that far yet. */
      code: text('ponto'),
      title: text('descricaoTracking'),
      date: text('data'),
      /** The service has no field for this, but it sends a grey colour for each point that isn't reached. */
      isReached: !unreachedColours.includes(colour),
      /** A colour such as "#21AD34". Any other text becomes empty, so that the service can't put other CSS into the page. */
      colour: /^#[\da-f]{6}$/i.test(colour) ? colour : '',
      // not `flag`, because only the text "true" means yes here: `flag` also accepts "TRUE" and 1
      hasBillet: text('reimprimirBoleto') === 'true',
      hasPix: text('reimprimirPix') === 'true',
      hasInvoice: flag('notaFiscalDisponivel'),
      canBeTracked: flag('verEntrega'),
    }
  },
}
