import { read } from '#/core/models/read'
import { storePictureUrl } from '#/core/models/storePictures'

export type SimilarProductModel = ReturnType<typeof SimilarProductModel.fromJson>

/** A product offered in place of one that can't be had. */
export const SimilarProductModel = {
  /** Inside the record of a product that is out of line, some keys have other names. */
  fromJson(json: unknown, isReplacement = false) {
    const { integer, decimal, text, object, has } = read(json)
    const nameOf = (key: string) => object(key, group => read(group).text('categoriaNome')) ?? ''
    return {
      id: integer(isReplacement ? 'codProduto' : 'id'),
      name: text(isReplacement ? 'nomeProduto' : 'nome'),
      model: text(!isReplacement && has('reference') ? 'reference' : 'model'),
      image: storePictureUrl(text(isReplacement ? 'foto' : 'imagem1')),
      /** The cash price, if it has one. */
      value: decimal(isReplacement ? 'precoVista' : 'precoBoleto') || decimal('price'),
      installmentCount: integer(isReplacement ? 'qtdeParcela' : 'qtdeParcelas', 1),
      installmentValue: decimal('valorParcela'),
      points: integer(isReplacement ? 'pontos' : 'pontosAVista'),
      stock: decimal('estoque'),
      price: decimal('price'),
      categoryName: nameOf('categoria'),
      subCategoryName: nameOf('subCategoria'),
      brandName: text('nomeMarca'),
    }
  },
}
