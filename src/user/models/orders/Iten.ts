import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type Iten = ReturnType<typeof Iten.fromJson>

/** A product in a delivery. */
export const Iten = {
  fromJson(json: unknown) {
    const { integer, text, decimal, object } = read(json)
    return {
      productCode: integer('codProduto'),
      name: text('nomeProduto'),
      image: buildPictureUrl(text('foto')),
      quantity: integer('quantidade'),
      price: decimal('preco'),
      warranty: object('garantia', parseWarranty),
    }
  },
}

function parseWarranty(json: unknown) {
  const { has, code, decimal } = read(json)
  // `months` is a text such as "12", because the pages only show it
  return has('idGarantia') ? { months: code('periodo'), price: decimal('valorGarantia') } : undefined
}
