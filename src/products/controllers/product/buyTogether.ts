import { OurSnackbar } from '#/core/OurSnackbar'
import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { ProductDetailController } from './ProductDetailController'
import { putIntoCart } from './putIntoCart'
import { showAddedToCart } from './showAddedToCart'

/** The product comes anew with every price; what the customer has unticked stays so. */
export function offerTogether(
  page: ProductDetailController,
  product: ProductDetailModel,
  answer?: { products: BuyTogetherModel[] },
) {
  const unticked = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  page.buyTogetherAnswer = answer
  page.buyTogetherItems = answer ? [product, ...answer.products] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !unticked.includes(item.productId)
}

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
    // the page's quantity is that of its own product
    const units = (held: number) => (held && item.productId === page.productId ? page.quantity : 1)
    if (await putIntoCart(item, units)) added++
  }

  const missing = chosen.length - added
  if (!missing) return void showAddedToCart(page, openPage, added)
  if (!added) return OurSnackbar.snackBarOf(true, 'Falha ao adicionar produtos no carrinho')
  const products = missing < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
  void open('CartNoticeDialog', { text: `${missing} ${products} no carrinho` })
}
