import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { productChaordics } from '#/core/repository/Chaordics'
import { showVoltageNotice } from '#/products/controllers/openProduct'
import { openProductFromCard } from './openProductFromCard'

/** One unit of a card's product. True when the cart has it now; of all else the customer has been told. */
export async function addCardToCart(product: ProductCardModel) {
  const { code, idSku, specs, billetPrice } = product
  if (!code) return false
  if (specs?.volts.length) {
    openProductFromCard(product)
    showVoltageNotice()
    return false
  }
  void productChaordics(code, idSku ?? undefined)
  try {
    const { fetchAndAddToCart } = await import('#/products/controllers/product/fetchAndAddToCart')
    return await fetchAndAddToCart(code, billetPrice)
  } catch {
    OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
    return false
  }
}
