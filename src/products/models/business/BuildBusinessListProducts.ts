import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BuildBusinessListProducts = ReturnType<typeof BuildBusinessListProducts.fromDocument>

/** The products of a kit that belong to one category. */
export const BuildBusinessListProducts = {
  fromDocument(json: unknown) {
    const { requiredInteger, text, list } = read(json)
    return {
      idCategory: requiredInteger('codigo'),
      nameCategory: required(text('descricaoAbreviada', null)), // a category without a name is left out
      products: list('produtos', BuildBusinessProduct.fromDocument),
    }
  },
}

export type BuildBusinessProduct = ReturnType<typeof BuildBusinessProduct.fromDocument>

/** A product of a kit. If several categories contain it, it has the same quantity in all of them. */
export const BuildBusinessProduct = {
  fromDocument(json: unknown) {
    const { requiredInteger, text, code, decimal } = read(json)
    const picture = text('foto')
    const suggestedQuantity = requiredInteger('qtd')
    const saleLimit = Math.trunc(decimal('estoquePermitidoVenda'))
    return {
      idProduct: requiredInteger('codProduto'),
      /** The id of this entry of the kit. To add the kit's products to the cart, send these ids, not `idProduct`. */
      codItem: requiredInteger('codItem'),
      /** The quantity that the store suggests, until the customer changes it. */
      qtdSelected: suggestedQuantity,
      image: picture && `${Environment.imageHost}/256/${picture}`,
      name: text('produto'),
      reference: code('codigo'),
      billetPrice: decimal('precoBoleto'),
      isSoldOut: decimal('estoque') < 1,
      /** How many units may be bought, at least 1. If the service sends no limit, or 0, the suggested quantity is the limit. */
      limit: Math.max(1, saleLimit > 0 ? saleLimit : suggestedQuantity),
    }
  },
}
