import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { productChaordics } from '#/core/repository/Chaordics'
import { showVoltageNotice } from '#/products/controllers/openProduct'
import { openProductFromCard } from './openProductFromCard'

/**
 * Adds one unit of a card's product to the cart, and returns whether it was added. If not, the customer sees a notice. A product
 * with several voltages isn't added: its page opens, where the customer chooses one.
 */
export async function addToCartOrOpenProduct(product: ProductCardModel) {
  const { code, idSku, specs, billetPrice } = product
  if (!code) return false
  const mustChooseVoltage = !!specs?.volts.length
  if (mustChooseVoltage) {
    openProductFromCard(product)
    showVoltageNotice()
    return false
  }
  // reports the tap to the recommendation service
  void productChaordics(code, idSku ?? undefined)
  try {
    const { fetchAndAddToCart } = await import('#/products/controllers/product/fetchAndAddToCart')
    return await fetchAndAddToCart(code, billetPrice)
  } catch {
    OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
    return false
  }
}
