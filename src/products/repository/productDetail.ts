import type { Result } from '#/core/models/Result'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'
import { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import { SimilarProductModel } from '#/products/models/SimilarProductModel'

interface DetailOptions {
  /** Of an exclusive price: the service finds the product by it, whatever the product's code says. */
  pplCode?: string | null
  partner?: string | null
  quantity?: number
}

/** Null when the store has no page for the product any more. */
export const fetchProductDetail = (productId: number, { pplCode, partner, quantity = 1 }: DetailOptions = {}) =>
  fetchRecord(path`/produto/${productId}`, ProductDetailModel.fromJson, {
    qtd: quantity,
    ppl: pplCode || null,
    parceiro: partner || null,
  })

export const getUnavailableProduct = (productId: number) =>
  fetchRecord(path`/produto/${productId}/indisponivel`, ProductUnavailableModel.fromJson)

/** One record. What the service doesn't give, for whatever reason of its own, isn't there: only trouble is a failure. */
async function fetchRecord<T>(
  address: string,
  fromJson: (json: unknown) => T,
  query?: Record<string, string | number | null>,
): Promise<Result<T | null>> {
  const request = get(Environment.urlProduct, address, { query })
  const answer = await toResult(request, answer => answer.read().object('results', fromJson) ?? null, null)
  return answer.failure?.reason === 'refused' ? { value: null } : answer
}

/** At most 20. */
export const fetchSimilarProducts = (productId: number, subCategoryId: number) =>
  toResult(get(Environment.urlProduct, path`/produto/${productId}/subcategoria/${subCategoryId}/similares?qtd=20`), answer =>
    answer.list('results', json => SimilarProductModel.fromJson(json)),
  )

/** One or two companions; none without an offer. */
export const getProductsBuyTogether = (productId: number) =>
  toResult(get(Environment.urlProduct, path`/produto/${productId}/comprejunto/v2`), answer => {
    const products = answer.list('results', BuyTogetherModel.fromJson) ?? []
    return products.slice(0, products.length > 2 ? 2 : 1)
  })

/** Whether the store's specialists talk about this product, by video or by chat. */
export const producDetailtAttendant = (categoryId: number, productId: number, subCategoryId: number, price: number) =>
  toResult(
    post(Environment.urlSchedules, '/ablelinkv2/showlink', {
      idCateg: String(categoryId),
      idSubCateg: String(subCategoryId),
      idProd: String(productId),
      price: formatDecimal(price),
    }),
    answer => answer.read().flag('results'),
    false,
  )
