import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { changeQuantity } from './changeQuantity'
import type { ProductDetailController } from './ProductDetailController'
import { reportAdded } from './productReports'
import { putIntoCart, tellLimit, tellRefusal } from './putIntoCart'
import { showAddedToCart } from './showAddedToCart'

/** Whoever buys a product that comes in several voltages is asked about it first. */
export async function verifyVolts(page: ProductDetailController, seenPrice?: number) {
  if (page.isBusy) return
  const { selectedVoltage } = page
  const isSure =
    !selectedVoltage ||
    (await page.during('isConfirmingVoltage', () => open('VoltageDialog', { voltage: selectedVoltage.tensao })))
  if (isSure) await addToCart(page, seenPrice)
}

/** True when the chosen quantity is in the cart now; of all else the customer has been told. */
export async function addToCart(page: ProductDetailController, seenPrice?: number) {
  const isAdded = await page.during('isAddingToCart', () => add(page, seenPrice))
  return !!isAdded
}

async function add(page: ProductDetailController, seenPrice?: number) {
  const { product, quantity, allowedQuantity, tickedWarranty, pplCode } = page
  const openPage = stack.top?.id
  if (!product) return false

  const held = await putIntoCart(product, quantity, {
    idWarranty: tickedWarranty,
    ppl: pplCode,
    limit: allowedQuantity,
    seenPrice,
  })
  if (!held) {
    tellRefusal('Falha ao adicionar produto no carrinho')
    return false
  }
  // the cart has it now, where it may be changed too
  if (page.tickedWarranty === tickedWarranty) page.tickedWarranty = undefined
  if (held.isLimited) {
    if (!page.isForCard) void changeQuantity(page, held.quantity)
    tellLimit()
    return false
  }
  if (!page.isForCard) {
    reportAdded(product, quantity)
    void showAddedToCart(page, openPage)
  }
  return true
}
