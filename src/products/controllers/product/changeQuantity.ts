import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { reloadProductOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

export const showLimitDialog = () =>
  openDialog('WarningAlertDialog', { title: 'Limite do produto excedido', buttonText: 'Ok', buttonWidth: 150 })

/** Shows a new quantity at once. If the price for it can't be loaded, returns to the old quantity. */
export async function setQuantityAndLoadPrice(page: ProductDetailController, quantity: number) {
  page.quantity = quantity
  page.notifyListeners()
  await page.runWithFlag('isLoadingPrice', async () => {
    // load the price again if the customer has changed the quantity while it was loading
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) await loadPriceOrResetQuantity(page)
  })
}

async function loadPriceOrResetQuantity(page: ProductDetailController) {
  const requestedQuantity = page.quantity
  const errorText = await reloadProductOrGetError(page)
  const hasTappedAgain = page.quantity !== requestedQuantity
  if (!errorText || hasTappedAgain) return
  showError(errorText)
  page.quantity = page.pricedQuantity // the last quantity whose price is known
}

/** Adds one unit to the selected quantity, up to the limit. */
export async function moreProduct(page: ProductDetailController) {
  const { quantity, allowedQuantity } = page
  if (quantity >= allowedQuantity) void showLimitDialog()
  // usually adds one unit; but if the limit has fallen below the selected quantity, reduces the quantity to the limit
  await setQuantityAndLoadPrice(page, Math.min(quantity + 1, allowedQuantity))
}

export async function lessProduct(page: ProductDetailController) {
  if (page.quantity > 1) await setQuantityAndLoadPrice(page, page.quantity - 1)
}
