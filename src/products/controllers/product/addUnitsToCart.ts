import { scope } from '#/appConfig/scope'
import { saveSeenPrice } from '#/checkout/controllers/cart/seenPrices'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { fetchProductDetail } from '#/products/repository/productDetail'
import { open } from '#/routes/dialogs'

/** Milliseconds that a tap waits to hear whether an exclusive price still holds. */
const maxOfferWait = 2000

interface Product {
  productId: number
  title: string
  categoryName: string
  /** One unit in cash. */
  value: number
}

interface CartOptions extends Partial<Pick<CartProductModel, 'idWarranty' | 'ppl'>> {
  /** Most units that the cart may hold. */
  limit?: number
  /** What the customer was shown, where that isn't the product's price by now. */
  seenPrice?: number
}

/**
 * Adds units of a product to those in the cart, which keep their price code and warranty unless others are chosen now.
 * Gives what the cart holds then, which a limit may keep below what was wanted; nothing when the cart refused.
 */
export async function addUnitsToCart(product: Product, units: number, choice: CartOptions = {}) {
  const heldOffer = choice.ppl ? undefined : await fetchOfferInCart(product)
  const limit = heldOffer?.limit ?? choice.limit ?? Number.POSITIVE_INFINITY
  let quantity = 0
  let isLimited = false
  const isAdded = await scope.checkoutController.addProductToCart(lines => {
    const held = lines.find(line => line.idProduct === product.productId)
    const wanted = units + (held?.quantity ?? 0)
    isLimited = !!held && wanted > limit
    quantity = isLimited ? limit : wanted
    return {
      idProduct: product.productId,
      title: product.title,
      category: product.categoryName,
      quantity,
      idWarranty: choice.idWarranty ?? held?.idWarranty ?? 0,
      ppl: choice.ppl || (heldOffer?.hasEnded ? null : (held?.ppl ?? null)),
    }
  })
  if (!isAdded) return
  saveSeenPrice(product.productId, choice.seenPrice ?? product.value)
  return { quantity, isLimited }
}

/** The cart has refused. */
export const showCartRefusal = (failing: string) =>
  OurSnackbar.snackBarOf(true, scope.checkoutController.refusalMessage || failing)

export const showCartLimit = () =>
  void open('CartNoticeDialog', {
    text: 'Limite do produto excedido, a maior quantidade possível para compra foi definida no seu carrinho.',
  })

/** The exclusive price at which the cart has the product already: while it holds, so does its own limit. */
async function fetchOfferInCart({ productId }: Product) {
  const held = scope.checkoutController.cartProducts.find(line => line.idProduct === productId)
  if (!held?.ppl) return
  const answer = await Promise.race([fetchProductDetail(productId, { pplCode: held.ppl }), wait(maxOfferWait)])
  const offer = answer?.value
  if (!offer) return
  // a service that names no limit names 0
  return offer.ppl.active ? { limit: Math.trunc(offer.stockAllowedSale) || undefined } : { hasEnded: true }
}
