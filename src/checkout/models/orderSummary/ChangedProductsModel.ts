import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ChangedProductsModel = ReturnType<typeof ChangedProductsModel.fromJson>
export type ChangedProductModel = ReturnType<typeof toChangedProduct>

const asIs = (json: unknown) => json

/** Why an order was refused: what has changed in the shop since the products came into the cart. */
export const ChangedProductsModel = {
  fromJson(json: unknown) {
    const { list, object } = read(json)
    const exclusive = read(object('precoPorLinkValidacoes', asIs))
    return {
      stock: list('estoqueValidacoes', toChangedProduct),
      price: list('precoValidacoes', toChangedProduct),
      exclusiveStock: exclusive.list('estoqueValidacoes', toChangedProduct),
      /** Their exclusive price has ended. */
      exclusivePeriod: exclusive.list('periodoValidacoes', toChangedProduct),
    }
  },
}

function toChangedProduct(json: unknown) {
  const { integer, object } = read(json)
  const item = read(object('item', asIs))
  const picture = item.text('urlImage1')
  return {
    title: item.text('nameSku'),
    reference: item.code('model'),
    image: picture && `${Environment.imageHost}/256/${picture}`,
    stock: item.integer('stock', null),
    idSku: item.integer('idSku', null),
    /** How many of them the order wants, and how many may still be sold; none where the service doesn't tell. */
    quantity: item.integer('quantity', null),
    stockAllowedSale: integer('estoquePermitidoVenda', null),
  }
}
