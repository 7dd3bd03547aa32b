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
  /** Reads a product of a favourite list, so that it can be added to the cart. The cart itself is read elsewhere. */
  fromJson(json: unknown) {
    const { integer, text, object } = read(json)
    const categoryCode = object('categoria', category => read(category).code('codigo'))
    return {
      idProduct: integer('codProduto'),
      quantity: integer('qtd', 1),
      /** The id of the extended warranty. 0 means none: products of a favourite list are added to the cart without one. */
      idWarranty: 0,
      /** The code of an exclusive price, which customers get with a link. Null for the regular price. */
      ppl: text('ppl', null),
      title: text('produto'),
      /** Only for analytics. From a favourite list, this is the category's code; from the product's page, the category's name. */
      category: categoryCode ?? '',
    }
  },
}
