import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import type { PaymentMethod } from '#/checkout/models/Payment'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/orderService'
import { maxOrderDuration, orderReplyTimeout, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { UserModel } from '#/core/models/UserModel'
import { NoAnswer } from '#/core/repository/http'
import { durableStorage } from '#/platform/durableStorage'
import type { CheckoutController } from '../CheckoutController'
import type { DeliveryChoice, PurchaseStep } from './deliveryChoice'
import { fetchEarlierOrderIds } from './earlierOrders'
import { type OrderOutcome, setSentOrder, waitForOrderOutcome } from './sentOrder'
import {
  captureShownOrder,
  findStepToRedoBeforeOrder,
  refreshTotalsAndCustomer,
  restoreDeliveryOnServer,
  type ShownOrder,
  waitForOptional,
} from './shownOrder'

/**
 * - `[step]`: something has changed, so the order wasn't sent, and the customer has to do this step again. The exception is a
 *   sign-out: the result is then `['cart']`, whether or not the order was sent.
 * - `[reply, order]`: the service's reply, or 0 without a reply, and the order as the next page shows it.
 */
export type FinishOrderResult = [step: PurchaseStep, order?: undefined] | [reply: OrderReply | 0, order: FinishOrderModel]

interface OrderResult {
  outcome: OrderOutcome
  /** If the service's reply got lost, the app builds this itself when it finds the order. Undefined if it doesn't find it. */
  reply?: OrderReply
}

const toOrderResult = (reply: OrderReply): OrderResult => ({ outcome: reply.response ? 'placed' : 'not placed', reply })

const stepAfterSignOut = 'cart'
const resultAfterSignOut: FinishOrderResult = [stepAfterSignOut]

/** If an order gets no reply, how long the app looks for it while the customer waits, in milliseconds. */
const maxConfirmationWait = 30_000
/** If an order's request ends without a reply, how long the order may still arrive at the service, in milliseconds. */
const maxLateArrival = maxOrderDuration - orderReplyTimeout

export async function finishOrder(
  checkout: CheckoutController,
  user: UserModel,
  shownOrder = captureShownOrder(checkout),
): Promise<FinishOrderResult> {
  const { deliveryChoice } = checkout
  if (!deliveryChoice) return ['delivery'] // the customer first has to choose a delivery
  // A second tap gets the result of the first tap.
  if (checkout.orderInProgress) return checkout.orderInProgress
  const placeOrder = () => waitForOrderOrSignOut(findOrSendOrder(checkout, user, deliveryChoice, shownOrder))
  checkout.orderInProgress = checkout.withCartLock(placeOrder).finally(() => {
    checkout.orderInProgress = undefined
  })
  return checkout.orderInProgress
}

/** Stops waiting for the order if the customer signs out. Otherwise the cart would stay locked for the next customer. */
function waitForOrderOrSignOut(order: Promise<FinishOrderResult>) {
  const { userController } = scope
  const { code: customer } = userController
  return new Promise<FinishOrderResult>((resolve, reject) => {
    const stopListening = userController.addListener(() => {
      const hasSignedOut = userController.code !== customer
      if (hasSignedOut) resolve(resultAfterSignOut)
    })
    void order.then(resolve, reject).finally(stopListening)
  })
}

async function findOrSendOrder(
  checkout: CheckoutController,
  user: UserModel,
  choice: DeliveryChoice,
  shownOrder: ShownOrder,
): Promise<FinishOrderResult> {
  // An earlier tap may have sent the order without getting a reply.
  const wasSentBefore = checkout.sentOrder?.checkoutId === choice.checkoutId
  if (wasSentBefore) {
    const result = await findResultOfSentOrder(checkout)
    if (result.outcome !== 'not placed') return toFinishOrderResult(checkout, choice, user, result)
  }
  return checkAndSendOrder(checkout, user, choice, shownOrder)
}

async function checkAndSendOrder(
  checkout: CheckoutController,
  user: UserModel,
  choice: DeliveryChoice,
  shownOrder: ShownOrder,
): Promise<FinishOrderResult> {
  const getStepToRedo = () => {
    const hasSignedOut = scope.userController.code !== user.idClient
    return hasSignedOut ? stepAfterSignOut : findStepToRedoBeforeOrder(checkout, choice, shownOrder)
  }

  let step = getStepToRedo()
  if (step) return [step]
  // Without a network, don't save the order as sent, because the customer would wait for its confirmation in vain.
  if (navigator.onLine === false) throw new NoAnswer()
  const [partner, earlierOrders] = await Promise.all([
    findPartnerToCredit(checkout, user),
    fetchEarlierOrderIds(choice.buyer),
    refreshTotalsAndCustomer(checkout, choice, user),
  ])
  await restoreDeliveryOnServer(checkout, choice)
  step = getStepToRedo()
  if (step) return [step]
  const order = saveOrderBeforeSending(checkout, choice, user, earlierOrders)
  // Wait until the order is stored. If the phone closes the app while the order is being sent, the next start knows about it.
  await durableStorage.waitUntilWritten()
  step = getStepToRedo()
  if (step) {
    discardOrderIfStillInCheckout(checkout, order)
    return [step]
  }
  const result = await sendAndVerifyOrder(checkout, choice, order, partner)
  return toFinishOrderResult(checkout, choice, user, result)
}

function toFinishOrderResult(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  user: UserModel,
  { outcome, reply }: OrderResult,
): FinishOrderResult {
  const texts = getResultTexts(checkout, outcome)
  const placedOrder = outcome === 'placed' ? reply : undefined
  const order = buildFinishOrderModel(checkout, choice, user, texts, placedOrder)
  return [reply ?? 0, order] // 0 means that the service hasn't replied
}

function getResultTexts({ paymentType }: CheckoutController, outcome: OrderOutcome): ResultTexts {
  if (outcome === 'pending' || outcome === 'unclear') return confirmingTexts
  if (outcome === 'not placed') return refusedTexts
  // If the order was found only later, the checkout may not know any more how it is paid. Then use a text for any payment.
  return paymentType ? placedTexts[paymentType] : receivedTexts
}

/** Saves on the phone what the app needs to find the order again if the reply gets lost. */
function saveOrderBeforeSending(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  user: UserModel,
  earlierOrders: number[] | undefined,
) {
  const sentAt = Date.now()
  const order: SentOrder = {
    customer: user.idClient,
    checkoutId: choice.checkoutId,
    clientId: choice.buyer, // the customer or their company
    earlierOrders,
    lines: checkout.cartProducts,
    totals: getPossibleOrderTotals(checkout),
    sentAt,
    mayComeUntil: sentAt + maxOrderDuration, // after this time, the order can't reach the service any more
    orderId: '',
    isToBePaid: checkout.paymentType !== 'CP', // only a voucher has certainly paid before the order is sent
  }
  setSentOrder(checkout, order)
  return order
}

function getPossibleOrderTotals(checkout: CheckoutController) {
  // The customer's order list may show the order's price for any way to pay, so return all of these prices.
  const { paymentTotalValue, totalValue: cashPrice, totalValueDeadline: priceInInstalments, paymentCards } = checkout
  const prices = [paymentTotalValue, cashPrice, priceInInstalments]
  const sumOfInstalments = paymentCards.reduce((sum, card) => sum + card.installmentQuantity * card.installmentValue, 0)
  const isPaidInInstalments = sumOfInstalments > 0
  return isPaidInInstalments ? [...prices, sumOfInstalments] : prices
}

function discardOrderIfStillInCheckout(checkout: CheckoutController, { sentAt, checkoutId }: SentOrder) {
  // After a sign-out, keep the order: when the customer signs in again, the app restores their products from it.
  const isStillInCheckout = checkout.sentOrder?.sentAt === sentAt && checkout.checkoutId === checkoutId
  if (isStillInCheckout) setSentOrder(checkout, null)
}

/** If the service doesn't reply, looks for the order in the customer's order list. */
async function sendAndVerifyOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  order: SentOrder,
  partner: Awaited<ReturnType<typeof findPartnerToCredit>>,
): Promise<OrderResult> {
  const reply = await CheckoutRepository.saveOrder({
    checkoutId: order.checkoutId,
    zipCode: choice.zipCode,
    isPickup: choice.method === 'pickup',
    branchId: choice.pickupStore?.idBranch ?? null,
    points: checkout.usesPoints ? checkout.resumeOrderModel?.quantityTotalPointsBalanceOrder : undefined,
    ip: Data.deviceIp,
    partner,
  })
  const hasSignedOut = checkout.sentOrder?.sentAt !== order.sentAt
  // After a sign-out, this result may be wrong, but nobody uses it. The app looks for the order at the next sign-in.
  if (hasSignedOut) return reply ? toOrderResult(reply) : { outcome: 'not placed' }
  if (reply) {
    setSentOrder(checkout, reply.response ? { ...order, orderId: reply.orderId } : null)
    return toOrderResult(reply)
  }
  // Save until when the order may still reach the service. But don't overwrite a confirmed order: if the customer has signed out
  // and in again meanwhile, the app may have found the order at the sign-in.
  if (checkout.isConfirmingOrder) setSentOrder(checkout, { ...order, mayComeUntil: Date.now() + maxLateArrival })
  return findResultOfSentOrder(checkout)
}

