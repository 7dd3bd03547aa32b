import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read, required } from '#/core/models/read'

export function parseOrderWithGuarantees(json: unknown) {
  const { requiredInteger, text, decimal } = read(json)
  return {
    orderCode: String(requiredInteger('codPedido')),
    /** For example "31/05/2026 14:30:00". */
    date: text('dataPedido'),
    /** The price of all extended warranties in the order. */
    total: decimal('totalGarantia'),
  }
}

/** A product of an order, with the extended warranty that was bought for it. */
export const GuaranteItemsModel = {
  fromMap(json: unknown) {
    const { integer, text, decimal, object } = read(json)
    return {
      productId: integer('codProduto'),
      name: text('nomeProduto'),
      picture: buildPictureUrl(text('foto')),
      quantity: integer('quantidade'),
      price: decimal('preco'),
      guarantee: required(object('garantia', parseGuarantee)),
    }
  },
}

function parseGuarantee(json: unknown) {
  const { integer, decimal } = read(json)
  return { months: integer('periodo'), price: decimal('valorGarantia') }
}
