import { read } from '#/core/models/read'

export type FlagCardModel = ReturnType<typeof FlagCardModel.fromDocument>

/** What the store calls a card's brand, and a payment with it; nothing when the lookup gave no answer. */
export const FlagCardModel = {
  fromDocument(json: unknown) {
    const { text, code } = read(json)
    return {
      codBandeira: text('codBandeira', null),
      idFormaPagamentoVaskor: code('idFormaPagamentoVaskor') || null,
    }
  },
}
