import { OurSnackbar } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { loadPriceOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/**
 * Shows a new quantity at once, then loads its price. A tap while a price is loading only changes the quantity: the running call
 * then loads the price for the latest one. If that fails, the quantity returns to the one whose price is shown.
 */
export async function setQuantityAndLoadPrice(page: ProductDetailController, quantity: number) {
  page.quantity = quantity
  page.notifyListeners()
  await page.runWithFlag('isLoadingPrice', async () => {
    // the customer may change the quantity while a price is loading: then load the price for the new one
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) {
      const errorText = await loadPriceOrGetError(page)
      if (errorText) {
        OurSnackbar.snackBarOf(true, errorText)
        page.quantity = page.pricedQuantity
      }
    }
  })
}

export async function moreProduct(page: ProductDetailController) {
  const { quantity, allowedQuantity } = page
  if (quantity < allowedQuantity) return setQuantityAndLoadPrice(page, quantity + 1)
  // the limit may have become lower than the quantity
  void setQuantityAndLoadPrice(page, allowedQuantity)
  await openDialog('WarningAlertDialog', { title: 'Limite do produto excedido', buttonText: 'Ok', buttonWidth: 150 })
}

export async function lessProduct(page: ProductDetailController) {
  if (page.quantity > 1) await setQuantityAndLoadPrice(page, page.quantity - 1)
}
