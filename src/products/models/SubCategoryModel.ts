import { read } from '#/core/models/read'

export type SubCategoryModel = ReturnType<typeof SubCategoryModel.fromJson>

export const SubCategoryModel = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return {
      subCategoyId: integer('codSubCategoria'),
      categoryId: integer('codCategoria'),
      subCategoryName: text('subCategoria'),
      categoryName: text('categoria'),
      /** File name on the image host. */
      subCategoryImage: text('imagem'),
      /** Its name in web addresses. */
      urlSubCategory: text('urlSubCategoria'),
    }
  },
}
