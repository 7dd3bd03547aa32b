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
    const { integer, decimal, text, object, has } = read(json)
    const keys = isReplacement ? replacementKeys : similarKeys
    const readCategoryName = (key: string) => object(key, group => read(group).text('categoriaNome')) ?? ''
    return {
      id: integer(keys.id),
      name: text(keys.name),
      // `keys.model` is `reference`, and products without that key may have a `model` instead
      model: text(has(keys.model) ? keys.model : 'model'),
      image: buildPictureUrl(text(keys.image)),
      /** The cash price, or `price` if there is no cash price. */
      value: decimal(keys.cashPrice) || decimal('price'),
      installmentCount: integer(keys.installmentCount, 1),
      installmentValue: decimal('valorParcela'),
      points: integer(keys.points),
      stock: decimal('estoque'),
      price: decimal('price'),
      categoryName: readCategoryName('categoria'),
      subCategoryName: readCategoryName('subCategoria'),
      brandName: text('nomeMarca'),
    }
  },
}
