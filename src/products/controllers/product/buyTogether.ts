import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/** Sets the offer "Compre junto": one unit of the product and of each companion. Unticked products stay unticked. */
export function setBuyTogetherItems(page: ProductDetailController, loadedCompanions: BuyTogetherModel[] | undefined) {
  const untickedIds = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  // the companions are loaded again each time the product's price is loaded: if that fails, keep the old ones
  const companions = loadedCompanions ?? getShownCompanions(page)
  // the offer always contains one unit of the product, whatever quantity is selected on the page
  page.buyTogetherItems = companions.length ? [page.singleUnitProduct!, ...companions] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !untickedIds.includes(item.productId)
}

/** Returns the companions that the page shows. Empty if they still belong to the previous product. */
function getShownCompanions(page: ProductDetailController) {
  const [shownProduct, ...companions] = page.buyTogetherItems
  const isForThisProduct = shownProduct?.productId === page.productId
  return isForThisProduct ? companions : []
}

/** Ticks or unticks a product of the offer. */
export function changeBuyTogether(page: ProductDetailController, productId: number, isChecked: boolean) {
  for (const item of page.buyTogetherItems) {
    if (item.productId === productId) item.isCheckedBuyTogether = isChecked
  }
  page.notifyListeners()
}

export async function addToCartBuyTogether(page: ProductDetailController) {
  if (!page.isBusy) await page.runWithFlag('isAddingBuyTogether', () => addCheckedItemsAndShowResult(page))
}

async function addCheckedItemsAndShowResult(page: ProductDetailController) {
  // `showAddedToCart` later compares this with the page that is open then
  const openPageId = stack.top?.id
  const { checkedItems } = page
  const addedCount = await addToCartAndCount(checkedItems)
  const missingCount = checkedItems.length - addedCount
  if (missingCount === 0) {
    void showAddedToCart(page, openPageId, addedCount)
  } else if (addedCount === 0) {
    showCartRefusal('Falha ao adicionar produtos no carrinho')
  } else {
    const failure = missingCount < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
    void openDialog('CartNoticeDialog', { text: `${missingCount} ${failure} no carrinho` })
  }
}

/** Adds one unit of each product to the cart. Returns how many products were added. */
async function addToCartAndCount(items: ProductDetailController['buyTogetherItems']) {
  let addedCount = 0
  for (const item of items) {
    const cartLine = await addUnitsToCart(item, 1)
    const isAdded = !!cartLine && !cartLine.isLimited
    if (isAdded) addedCount++
  }
  return addedCount
}
