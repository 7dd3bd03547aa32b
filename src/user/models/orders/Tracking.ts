import { read } from '#/core/models/read'

export type Tracking = ReturnType<typeof Tracking.fromJson>

const unreachedColours = ['#b5b5b5', '#CFCFD4']

/** A point on the way of a delivery. */
export const Tracking = {
  fromJson(json: unknown) {
    const { text, flag } = read(json)
    const colour = text('corTracking')
    return {
      /** "ETR" on its way, "NFS" invoice issued …; empty for what lies ahead. */
      code: text('ponto'),
      title: text('descricaoTracking'),
      date: text('data'),
      isReached: !unreachedColours.includes(colour),
      /** "#" and six digits; empty for anything else, which has no business in a style. */
      colour: /^#[\da-f]{6}$/i.test(colour) ? colour : '',
      // these two come as texts
      hasBillet: text('reimprimirBoleto') === 'true',
      hasPix: text('reimprimirPix') === 'true',
      hasInvoice: flag('notaFiscalDisponivel'),
      canBeTracked: flag('verEntrega'),
    }
  },
}
