import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { loadPrice } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/**
 * Shows a new quantity at once, then loads its price. A tap while a price is loading only changes the quantity: the running call
 * then loads the price for the latest one. If that fails, the quantity returns to the one whose price is shown.
 */
export async function changeQuantity(page: ProductDetailController, quantity: number) {
  page.quantity = quantity
  page.notifyListeners()
  await page.runWithFlag('isLoadingPrice', async () => {
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) {
      const errorText = await loadPrice(page)
      if (!errorText) continue
      OurSnackbar.snackBarOf(true, errorText)
      page.quantity = page.pricedQuantity
    }
  })
}

export async function moreProduct(page: ProductDetailController) {
  const { quantity, allowedQuantity } = page
  if (quantity < allowedQuantity) return changeQuantity(page, quantity + 1)
  void changeQuantity(page, allowedQuantity)
  await open('WarningAlertDialog', { title: 'Limite do produto excedido', buttonText: 'Ok', buttonWidth: 150 })
}

export async function lessProduct(page: ProductDetailController) {
  if (page.quantity > 1) await changeQuantity(page, page.quantity - 1)
}
