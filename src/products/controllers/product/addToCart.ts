import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartLimit, showCartRefusal } from './addUnitsToCart'
import { changeQuantity } from './changeQuantity'
import type { ProductDetailController } from './ProductDetailController'
import { trackAddToCart } from './productTracking'
import { showAddedToCart } from './showAddedToCart'

/** Whoever buys a product that comes in several voltages is asked about it first. */
export async function verifyVolts(page: ProductDetailController, seenPrice?: number) {
  if (page.isBusy) return
  const { selectedVoltage } = page
  const isSure =
    !selectedVoltage ||
    (await page.runWithFlag('isConfirmingVoltage', () => open('VoltageDialog', { voltage: selectedVoltage.tensao })))
  if (isSure) await addToCart(page, seenPrice)
}

/** True when the chosen quantity is in the cart now; of all else the customer has been told. */
export async function addToCart(page: ProductDetailController, seenPrice?: number) {
  const isAdded = await page.runWithFlag('isAddingToCart', () => addSelectedQuantity(page, seenPrice))
  return !!isAdded
}

async function addSelectedQuantity(page: ProductDetailController, seenPrice?: number) {
  const { product, quantity, allowedQuantity, selectedWarrantyId, pplCode } = page
  const openPage = stack.top?.id
  if (!product) return false

  const held = await addUnitsToCart(product, quantity, {
    idWarranty: selectedWarrantyId,
    ppl: pplCode,
    limit: allowedQuantity,
    seenPrice,
  })
  if (!held) {
    showCartRefusal('Falha ao adicionar produto no carrinho')
    return false
  }
  // the cart has it now, where it may be changed too
  if (page.selectedWarrantyId === selectedWarrantyId) page.selectedWarrantyId = undefined
  if (held.isLimited) {
    if (!page.isForCard) void changeQuantity(page, held.quantity)
    showCartLimit()
    return false
  }
  if (!page.isForCard) {
    trackAddToCart(product, quantity)
    void showAddedToCart(page, openPage)
  }
  return true
}
