import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/**
 * One unit of each, whatever quantity the page shows. The offer comes anew with every price; what was unticked stays so, and
 * without an answer the present offer for this product.
 */
export function setBuyTogetherItems(page: ProductDetailController, answer: BuyTogetherModel[] | undefined) {
  const [own, ...present] = page.buyTogetherItems
  const products = answer ?? (own?.productId === page.productId ? present : [])
  const unticked = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  page.buyTogetherItems = products.length && page.singleUnitProduct ? [page.singleUnitProduct, ...products] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !unticked.includes(item.productId)
}

export function changeBuyTogether(page: ProductDetailController, productId: number, isChecked: boolean) {
  for (const item of page.buyTogetherItems) if (item.productId === productId) item.isCheckedBuyTogether = isChecked
  page.notifyListeners()
}

export async function addToCartBuyTogether(page: ProductDetailController) {
  if (!page.isBusy) await page.runWithFlag('isAddingBuyTogether', () => addCheckedItems(page))
}

async function addCheckedItems(page: ProductDetailController) {
  const openPage = stack.top?.id
  const chosen = page.buyTogetherItems.filter(item => item.isCheckedBuyTogether)
  let added = 0
  for (const item of chosen) {
    const held = await addUnitsToCart(item, 1)
    if (held && !held.isLimited) added++
  }

  const missing = chosen.length - added
  if (!missing) return void showAddedToCart(page, openPage, added)
  if (!added) return showCartRefusal('Falha ao adicionar produtos no carrinho')
  const products = missing < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
  void open('CartNoticeDialog', { text: `${missing} ${products} no carrinho` })
}
