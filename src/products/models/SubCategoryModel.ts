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
      /** The name of a file on the image host. */
      subCategoryImage: text('imagem'),
      /** The sub-category's name in web addresses. */
      urlSubCategory: text('urlSubCategoria'),
    }
  },
}
