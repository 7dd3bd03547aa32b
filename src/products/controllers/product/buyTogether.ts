import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/**
 * Sets the offer "Compre junto": the page's product, and those that the store offers with it. Products that the customer has
 * unticked stay unticked. If `loadedProducts` is undefined, because loading has failed, the old ones stay.
 */
export function setBuyTogetherItems(page: ProductDetailController, loadedProducts: BuyTogetherModel[] | undefined) {
  const untickedIds = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  const otherProducts = loadedProducts ?? getShownOtherProducts(page)
  // the offer always contains one unit of the product, whatever quantity is selected on the page
  page.buyTogetherItems = otherProducts.length ? [page.singleUnitProduct!, ...otherProducts] : []
  for (const item of page.buyTogetherItems) item.isCheckedBuyTogether = !untickedIds.includes(item.productId)
}

/** Returns the products that the page already offers with this one. Empty if the offer belongs to the previous product. */
function getShownOtherProducts(page: ProductDetailController) {
  const [shownProduct, ...otherProducts] = page.buyTogetherItems
  const isForThisProduct = shownProduct?.productId === page.productId
  return isForThisProduct ? otherProducts : []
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
  // `showAddedToCart` compares this with the page that is open after the requests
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
    // if a limit has reduced the quantity, this one unit wasn't added
    const isAdded = !!cartLine && !cartLine.isLimited
    if (isAdded) addedCount++
  }
  return addedCount
}
