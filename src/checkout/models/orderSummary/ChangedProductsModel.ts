import { keepUnparsed, read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ChangedProductsModel = ReturnType<typeof ChangedProductsModel.fromJson>
export type ChangedProductModel = ReturnType<typeof parseChangedProduct>

/** The products that made the service refuse an order, grouped by what has changed since they were added to the cart. */
export const ChangedProductsModel = {
  fromJson(json: unknown) {
    const { list, object } = read(json)
    const exclusive = read(object('precoPorLinkValidacoes', keepUnparsed))
    return {
      /** Products of which fewer units are left than the customer wants. */
      withLessStock: list('estoqueValidacoes', parseChangedProduct),
      withNewPrice: list('precoValidacoes', parseChangedProduct),
      /** Products with too few units left at their exclusive price, which is valid only for customers with a special link. */
      withLessExclusiveStock: exclusive.list('estoqueValidacoes', parseChangedProduct),
      /** Products whose exclusive price, which was valid for customers with a special link, has expired. */
      withExpiredPrice: exclusive.list('periodoValidacoes', parseChangedProduct),
    }
  },
}

function parseChangedProduct(json: unknown) {
  const change = read(json)
  const item = read(change.object('item', keepUnparsed))
  const picture = item.text('urlImage1')
  return {
    title: item.text('nameSku'),
    reference: item.code('model'),
    image: picture && `${Environment.imageHost}/256/${picture}`,
    stock: item.integer('stock', null),
    idSku: item.integer('idSku', null),
    /** How many units were ordered. Null if the service doesn't say. */
    quantity: item.integer('quantity', null),
    /** How many units may still be sold. Null if the service doesn't say. */
    stockAllowedSale: change.integer('estoquePermitidoVenda', null),
  }
}
