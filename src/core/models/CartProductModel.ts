import { read } from '#/core/models/read'

/** One line of the cart; `idWarranty` 0 means no extended warranty, `ppl` is the code of an exclusive price. */
export type CartProductModel = ReturnType<typeof CartProductModel.fromJson>

/** A product of a favourite list or a kit, on its way to the cart: the list names its entries by codes of their own. */
export interface ListEntry {
  codItem: number
  product: CartProductModel
  /** Of one unit, as the customer was shown it. */
  cashPrice: number
}

export const CartProductModel = {
  /** Of a list's entry. */
  fromJson(json: unknown) {
    const { integer, text, object } = read(json)
    return {
      idProduct: integer('codProduto'),
      quantity: integer('qtd', 1),
      idWarranty: 0,
      ppl: text('ppl', null),
      title: text('produto'),
      category: object('categoria', category => read(category).code('codigo')) ?? '',
    }
  },
}
