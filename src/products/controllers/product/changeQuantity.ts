import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { loadPrice } from './fetchProduct'
import type { ProductDetailController } from './ProductDetailController'

/** The number follows the finger at once. Its price is the service's: of quick taps only the last one is asked for. */
export async function changeQuantity(page: ProductDetailController, quantity: number) {
  page.quantity = quantity
  page.notifyListeners()
  await page.runWithFlag('isLoadingPrice', async () => {
    while (page.quantity !== page.pricedQuantity && !page.isDisposed) {
      const trouble = await loadPrice(page)
      if (!trouble) continue
      OurSnackbar.snackBarOf(true, trouble)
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
