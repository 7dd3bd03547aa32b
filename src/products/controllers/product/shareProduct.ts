import { scope } from '#/appConfig/scope'
import { path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { share } from '#/platform/share'
import type { ProductDetailController } from './ProductDetailController'

/** The link of an affiliate earns them something: it ends in their code. */
export async function shareProduct({ product, pplCode }: ProductDetailController) {
  if (!product) return
  const { user } = scope.userController
  const { productId, categoryId, subCategoryId, slug } = product
  const place =
    product.ppl.active && pplCode ? path`/ppl/${pplCode}` : path`/produto/${productId}/${categoryId}/${subCategoryId}/${slug}`
  MixpanelManager.track('share_item_click', {
    'Canal de Venda': 'APP',
    Device: 'APP',
    'Checkout ID': String(scope.checkoutController.checkoutId ?? ''),
    'Codigo do produto': String(productId),
    'Tipo Pessoa': user?.typePerson,
    Origem: 'Whatsapp',
  })
  await share(Environment.storeWebAddress + place + (user?.isAffiliate ? path`/${user.affiliatePartnerId}` : ''))
}
