import { read } from '#/core/models/read'

export type CartProductModel = ReturnType<typeof CartProductModel.fromJson>

/** A product that is added to the cart from a favourite list or a kit. */
export interface ListEntry {
  /** The code of the entry in the list, not of the product. */
  codItem: number
  product: CartProductModel
  /** The price per unit that the customer sees when they add the product. If the cart has a higher price, a notice tells them. */
  cashPrice: number
}

export const CartProductModel = {
  /** Reads an entry of a favourite list. */
  fromJson(json: unknown) {
    const { integer, text, object } = read(json)
    return {
      idProduct: integer('codProduto'),
      quantity: integer('qtd', 1),
      /** 0 if the customer hasn't chosen an extended warranty. */
      idWarranty: 0,
      /** The code of an exclusive price. */
      ppl: text('ppl', null),
      title: text('produto'),
      /** For analytics. Here it is the category's code, but a product that is added elsewhere has the category's name. */
      category: object('categoria', category => read(category).code('codigo')) ?? '',
    }
  },
}
