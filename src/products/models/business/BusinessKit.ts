import { read } from '#/core/models/read'

export type BusinessKit = ReturnType<typeof BusinessKit.fromJson>

/** A ready-made shopping list for a kind of business. */
export const BusinessKit = {
  fromJson(json: unknown) {
    const { requiredInteger, text } = read(json)
    return { code: requiredInteger('codLista'), name: text('nomeLista') }
  },
}
