import { scope } from '#/appConfig/scope'
import { saveSeenPrice } from '#/checkout/controllers/cart/seenPrices'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { showError } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { openDialog } from '#/routes/dialogs'

/** How long a tap waits at most, in milliseconds, to learn whether an exclusive price is still valid. */
const maxOfferWait = 2000

interface Product {
  productId: number
  title: string
  categoryName: string
  /** The cash price of one unit. */
  value: number
}

interface CartOptions extends Partial<Pick<CartProductModel, 'idWarranty' | 'ppl'>> {
  /** The most units of this product that the cart may contain. */
  limit?: number
  /** The unit price that the customer has seen, by default `value`. If the cart's price is higher, the customer is told. */
  seenPrice?: number
}

/** Adds units to the cart. Returns the new quantity there, and whether a limit has reduced it. Undefined if adding fails. */
export async function addUnitsToCart(product: Product, units: number, options: CartOptions = {}) {
  const offerInCart = options.ppl ? undefined : await fetchOfferInCart(product)
  // the limit for the exclusive price in the cart; 0 if there is none, and then the usual limit applies
  const offerLimit = offerInCart?.ppl.active ? Math.trunc(offerInCart.stockAllowedSale) : 0
  const limit = offerLimit || (options.limit ?? Number.POSITIVE_INFINITY)
  let result = { quantity: 0, isLimited: false }
  // the cart calls this function only after all earlier changes, so that `cartLines` is up to date
  const isAdded = await scope.checkoutController.addProductToCart(cartLines => {
    const oldLine = cartLines.find(line => line.idProduct === product.productId)
    const quantity = units + (oldLine?.quantity ?? 0)
    // the page has already limited `units`, so only the sum with the units in the cart can be too high
    const isLimited = !!oldLine && quantity > limit
    result = { quantity: isLimited ? limit : quantity, isLimited }
    // if the exclusive price in the cart has ended, leave out its code, so that the product gets its regular price
    const hasOfferEnded = offerInCart?.ppl.active === false
    const oldPriceCode = hasOfferEnded ? null : (oldLine?.ppl ?? null)
    return {
      idProduct: product.productId,
      title: product.title,
      category: product.categoryName,
      quantity: result.quantity,
      idWarranty: options.idWarranty ?? oldLine?.idWarranty ?? 0,
      ppl: options.ppl || oldPriceCode,
    }
  })
  if (!isAdded) return
  saveSeenPrice(product.productId, options.seenPrice ?? product.value)
  return result
}

/** Shows why the cart has refused a product, or `defaultText` if the service gives no reason. */
export const showCartRefusal = (defaultText: string) => showError(scope.checkoutController.refusalMessage || defaultText)

export const showCartLimitDialog = () =>
  void openDialog('CartNoticeDialog', {
    text: 'Limite do produto excedido, a maior quantidade possível para compra foi definida no seu carrinho.',
  })

/**
 * If the product is in the cart at an exclusive price, loads it with that price. Returns undefined if there is no such price
 * in the cart, or if the service doesn't send the product in time.
 */
async function fetchOfferInCart({ productId }: Product) {
  const pplCode = scope.checkoutController.cartProducts.find(line => line.idProduct === productId)?.ppl
  if (!pplCode) return undefined
  const answer = await Promise.race([fetchProductDetail(productId, { pplCode }), wait(maxOfferWait)])
  return answer?.value ?? undefined // it is null if the store no longer sells the product
}
