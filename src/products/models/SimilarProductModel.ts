import { buildPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type SimilarProductModel = ReturnType<typeof SimilarProductModel.fromJson>

/** A product that is offered instead of one that can't be bought. */
export const SimilarProductModel = {
  /** Set `isReplacement` for a record inside the one of a discontinued product, because its keys are different. */
  fromJson(json: unknown, { isReplacement = false } = {}) {
    const { integer, decimal, text, object, has } = read(json)
    const readCategoryName = (key: string) => object(key, group => read(group).text('categoriaNome')) ?? ''
    return {
      id: integer(isReplacement ? 'codProduto' : 'id'),
      name: text(isReplacement ? 'nomeProduto' : 'nome'),
      model: text(!isReplacement && has('reference') ? 'reference' : 'model'),
      image: buildPictureUrl(text(isReplacement ? 'foto' : 'imagem1')),
      /** The cash price, or `price` if there is no cash price. */
      value: decimal(isReplacement ? 'precoVista' : 'precoBoleto') || decimal('price'),
      installmentCount: integer(isReplacement ? 'qtdeParcela' : 'qtdeParcelas', 1),
      installmentValue: decimal('valorParcela'),
      points: integer(isReplacement ? 'pontos' : 'pontosAVista'),
      stock: decimal('estoque'),
      price: decimal('price'),
      categoryName: readCategoryName('categoria'),
      subCategoryName: readCategoryName('subCategoria'),
      brandName: text('nomeMarca'),
    }
  },
}
