import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ChangedProductsModel = ReturnType<typeof ChangedProductsModel.fromJson>
export type ChangedProductModel = ReturnType<typeof changedProduct>

const asIs = (json: unknown) => json

/** Why an order was refused: what has changed in the shop since the products came into the cart. */
export const ChangedProductsModel = {
  fromJson(json: unknown) {
    const { list, inner } = read(json)
    const exclusive = read(inner('precoPorLinkValidacoes', asIs))
    return {
      stock: list('estoqueValidacoes', changedProduct),
      price: list('precoValidacoes', changedProduct),
      exclusiveStock: exclusive.list('estoqueValidacoes', changedProduct),
      /** Their exclusive price has ended. */
      exclusivePeriod: exclusive.list('periodoValidacoes', changedProduct),
    }
  },
}

function changedProduct(json: unknown) {
  const { integer, inner } = read(json)
  const item = read(inner('item', asIs))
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
