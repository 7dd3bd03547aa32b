import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { read } from '#/core/models/read'
import { preloadPage } from '#/routes/stack'
import type { Iten } from '#/user/models/orders/Iten'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getMyOrdersDetail } from '#/user/repository/orders'
import type { CheckoutController } from '../CheckoutController'
import { showCartNotice, showDiscountRemoved } from '../cart/cartNotices'
import { hasAnyDiscount, hasKnownDiscount } from './discountState'
import { mergeLinesByProduct } from './mergeLinesByProduct'
import { changeCartAndInvalidatePayment } from './removePayment'
import { resetCheckout } from './reset'
import { toCartLine } from './resume'
import { resetCheckoutIfOrdered } from './sentOrder'
import { fetchCartAndRemoveSoldOut, switchToCart } from './serverCart'

/** Returns false if anything fails. The old cart then stays. `buyerId` is the customer or the company that placed the order. */
export function replaceCartWithPastOrder(checkout: CheckoutController, orderId: string, buyerId: string) {
  const { code: customerAtStart } = scope.userController
  preloadPage('CartPage').catch(() => undefined) // the customer sees this page next
  return checkout
    .withCartLock(async () => {
      // This throws while an order of the current cart isn't confirmed. The cart must then stay.
      await resetCheckoutIfOrdered(checkout)
      const newCartId = await CheckoutRepository.getCartIdByOrder(orderId, buyerId) // the service creates this cart
      if (newCartId === null) return false
      const orderRequest = getMyOrdersDetail(Number(buyerId), orderId)
      const newCart = await CheckoutRepository.getResumeOrder({ checkoutId: newCartId, screen: 'refazerPedido' })
      const isCartEmpty = !newCart.items.length
      const hasCustomerChanged = scope.userController.code !== customerAtStart
      if (isCartEmpty || hasCustomerChanged) return false
      replaceCartAndTotals(checkout, newCartId, newCart)
      // Don't wait for the order's details, because they are needed only for notices.
      void orderRequest.then(({ value: order }) => {
        const isCartInUse = checkout.checkoutId === newCartId && scope.userController.code === customerAtStart
        if (order && isCartInUse) showMissingProductsAndWarranties(order, newCart)
      })
      return true
    })
    .catch(() => false) // for example without a network, or while an order is pending
}

function replaceCartAndTotals(checkout: CheckoutController, checkoutId: number, newCart: ResumeOrderModel) {
  const isDiscountLost = hasKnownDiscount(checkout) && !hasAnyDiscount(newCart)
  resetCheckout(checkout)
  // With this, the cart's page shows the products immediately, and doesn't wait for its own request.
  checkout.resumeOrderModel = newCart
  const lines = mergeLinesByProduct(newCart.items.map(toCartLine))
  // The cart's page loads the totals once more, and then replaces "perhaps" by true or false.
  switchToCart(checkout, { checkoutId, customer: newCart.customerId, lines, hasDiscount: 'perhaps' })
  if (isDiscountLost) showDiscountRemoved()
}

/** Tells the customer if the new cart lacks products or warranties of the past order. Says nothing if that is unclear. */
function showMissingProductsAndWarranties({ deliveries }: OrderDetailModel, newCart: ResumeOrderModel) {
  // The service also lists the voucher for returned products as a delivery, which would count these products twice.
  const orderedItems = deliveries.filter(({ isExchange }) => !isExchange).flatMap(({ items }) => items)
  const orderedLines = mergeLinesByProduct(orderedItems.map(toOrderedLine))
  const cartLines = mergeLinesByProduct(newCart.items.map(toCartLine))
  // If the order seems to lack a product of the cart, the service uses other product codes for orders than for carts.
  const areCodesComparable = cartLines.every(line => orderedLines.some(({ idProduct }) => idProduct === line.idProduct))
  if (!areCodesComparable) return

  const findInCart = ({ idProduct }: OrderedLine) => cartLines.find(line => line.idProduct === idProduct)
  const hasFewerUnits = orderedLines.some(ordered => (findInCart(ordered)?.quantity ?? 0) < ordered.quantity)
  const lacksWarranty = orderedLines.some(ordered => ordered.hasWarranty && findInCart(ordered)?.idWarranty === 0)
  if (hasFewerUnits) showCartNotice('Alguns produtos do pedido não estão mais disponíveis.')
  if (lacksWarranty) showCartNotice('A garantia estendida foi retirada. Inclua-a de novo no carrinho.')
}

