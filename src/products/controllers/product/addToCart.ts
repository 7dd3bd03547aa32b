import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { ProductDetailController } from './ProductDetailController'
import { reportAdded } from './productReports'
import { putIntoCart } from './putIntoCart'
import { showAddedToCart } from './showAddedToCart'

/** Whoever buys a product that comes in several voltages is asked about it first. */
export async function verifyVolts(page: ProductDetailController) {
  if (page.isBusy) return
  const { selectedVoltage } = page
  const isSure =
    !selectedVoltage ||
    (await page.during('isConfirmingVoltage', () => open('VoltageDialog', { voltage: selectedVoltage.tensao })))
  if (isSure) await page.addToCart()
}

export async function addToCart(page: ProductDetailController) {
  const isAdded = await page.during('isAddingToCart', () => add(page))
  return !!isAdded
}

async function add(page: ProductDetailController) {
  const { product, quantity, allowedQuantity, warrantyId, pplCode } = page
  const openPage = stack.top?.id
  if (!product) return false

  const outcome = await putIntoCart(product, quantity, { idWarranty: warrantyId, ppl: pplCode, limit: allowedQuantity })
  if (!outcome) {
    OurSnackbar.snackBarOf(true, 'Falha ao adicionar produto no carrinho')
    return false
  }
  if (outcome === 'limited') {
    if (!page.isFromSearchScreen) void page.changeQuantity(allowedQuantity)
    void open('CartNoticeDialog', {
      text: 'Limite do produto excedido, a maior quantidade possível para compra foi definida no seu carrinho.',
    })
    return false
  }
  if (!page.isFromSearchScreen) {
    reportAdded(product, quantity)
    void showAddedToCart(page, openPage)
  }
  return true
}
