import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/**
 * Sets the offer "Compre junto": one unit of the product itself, whatever quantity the page shows, and of each companion. It is
 * loaded again with every price. What the customer has unticked stays unticked. If `newItems` is undefined because the request
 * failed, the companions stay, unless the page shows another product now.
 */
export function setBuyTogetherItems(page: ProductDetailController, newItems: BuyTogetherModel[] | undefined) {
  const [oldProduct, ...oldCompanions] = page.buyTogetherItems
  const isSameProduct = oldProduct?.productId === page.productId
  const companions = newItems ?? (isSameProduct ? oldCompanions : [])
  const untickedIds = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  page.buyTogetherItems = companions.length && page.singleUnitProduct ? [page.singleUnitProduct, ...companions] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !untickedIds.includes(item.productId)
}

export function changeBuyTogether(page: ProductDetailController, productId: number, isChecked: boolean) {
  for (const item of page.buyTogetherItems) if (item.productId === productId) item.isCheckedBuyTogether = isChecked
  page.notifyListeners()
}

export async function addToCartBuyTogether(page: ProductDetailController) {
  if (!page.isBusy) await page.runWithFlag('isAddingBuyTogether', () => addCheckedItemsToCart(page))
}

async function addCheckedItemsToCart(page: ProductDetailController) {
  const openPageId = stack.top?.id
  const checkedItems = page.buyTogetherItems.filter(item => item.isCheckedBuyTogether)
  let addedCount = 0
  for (const item of checkedItems) {
    const cartLine = await addUnitsToCart(item, 1)
    if (cartLine && !cartLine.isLimited) addedCount++
  }

  const missingCount = checkedItems.length - addedCount
  if (!missingCount) return void showAddedToCart(page, openPageId, addedCount)
  if (!addedCount) return showCartRefusal('Falha ao adicionar produtos no carrinho')
  const failure = missingCount < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
  void openDialog('CartNoticeDialog', { text: `${missingCount} ${failure} no carrinho` })
}