type OrderedLine = ReturnType<typeof toOrderedLine>

const toOrderedLine = ({ productCode, quantity, warranty }: Iten) => ({
  idProduct: productCode,
  quantity: Math.max(1, quantity), // 0 if the service doesn't tell the quantity
  hasWarranty: !!warranty && warranty.price > 0, // the service may send a warranty without a price if there is none
})

/** After a refused order, adapts the cart to the shop's stock and, with `updatePrices`, to its prices. */
export const updateProductsCartFinishOrder = (checkout: CheckoutController, updatePrices: boolean) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, clientId } = checkout
    if (checkoutId === null) return
    const items = await fetchCartItems(checkoutId, clientId)
    await Promise.all(items.map(item => removeEndedPriceOrLowerQuantity(checkoutId, item).catch(() => undefined)))
    // This request updates all prices in the cart to the shop's current ones.
    if (updatePrices && items.length) await CheckoutRepository.updateProductValue(checkoutId)
    // Load the cart again, because the service may have refused some of the changes.
    const cart = await fetchCartAndRemoveSoldOut(checkoutId, 'recuperaCarrinho', clientId)
    checkout.cartProducts = cart?.lines ?? []
    checkout.notifyListeners()
  })

async function fetchCartItems(checkoutId: number, clientId: number) {
  const deliveries = await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho', clientId)
  return mergeLinesByProduct(deliveries.flatMap(delivery => read(delivery).list('itens', parseCartItem)))
}

function parseCartItem(json: unknown) {
  const { integer, flag, code } = read(json)
  const line = {
    idProduct: integer('idProduct'),
    quantity: integer('quantity'),
    idWarranty: integer('idWarranty'),
    ppl: code('hashPpl') || null,
  }
  const hasExclusivePrice = flag('precoPorLink')
  const stock = integer('estoquePermitidoVenda', Infinity) // if the service sends no stock, assume that there is enough
  if (!hasExclusivePrice) return { ...line, stock, hasPriceEnded: false }
  // An exclusive price (PPL) is for the customers of a certain link. It has its own stock, and ends when that has sold out.
  const exclusiveStock = integer('estoquePermitidoVendaPpl', Infinity)
  const isPriceInvalid = flag('bitExpiradoPpl') || flag('bitAtivoPpl') // despite its name, `bitAtivoPpl` means "no longer valid"
  const hasPriceEnded = isPriceInvalid || exclusiveStock <= 0
  if (!hasPriceEnded) return { ...line, stock: exclusiveStock, hasPriceEnded }
  // If the ordinary stock is 0, keep the quantity: when the cart is loaded again, a product that is really sold out is removed.
  return { ...line, stock: stock > 0 ? stock : Infinity, hasPriceEnded }
}

/**
 * If an exclusive price has ended, sets the ordinary one. Lowers a quantity that is larger than the stock, and removes a product
 * that is sold out.
 */
async function removeEndedPriceOrLowerQuantity(checkoutId: number, item: ReturnType<typeof parseCartItem>) {
  const quantity = Math.min(item.quantity, item.stock)
  // `ppl` is the code of an exclusive price. Without it, the product gets the ordinary price and the ordinary stock.
  if (item.hasPriceEnded) return updateOrRemoveLine(checkoutId, { ...item, quantity, ppl: null })
  if (quantity < item.quantity) return updateOrRemoveLine(checkoutId, { ...item, quantity })
}

type CartLineUpdate = Parameters<typeof CheckoutRepository.updateProductToCart>[1]

const updateOrRemoveLine = (checkoutId: number, line: CartLineUpdate) =>
  line.quantity > 0
    ? CheckoutRepository.updateProductToCart(checkoutId, line)
    : CheckoutRepository.removeProductOfCart(checkoutId, line.idProduct)
