import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { addUnitsToCart, showCartRefusal } from './addUnitsToCart'
import type { ProductDetailController } from './ProductDetailController'
import { showAddedToCart } from './showAddedToCart'

/** Sets the offer "Compre junto": the page's product, and those that the store offers with it. */
export function setBuyTogetherItems(page: ProductDetailController, loadedProducts: BuyTogetherModel[] | undefined) {
  // `loadedProducts` is undefined if loading has failed: then the old offer stays
  const otherProducts = loadedProducts ?? getOtherProductsOfOffer(page)
  // products that the customer has unticked in the old offer stay unticked
  const untickedIds = page.buyTogetherItems.filter(item => !item.isCheckedBuyTogether).map(item => item.productId)
  // the offer always contains one unit of the product, whatever quantity is selected on the page
  const items = otherProducts.length ? [page.singleUnitProduct!, ...otherProducts] : []
  for (const item of items) item.isCheckedBuyTogether = !untickedIds.includes(item.productId)
  page.buyTogetherItems = items
}

function getOtherProductsOfOffer(page: ProductDetailController) {
  const [ownProduct, ...otherProducts] = page.buyTogetherItems
  // the offer may still belong to the product that the page showed before
  const isForThisProduct = ownProduct?.productId === page.productId
  return isForThisProduct ? otherProducts : []
}

/** Ticks or unticks a product of the offer "Compre junto" (buy together). */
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
  // lets `showAddedToCart` notice if the customer leaves the page during the requests
  const pageIdAtTap = stack.top?.id
  const { checkedItems } = page
  const addedCount = await addToCartAndCount(checkedItems)
  const missingCount = checkedItems.length - addedCount
  if (missingCount === 0) {
    void showAddedToCart(page, pageIdAtTap, addedCount)
  } else if (addedCount === 0) {
    showCartRefusal('Falha ao adicionar produtos no carrinho')
  } else {
    const failure = missingCount < 2 ? 'produto não foi adicionado' : 'produtos não foram adicionados'
    void openDialog('CartNoticeDialog', { text: `${missingCount} ${failure} no carrinho` })
  }
}

/** Adds one unit of each product. */
async function addToCartAndCount(items: ProductDetailController['buyTogetherItems']) {
  let addedCount = 0
  for (const item of items) {
    const cartLine = await addUnitsToCart(item, 1)
    // `isLimited` means that the cart already had as many units as allowed, so this one wasn't added
    const isAdded = !!cartLine && !cartLine.isLimited
    if (isAdded) addedCount++
  }
  return addedCount
}
