import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type SimilarProductModel = ReturnType<typeof SimilarProductModel.fromJson>

const similarKeys = {
  id: 'id',
  name: 'nome',
  model: 'reference',
  image: 'imagem1',
  cashPrice: 'precoBoleto',
  installmentCount: 'qtdeParcelas',
  points: 'pontosAVista',
}
const replacementKeys = {
  id: 'codProduto',
  name: 'nomeProduto',
  model: 'model',
  image: 'foto',
  cashPrice: 'precoVista',
  installmentCount: 'qtdeParcela',
  points: 'pontos',
}

/** A product that is offered instead of one that can't be bought. */
export const SimilarProductModel = {
  /** Set `isReplacement` for the product that replaces a discontinued one, because the service uses other JSON keys for it. */
  fromJson(json: unknown, { isReplacement = false } = {}) {
    const { integer, decimal, text, object } = read(json)
    const keys = isReplacement ? replacementKeys : similarKeys
    const readCategoryName = (key: string) => object(key, group => read(group).text('categoriaNome')) ?? ''
    const totalPrice = decimal('price') // when the product is paid in instalments
    return {
      id: integer(keys.id),
      name: text(keys.name),
      model: text(keys.model, null) ?? text('model'), // some answers have it under "model" instead
      image: buildPictureUrl(text(keys.image)),
      value: decimal(keys.cashPrice) || totalPrice, // 0 means that there is no cash price
      installmentCount: integer(keys.installmentCount, 1),
      installmentValue: decimal('valorParcela'),
      points: integer(keys.points),
      stock: decimal('estoque'),
      price: totalPrice,
      categoryName: readCategoryName('categoria'),
      subCategoryName: readCategoryName('subCategoria'),
      brandName: text('nomeMarca'),
    }
  },
}
