import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { ProductDetailController } from './ProductDetailController'
import { putIntoCart, quantityInCart } from './putIntoCart'
import { showAddedToCart } from './showAddedToCart'

export function changeBuyTogether(page: ProductDetailController, productId: number, isChecked: boolean) {
  for (const item of page.buyTogetherItems) if (item.productId === productId) item.isCheckedBuyTogether = isChecked
  page.notifyListeners()
}

export async function addToCartBuyTogether(page: ProductDetailController) {
  if (!page.isBusy) await page.during('isAddingBuyTogether', () => addAll(page))
}

async function addAll(page: ProductDetailController) {
  const openPage = stack.top?.id
  const chosen = page.buyTogetherItems.filter(item => item.isCheckedBuyTogether)
  let added = 0
  for (const item of chosen) {
    const held = quantityInCart(item.productId)
    // the page's quantity is that of its own product
    const more = held && item.productId === page.productId ? page.quantity : 1
    if (await putIntoCart(item, held + more)) added++
  }

  const missing = chosen.length - added
  if (!missing) return void showAddedToCart(page, openPage, added)
  if (!added) return OurSnackbar.snackBarOf(true, 'Falha ao adicionar produtos no carrinho')
  const products = missing < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
  void open('CartNoticeDialog', { text: `${missing} ${products} no carrinho` })
}
