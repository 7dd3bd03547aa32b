import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type BuildBusinessListProducts = ReturnType<typeof BuildBusinessListProducts.fromDocument>

/** One category of a kit. */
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

/** A product of a kit. It may stand in several categories, with one quantity for all of them. */
export const BuildBusinessProduct = {
  fromDocument(json: unknown) {
    const { integer, text, code, decimal } = read(json)
    const picture = text('foto')
    return {
      idProduct: required(integer('codProduto', null)),
      /** Names this entry of the list to the cart. */
      codItem: required(integer('codItem', null)),
      /** As suggested, until the customer changes it. */
      qtdSelected: required(integer('qtd', null)),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      name: text('produto'),
      reference: code('codigo'),
      billetPrice: decimal('precoBoleto'),
      isSoldOut: decimal('estoque') < 1,
      /** The most that may be bought. One at least: the service leaves out some limits. */
      limit: Math.max(1, Math.trunc(decimal('estoquePermitidoVenda'))),
    }
  },
}
