import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { productChaordics as reportTapForRecommendations } from '#/core/repository/Chaordics'
import { showVoltageNotice } from '#/products/controllers/openProduct'
import { explainMissingAppFiles } from '#/routes/dialogs'
import { openProductFromCard } from './openProductFromCard'

/** Returns true if one unit was added. Otherwise shows a notice, or opens the page where the customer chooses a voltage. */
export async function addToCartOrOpenProduct(product: ProductCardModel) {
  const { code, idSku, specs, billetPrice } = product
  if (!code) return false // the service sent no code, so the product can't be opened or bought
  const mustChooseVoltage = !!specs?.volts.length
  if (mustChooseVoltage) {
    openProductFromCard(product)
    showVoltageNotice()
    return false
  }
  void reportTapForRecommendations(code, idSku ?? undefined)
  // loaded at the first tap, because showing the cards doesn't need this module
  const module = await import('#/products/controllers/product/fetchAndAddToCart').catch(() => undefined)
  if (module) return module.fetchAndAddToCart(code, billetPrice)
  await explainMissingAppFiles()
  return false
}
