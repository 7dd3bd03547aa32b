import type { Result } from '#/core/models/Result'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'
import { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import { SimilarProductModel } from '#/products/models/SimilarProductModel'

interface DetailOptions {
  /** The code of an exclusive price. If it is set, the service finds the product by it, and ignores the product's own code. */
  pplCode?: string | null
  partner?: string | null
  quantity?: number
}

/** Returns a product. Its price per unit depends on `quantity`. Null if the store no longer sells the product. */
export const fetchProductDetail = (productId: number, { pplCode, partner, quantity = 1 }: DetailOptions = {}) =>
  fetchRecordOrNull(path`/produto/${productId}`, ProductDetailModel.fromJson, {
    qtd: quantity,
    ppl: pplCode || null,
    parceiro: partner || null,
  })

/** Returns what the store still knows about a product that it no longer sells. Null if it knows nothing. */
export const getUnavailableProduct = (productId: number) =>
  fetchRecordOrNull(path`/produto/${productId}/indisponivel`, ProductUnavailableModel.fromJson)

/** Returns a record, or null if the service has none. Returns a failure only if the service can't answer. */
async function fetchRecordOrNull<T>(
  address: string,
  fromJson: (json: unknown) => T,
  query?: Record<string, string | number | null>,
): Promise<Result<T | null>> {
  const request = get(Environment.urlProduct, address, { query })
  // if the service doesn't have the product, it sends an answer without `results`, or refuses the request
  const result = await toResult(request, answer => answer.read().object('results', fromJson) ?? null)
  const isRefused = result.failure?.reason === 'refused'
  return isRefused ? { value: null } : result
}

export const fetchSimilarProducts = (productId: number, subCategoryId: number) =>
  toResult(get(Environment.urlProduct, path`/produto/${productId}/subcategoria/${subCategoryId}/similares?qtd=20`), answer =>
    answer.parseList('results', SimilarProductModel.fromJson),
  )

/** Returns one or two products that the store offers together with this one. Empty if there is no such offer. */
export const getProductsBuyTogether = (productId: number) =>
  toResult(get(Environment.urlProduct, path`/produto/${productId}/comprejunto/v2`), answer => {
    const products = answer.parseList('results', BuyTogetherModel.fromJson) ?? []
    // a rule of the store: the second product is offered only if the service sends at least three
    const offeredCount = products.length > 2 ? 2 : 1
    return products.slice(0, offeredCount)
  })

/** Returns true if a customer can talk to a specialist about this product, by video or by chat. */
export const producDetailtAttendant = (categoryId: number, productId: number, subCategoryId: number, price: number) =>
  toResult(
    post(Environment.urlSchedules, '/ablelinkv2/showlink', {
      idCateg: String(categoryId),
      idSubCateg: String(subCategoryId),
      idProd: String(productId),
      price: formatDecimal(price),
    }),
    // true if the page should offer a talk with a specialist
    answer => answer.read().flag('results'),
    // an empty answer means that no specialist is available
    false,
  )
