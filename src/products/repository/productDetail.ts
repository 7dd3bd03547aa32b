import { path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { ask, decimalText, find } from './catalogue'

interface Offer {
  /** Of an exclusive price: the service finds the product by it, whatever the product's code says. */
  pplCode?: string | null
  partner?: string | null
  quantity?: number
}

/** None when the store has no page for the product any more. */
export async function fetchProductDetail(productId: number, { pplCode, partner, quantity = 1 }: Offer = {}) {
  const query = { qtd: quantity, ppl: pplCode || null, parceiro: partner || null }
  const answer = await find(path`/produto/${productId}`, query)
  return answer?.read().inner('results', ProductDetailModel.fromJson)
}

export async function getUnavailableProduct(productId: number) {
  const answer = await find(path`/produto/${productId}/indisponivel`)
  return answer?.read().inner('results', ProductUnavailableModel.fromJson)
}

/** At most 20. */
export async function fetchSimilarProducts(productId: number, subCategoryId: number) {
  const answer = await ask(path`/produto/${productId}/subcategoria/${subCategoryId}/similares?qtd=20`)
  return answer?.list('results', json => SimilarProductModel.fromJson(json)) ?? []
}

/** One or two companions; none when there is no offer, or when it can't be had. */
export async function getProductsBuyTogether(productId: number) {
  const answer = await ask(path`/produto/${productId}/comprejunto/v2`).catch(() => undefined)
  const found = answer?.list('results', BuyTogetherModel.fromJson) ?? []
  return found.length ? { products: found.slice(0, found.length > 2 ? 2 : 1) } : undefined
}

/** Whether the store's specialists talk about this product, by video or by chat. */
export async function producDetailtAttendant(categoryId: number, productId: number, subCategoryId: number, price: number) {
  const answer = await post(Environment.urlSchedules, '/ablelinkv2/showlink', {
    idCateg: String(categoryId),
    idSubCateg: String(subCategoryId),
    idProd: String(productId),
    price: decimalText(price),
  })
  return answer.isOk && answer.read().flag('results')
}