/** Looks in the customer's order list for a sent order whose reply got lost. */
async function findResultOfSentOrder(checkout: CheckoutController): Promise<OrderResult> {
  const { sentOrder } = checkout
  if (!sentOrder) return { outcome: 'not placed' }
  const deadline = performance.now() + maxConfirmationWait
  const outcome = await waitForOrderOutcome(checkout, sentOrder, deadline)
  if (outcome !== 'placed') return { outcome }
  const { orderId } = checkout.sentOrder! // `waitForOrderOutcome` has saved the order's number
  return { outcome, reply: buildReplyForFoundOrder(orderId) }
}

/** Returns what the service would have replied, because its own reply got lost. */
const buildReplyForFoundOrder = (orderId: string): OrderReply => ({
  response: true,
  message: '',
  orderId,
  value: { codPedido: orderId },
  isFound: true,
})

/** Returns the partner who earns on this order. Undefined if the customer is that partner, or if the click was too long ago. */
async function findPartnerToCredit({ partnerLink }: CheckoutController, user: UserModel) {
  if (!partnerLink.length) return // the customer hasn't opened a partner's link
  const [code, clickedAt] = partnerLink
  const isOwnLink = code === user.affiliatePartnerId
  if (isOwnLink) return
  const agreedMinutes = await waitForOptional(CheckoutRepository.getCookieTimePartner(code))
  const maxMinutes = Number(agreedMinutes ?? CheckoutRepository.defaultPartnerMinutes)
  return isPartnerClickRecent(clickedAt, maxMinutes) ? partnerLink : undefined
}

