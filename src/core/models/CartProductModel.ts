import { read } from '#/core/models/read'

/** One line of the cart; `idWarranty` 0 means no extended warranty, `ppl` is the code of an exclusive price. */
export type CartProductModel = ReturnType<typeof CartProductModel.fromJson>

export const CartProductModel = {
  fromJson(json: unknown) {
    const { integer, text, inner } = read(json)
    return {
      idProduct: integer('codItem'),
      quantity: integer('qtd', 1),
      idWarranty: 0,
      ppl: text('ppl', null),
      title: text('produto'),
      category: inner('categoria', category => read(category).code('codigo')) ?? '',
    }
  },
}
