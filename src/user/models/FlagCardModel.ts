import { read } from '#/core/models/read'

/** The codes of a card brand: the store's own, and that of Vaskor, which processes the payments. Both are null if unknown. */
export const FlagCardModel = {
  fromDocument(json: unknown) {
    const { code } = read(json)
    const paymentId = code('idFormaPagamentoVaskor')
    // the service may send the text "null"
    const hasPaymentId = paymentId !== '' && paymentId !== 'null'
    return {
      codBandeira: code('codBandeira') || null,
      idFormaPagamentoVaskor: hasPaymentId ? paymentId : null,
    }
  },
}
