import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartLimitDialog, showCartRefusal } from './addUnitsToCart'
import { setQuantityAndLoadPrice } from './changeQuantity'
import type { ProductDetailController } from './ProductDetailController'
import { trackAddToCart } from './productTracking'
import { showAddedToCart } from './showAddedToCart'

/**
 * Adds the product to the cart. If it is sold in several voltages, the customer must first confirm the selected one. Pass
 * `pageIdAtTap` if the product was still loading after their tap, because they may have left its page meanwhile.
 */
export async function verifyVolts(page: ProductDetailController, seenPrice?: number, pageIdAtTap = stack.top?.id) {
  if (page.isBusy) return
  const { selectedVoltage } = page
  if (selectedVoltage) {
    const hasLeftPage = pageIdAtTap !== stack.top?.id // then the question must not open on another page
    if (hasLeftPage) return showError('Falha ao adicionar produto no carrinho')
    const askCustomer = () => openDialog('VoltageDialog', { voltage: selectedVoltage.tensao })
    const isConfirmed = await page.runWithFlag('isConfirmingVoltage', askCustomer)
    if (!isConfirmed) return
  }
  await addToCart(page, seenPrice, pageIdAtTap)
}

/** Adds the selected quantity to the cart. Returns false, after a notice, if the cart takes fewer units or none. */
export async function addToCart(page: ProductDetailController, seenPrice?: number, pageIdAtTap = stack.top?.id) {
  const isAdded = await page.runWithFlag('isAddingToCart', () => addUnitsAndShowResult(page, seenPrice, pageIdAtTap))
  // `isAdded` is undefined if an earlier tap is still adding the product: this tap then adds nothing
  return isAdded ?? false
}

async function addUnitsAndShowResult(
  page: ProductDetailController,
  seenPrice: number | undefined,
  pageIdAtTap: string | undefined,
) {
  const { product, quantity, allowedQuantity, selectedWarrantyId, pplCode } = page
  if (!product) return false

  const cartLine = await addUnitsToCart(product, quantity, {
    idWarranty: selectedWarrantyId,
    ppl: pplCode,
    limit: allowedQuantity,
    seenPrice,
  })
  if (!cartLine) {
    showCartRefusal('Falha ao adicionar produto no carrinho')
    return false
  }
  // From now on, the page shows the warranty in the cart, because the customer may change it there. But if they have selected
  // another warranty on the page while the product was being added, keep that selection.
  if (page.selectedWarrantyId === selectedWarrantyId) page.selectedWarrantyId = undefined
  if (cartLine.isLimited) {
    if (!page.isForCard) void setQuantityAndLoadPrice(page, cartLine.quantity)
    showCartLimitDialog()
    return false
  }
  if (!page.isForCard) {
    trackAddToCart(product, quantity)
    void showAddedToCart(page, pageIdAtTap)
  }
  return true
}
