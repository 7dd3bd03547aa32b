import { scope } from '#/appConfig/scope'
import { path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { shareOrCopy } from '#/platform/share'
import type { ProductDetailController } from './ProductDetailController'
import { trackShare } from './productTracking'

/** Shares a link to the product. An affiliate's link ends in their code, so that they earn points if somebody buys through it. */
export async function shareProduct({ product, pplCode }: ProductDetailController) {
  if (!product) return
  const { user } = scope.userController
  const { productId, categoryId, subCategoryId, slug } = product
  const hasExclusivePrice = product.ppl.active && pplCode
  const productPath = hasExclusivePrice
    ? path`/ppl/${pplCode}`
    : path`/produto/${productId}/${categoryId}/${subCategoryId}/${slug}`
  const affiliatePath = user?.isAffiliate ? path`/${user.affiliatePartnerId}` : ''
  trackShare(productId)
  await shareOrCopy(Environment.storeWebAddress + productPath + affiliatePath)
}
