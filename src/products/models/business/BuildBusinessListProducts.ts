import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BuildBusinessListProducts = ReturnType<typeof BuildBusinessListProducts.fromDocument>

/** The products of a kit that belong to one category. */
export const BuildBusinessListProducts = {
  fromDocument(json: unknown) {
    const { integer, text, list } = read(json)
    return {
      idCategory: required(integer('codigo', null)),
      nameCategory: required(text('descricaoAbreviada', null)),
      products: list('produtos', BuildBusinessProduct.fromDocument),
    }
  },
}

export type BuildBusinessProduct = ReturnType<typeof BuildBusinessProduct.fromDocument>

/** A product of a kit. If several categories contain it, it has the same quantity in all of them. */
export const BuildBusinessProduct = {
  fromDocument(json: unknown) {
    const { integer, text, code, decimal } = read(json)
    const picture = text('foto')
    return {
      idProduct: required(integer('codProduto', null)),
      /** The id of this entry of the kit. The cart is filled with these ids. */
      codItem: required(integer('codItem', null)),
      /** The quantity that the store suggests, until the customer changes it. */
      qtdSelected: required(integer('qtd', null)),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      name: text('produto'),
      reference: code('codigo'),
      billetPrice: decimal('precoBoleto'),
      isSoldOut: decimal('estoque') < 1,
      /** How many units may be bought. At least 1, because the service leaves out some limits. */
      limit: Math.max(1, Math.trunc(decimal('estoquePermitidoVenda'))),
    }
  },
}
