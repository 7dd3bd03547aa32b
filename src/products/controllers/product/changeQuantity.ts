import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { loadPriceOrGetError } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** Shows a new quantity at once, then loads its price. While a price is loading, a tap only changes the quantity. */
export async function setQuantityAndLoadPrice(page: ProductDetailController, quantity: number) {
  page.quantity = quantity
  page.notifyListeners()
  await page.runWithFlag('isLoadingPrice', async () => {
    // `loadPriceOrGetError` sets `pricedQuantity`
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) {
      const requestedQuantity = page.quantity
      const errorText = await loadPriceOrGetError(page)
      // after another tap, the next round loads the price for the newer quantity
      const isOutdated = page.quantity !== requestedQuantity
      if (errorText && !isOutdated) {
        showError(errorText)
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