function isPartnerClickRecent(clickedAt: string, maxMinutes: number) {
  // The minutes count from the start of the day of the click, not from the click itself.
  const midnight = parseServerDate(clickedAt) // ignores the time of day
  if (!midnight) return false
  const minutesSinceMidnight = Math.floor((shopNow() - midnight.getTime()) / 60_000)
  return minutesSinceMidnight <= maxMinutes
}

type ResultTexts = Pick<FinishOrderModel, 'returnOrder' | 'title' | 'subTitle'>

const refusedTexts = { returnOrder: 'erro', title: 'Erro ao fechar o pedido', subTitle: 'Tente novamente' } as const

const confirmingTexts = {
  returnOrder: 'confirmando',
  title: 'Estamos confirmando seu pedido',
  subTitle: 'Não é preciso comprar de novo. Avisaremos assim que o pedido for confirmado.',
} as const

const receivedTexts = {
  returnOrder: 'sucesso',
  title: 'Recebemos seu pedido',
  subTitle: 'Assim que o pagamento for aprovado, te avisaremos pelo Whatsapp.',
} as const

const placedTexts: Record<PaymentMethod, ResultTexts> = {
  B: { returnOrder: 'sucesso', title: 'Já é quase sua!', subTitle: 'Pague o Boleto para efetivar sua compra.' },
  PX: { returnOrder: 'sucesso', title: 'Já é quase sua!', subTitle: 'Pague o Pix para efetivar sua compra.' },
  C: receivedTexts,
  CP: receivedTexts,
}

const buildFinishOrderModel = (
  checkout: CheckoutController,
  choice: DeliveryChoice,
  { typePerson, profession }: UserModel,
  texts: ResultTexts,
  placedOrder?: OrderReply,
) =>
  FinishOrderModel.create({
    ...texts,
    orderId: placedOrder?.orderId ?? '',
    isNew: !!placedOrder && !placedOrder.isFound,
    profession,
    payment: checkout.paymentType,
    valueOrder: checkout.paymentTotalValue,
    hasDiscount: checkout.cart.hasDiscount === true,
    productsMkt: checkout.marketplaceItemsCount,
    listProducts: checkout.resumeOrderModel?.items ?? [],
    listPaymentsCards: [...checkout.paymentCards],
    orderInfoClient: {
      idClient: choice.buyer,
      typePerson,
      isPickupChecked: choice.method === 'pickup',
      establishmentPickupChecked: choice.pickupStore,
    },
  })
