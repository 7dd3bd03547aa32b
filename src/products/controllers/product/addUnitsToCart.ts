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
  /** The price that the customer saw on a card, if it may differ from `value`. If the cart's price is higher, they are told. */
  seenPrice?: number
}

/** Adds units to the cart. Returns the new quantity there, and whether a limit has reduced it. Undefined if that fails. */
export async function addUnitsToCart(product: Product, units: number, options: CartOptions = {}) {
  const offerInCart = options.ppl ? undefined : await fetchStatusOfOfferInCart(product)
  const limit = offerInCart?.limit ?? options.limit ?? Number.POSITIVE_INFINITY
  /** `buildCartLine` sets this, because it depends on the units that are already in the cart. */
  let result = { quantity: 0, isLimited: false }

  /** Returns the product's new line in the cart, and sets `result`. The cart calls this when all earlier changes are saved. */
  function buildCartLine(cartLines: CartProductModel[]): CartProductModel {
    const oldLine = cartLines.find(line => line.idProduct === product.productId)
    const requestedQuantity = units + (oldLine?.quantity ?? 0)
    // the page has already limited `units`, so only the sum with the units in the cart can be too high
    const isLimited = !!oldLine && requestedQuantity > limit
    const quantity = isLimited ? limit : requestedQuantity
    result = { quantity, isLimited } // `addUnitsToCart` returns this
    // if the exclusive price in the cart has ended, leave out its code, so that the product gets its regular price
    const oldPriceCode = offerInCart?.hasEnded ? null : (oldLine?.ppl ?? null)
    return {
      idProduct: product.productId,
      title: product.title,
      category: product.categoryName,
      quantity,
      idWarranty: options.idWarranty ?? oldLine?.idWarranty ?? 0,
      ppl: options.ppl || oldPriceCode,
    }
  }

  const isAdded = await scope.checkoutController.addProductToCart(buildCartLine)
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
 * If the product is in the cart at an exclusive price, returns whether that price has ended, and how many units it allows.
 * Undefined if there is no such price, or if the service doesn't send the product in time.
 */
async function fetchStatusOfOfferInCart({ productId }: Product) {
  const pplCode = scope.checkoutController.cartProducts.find(line => line.idProduct === productId)?.ppl
  if (!pplCode) return // the product isn't in the cart, or has its regular price there
  const answer = await Promise.race([fetchProductDetail(productId, { pplCode }), wait(maxOfferWait)])
  const product = answer?.value
  if (!product) return // also if no answer came in time: the price then stays in the cart
  if (!product.ppl.active) return { hasEnded: true, limit: undefined }
  // 0 means that the service has sent no limit for this price. `addUnitsToCart` then uses `options.limit`.
  const limit = Math.trunc(product.stockAllowedSale) || undefined
  return { hasEnded: false, limit }
}
