import { read } from '#/core/models/read'

/** What the store calls a card's brand, and a payment with it; nothing when the lookup gave no answer. */
export const FlagCardModel = {
  fromDocument(json: unknown) {
    const { code } = read(json)
    const payment = code('idFormaPagamentoVaskor')
    return {
      codBandeira: code('codBandeira') || null,
      idFormaPagamentoVaskor: payment === 'null' ? null : payment || null,
    }
  },
}
