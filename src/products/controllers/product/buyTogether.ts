import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/** Sets the offer "Compre junto": one unit of the product and of each companion. Unticked products stay unticked. */
export function setBuyTogetherItems(page: ProductDetailController, loadedCompanions: BuyTogetherModel[] | undefined) {
  const untickedIds = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  // the companions are loaded again with every price: if that fails, the old ones stay
  const companions = loadedCompanions ?? getShownCompanions(page)
  // the offer always contains one unit of the product, whatever quantity is selected on the page
  const { singleUnitProduct } = page
  const hasOffer = companions.length > 0 && !!singleUnitProduct
  page.buyTogetherItems = hasOffer ? [singleUnitProduct, ...companions] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !untickedIds.includes(item.productId)
}

/** Returns the companions that the page shows. Empty if they still belong to the previous product. */
function getShownCompanions(page: ProductDetailController) {
  const [shownProduct, ...companions] = page.buyTogetherItems
  return shownProduct?.productId === page.productId ? companions : []
}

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
  const openPageId = stack.top?.id
  const { checkedItems } = page
  const addedCount = await addItemsAndCount(checkedItems)
  const missingCount = checkedItems.length - addedCount
  if (!missingCount) {
    void showAddedToCart(page, openPageId, addedCount)
  } else if (!addedCount) {
    showCartRefusal('Falha ao adicionar produtos no carrinho')
  } else {
    const failure = missingCount < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
    void openDialog('CartNoticeDialog', { text: `${missingCount} ${failure} no carrinho` })
  }
}

/** Adds one unit of each product to the cart. Returns how many products were added. */
async function addItemsAndCount(items: ProductDetailController['buyTogetherItems']) {
  let addedCount = 0
  for (const item of items) {
    const cartLine = await addUnitsToCart(item, 1)
    const isAdded = !!cartLine && !cartLine.isLimited
    if (isAdded) addedCount++
  }
  return addedCount
}
