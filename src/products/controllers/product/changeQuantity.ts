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
    // repeats this if the customer has changed the quantity again while the price was loading
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) {
      const requestedQuantity = page.quantity
      // on success, this sets `page.pricedQuantity` to the requested quantity, which ends the loop
      const errorText = await reloadProductOrGetError(page)
      const hasTappedAgain = page.quantity !== requestedQuantity
      if (errorText && !hasTappedAgain) {
        showError(errorText)
        // returns to the last quantity whose price is known; the loop ends because both quantities are now equal
        page.quantity = page.pricedQuantity
      }
    }
  })
}

/** Adds one unit to the selected quantity, up to the limit. */
export async function moreProduct(page: ProductDetailController) {
  const { quantity, allowedQuantity } = page
  if (quantity < allowedQuantity) return setQuantityAndLoadPrice(page, quantity + 1)
  // the limit may have become lower than the quantity; not awaited, so that the dialog opens at once
  void setQuantityAndLoadPrice(page, allowedQuantity)
  await showLimitDialog()
}

export async function lessProduct(page: ProductDetailController) {
  if (page.quantity > 1) await setQuantityAndLoadPrice(page, page.quantity - 1)
}
