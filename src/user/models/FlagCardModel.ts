import { read } from '#/core/models/read'

/** The store's codes for a card brand and for a payment with it. Both are null if the brand could not be looked up. */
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
