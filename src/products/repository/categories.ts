import { path } from '#/core/repository/http'
import { CategoryModel } from '#/products/models/CategoryModel'
import { SubCategoryModel } from '#/products/models/SubCategoryModel'
import { ask, mapped } from './catalogue'

/** The categories on sale, empty when the service gives none. */
export const fetchCategories = () =>
  mapped(
    async () => (await ask('/subcategoria/categoria?qtdregistros=30&ativas=S'))?.list('results', CategoryModel.fromJson) ?? [],
  )

export const fetchSubCategories = (categoryId: number) =>
  mapped(
    async () =>
      (await ask(path`/categoria/${categoryId}/subcategoria/imagem?qtd=0`))?.list('results', SubCategoryModel.fromJson) ?? [],
  )
