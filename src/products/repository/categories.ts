import { type Answer, get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CategoryModel } from '#/products/models/CategoryModel'
import { SubCategoryModel } from '#/products/models/SubCategoryModel'

export const fetchCategories = () =>
  toResult(get(Environment.urlProduct, '/subcategoria/categoria?qtdregistros=30&ativas=S'), answer =>
    readNonEmptyList(answer, CategoryModel.fromJson),
  )

export const fetchSubCategories = (categoryId: number) =>
  // `qtd=0` means that there is no limit
  toResult(get(Environment.urlProduct, path`/categoria/${categoryId}/subcategoria/imagem?qtd=0`), answer =>
    readNonEmptyList(answer, SubCategoryModel.fromJson),
  )

/** Returns undefined for an empty list, which counts as a failure: the shop always has categories. */
function readNonEmptyList<T>(answer: Answer, fromJson: (json: unknown) => T) {
  const entries = answer.parseList('results', fromJson)
  return entries?.length ? entries : undefined
}
