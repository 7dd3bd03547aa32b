import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { isPaidLater, type PaymentMethod } from '#/checkout/models/Payment'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/orderService'
import { maxOrderDuration, orderReplyTimeout, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { UserModel } from '#/core/models/UserModel'
import { NoAnswer } from '#/core/repository/http'
import { durableStorage } from '#/platform/durableStorage'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { type DeliveryChoice, getPickupStore, type PurchaseStep, toDeliveryParams } from './deliveryChoice'
import { fetchEarlierOrderIds } from './earlierOrders'
import { findOrderOutcome, setSentOrder } from './sentOrder'
import {
  captureShownOrder,
  findStepToRedoBeforeOrder,
  maxOptionalWait,
  refreshOrderData,
  restoreDeliveryOnServer,
  type ShownOrder,
} from './shownOrder'

/**
 * - `[step]`: no order was sent, because it would differ from what the customer has seen. They have to do this step again.
 * - `[reply, order]`: the service's reply, or 0 if there was none, and the order as the next page shows it.
 */
export type FinishOrderResult = [step: PurchaseStep, order?: undefined] | [reply: OrderReply | 0, order: FinishOrderModel]

/** The service's reply to an order. Without a reply, "absent" means that it certainly wasn't placed, and "unknown" that it may be. */
type ReplyOrOutcome = OrderReply | 'absent' | 'unknown'

/** The step that `finishOrder` returns if the customer signs out meanwhile. */
const stepAfterSignOut = 'cart'

/** How long the review waits for an order without a reply, in milliseconds. Then the customer reads that it is being confirmed. */
const maxConfirmationWait = 30_000
/** How long an order may still arrive after its request has ended without a reply, in milliseconds. */
const maxLateArrival = maxOrderDuration - orderReplyTimeout

/** Places the order that was shown. */
export async function finishOrder(
  checkout: CheckoutController,
  user: UserModel,
  shown = captureShownOrder(checkout),
): Promise<FinishOrderResult> {
  const { deliveryChoice } = checkout
  if (!deliveryChoice) return ['delivery']
  // A second tap sends nothing, and gets the result of the first.
  if (!checkout.orderInProgress) {
    checkout.orderInProgress = checkout
      .withCartLock(() => stopWaitingAtSignOut(findOrSendOrder(checkout, user, deliveryChoice, shown)))
      .finally(() => {
        checkout.orderInProgress = undefined
      })
  }
  return checkout.orderInProgress
}

/** Stops waiting for the order if its customer signs out. Otherwise it would keep the cart locked for the next customer. */
async function stopWaitingAtSignOut(order: Promise<FinishOrderResult>) {
  const { userController } = scope
  const { code: customer } = userController
  let stopListening = () => {}
  const signOut = new Promise<FinishOrderResult>(resolve => {
    stopListening = userController.addListener(() => {
      const hasSignedOut = userController.code !== customer
      if (hasSignedOut) resolve([stepAfterSignOut])
    })
  })
  return Promise.race([order, signOut]).finally(() => stopListening())
}

async function findOrSendOrder(
  checkout: CheckoutController,
  user: UserModel,
  choice: DeliveryChoice,
  shown: ShownOrder,
): Promise<FinishOrderResult> {
  // An earlier tap may have sent the order without getting a reply.
  const wasSentBefore = checkout.sentOrder?.checkoutId === choice.checkoutId
  const earlierOutcome = wasSentBefore ? await findOrderAndBuildReply(checkout) : 'absent'
  if (earlierOutcome !== 'absent') return toFinishOrderResult(checkout, choice, user, earlierOutcome)
  const { step, reply } = await checkAndSendOrder(checkout, user, choice, shown)
  return step ? [step] : toFinishOrderResult(checkout, choice, user, reply)
}

/** Sends the order if it is still what the customer has seen. Otherwise returns the step that they have to do again. */
async function checkAndSendOrder(
  checkout: CheckoutController,
  user: UserModel,
  choice: DeliveryChoice,
  shown: ShownOrder,
): Promise<{ step: PurchaseStep; reply?: undefined } | { step?: undefined; reply: ReplyOrOutcome }> {
  const { checkoutId, buyer: clientId } = choice
  const findChangedStep = () => {
    const hasSignedOut = scope.userController.code !== user.idClient
    return hasSignedOut ? stepAfterSignOut : findStepToRedoBeforeOrder(checkout, choice, shown)
  }

  let step = findChangedStep()
  if (step) return { step }
  // Without a network, the order must not be saved as sent: the customer would wait for its confirmation in vain.
  if (navigator.onLine === false) throw new NoAnswer()
  const [partner, earlierOrders] = await Promise.all([
    findPartnerToCredit(checkout, user),
    fetchEarlierOrderIds(clientId),
    refreshOrderData(checkout, choice, user),
  ])
  await restoreDeliveryOnServer(checkout, choice)
  step = findChangedStep()
  if (step) return { step }
  const order = saveOrderBeforeSending(checkout, { customer: user.idClient, checkoutId, clientId, earlierOrders })
  // From here on, the next start of the app knows about the order, even if the phone ends the app now.
  await durableStorage.waitUntilWritten()
  step = findChangedStep()
  if (step) {
    discardUnsentOrder(checkout, order)
    return { step }
  }
  return { reply: await sendAndVerifyOrder(checkout, choice, order, partner) }
}

function toFinishOrderResult(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  user: UserModel,
  reply: ReplyOrOutcome,
): FinishOrderResult {
  const noReply = 0
  if (reply === 'unknown') return [noReply, buildFinishOrderModel(checkout, choice, user, confirmingTexts)]
  if (reply === 'absent') return [noReply, buildFinishOrderModel(checkout, choice, user, refusedTexts)]
  if (!reply.response) return [reply, buildFinishOrderModel(checkout, choice, user, refusedTexts)]
  const texts = checkout.paymentType ? placedTexts[checkout.paymentType] : receivedTexts
  return [reply, buildFinishOrderModel(checkout, choice, user, { returnOrder: 'sucesso', ...texts }, reply)]
}

/** Saves the order on the phone before it is sent, with all that is needed to find it again if the reply gets lost. */
function saveOrderBeforeSending(
  checkout: CheckoutController,
  ids: Pick<SentOrder, 'customer' | 'checkoutId' | 'clientId' | 'earlierOrders'>,
) {
  const { paymentTotalValue, totalValue, totalValueDeadline, paymentCards } = checkout
  const totalOfInstallments = paymentCards.reduce((sum, card) => sum + card.installmentQuantity * card.installmentValue, 0)
  const sentAt = Date.now()
  const order: SentOrder = {
    ...ids,
    lines: checkout.cartProducts,
    // The order list may name the order with any of these totals.
    totals: [paymentTotalValue, totalValue, totalValueDeadline, totalOfInstallments || paymentTotalValue],
    sentAt,
    mayComeUntil: sentAt + maxOrderDuration,
    orderId: '',
    isToBePaid: isPaidLater[checkout.paymentType],
  }
  setSentOrder(checkout, order)
  return order
}

/** Deletes the saved order, because it wasn't sent after all. */
function discardUnsentOrder(checkout: CheckoutController, { sentAt, checkoutId }: SentOrder) {
  const isCartStillThere = checkout.sentOrder?.sentAt === sentAt && checkout.checkoutId === checkoutId
  // If the customer has signed out, the saved order stays, because it brings back the products when they sign in again.
  if (isCartStillThere) setSentOrder(checkout, null)
}

/** Sends the order. If no reply comes, looks for the order in the customer's order list. */
async function sendAndVerifyOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  order: SentOrder,
  partner: Awaited<ReturnType<typeof findPartnerToCredit>>,
): Promise<ReplyOrOutcome> {
  const reply = await CheckoutRepository.saveOrder({
    checkoutId: order.checkoutId,
    zipCode: choice.zipCode,
    isPickup: toDeliveryParams(choice).isPickup,
    branchId: getPickupStore(choice)?.idBranch ?? null,
    points: checkout.usesPoints ? checkout.resumeOrderModel?.quantityTotalPointsBalanceOrder : undefined,
    ip: Data.deviceIp,
    partner,
  })
  const hasSignedOut = checkout.sentOrder?.sentAt !== order.sentAt
  // Nobody waits for this result any more. The app looks for the order when the customer signs in again.
  if (hasSignedOut) return reply ?? 'absent'
  if (reply) {
    setSentOrder(checkout, reply.response ? { ...order, orderId: reply.orderId } : null)
    return reply
  }
  // If the customer has signed out and in again meanwhile, the order may have been found already.
  if (checkout.isConfirmingOrder) setSentOrder(checkout, { ...order, mayComeUntil: Date.now() + maxLateArrival })
  return findOrderAndBuildReply(checkout)
}

/** Looks for the sent order in the customer's order list, and returns what it tells as if the service had replied. */
async function findOrderAndBuildReply(checkout: CheckoutController): Promise<ReplyOrOutcome> {
  if (!checkout.sentOrder) return 'absent'
  const deadline = performance.now() + maxConfirmationWait
  const outcome = checkout.sentOrder.orderId ? 'placed' : await findOrderOutcome(checkout, deadline)
  if (outcome === 'absent') return outcome
  if (outcome !== 'placed') return 'unknown'
  const { orderId } = checkout.sentOrder!
  return { response: true, message: '', orderId, value: { codPedido: orderId }, isFound: true }
}

/**
 * Returns the partner who earns on this order, with the time of the click on their link. Returns undefined if no partner has led the
 * customer here, if the customer is the partner, or if the click was too long ago.
 */
async function findPartnerToCredit({ partnerLink: [code, clickedAt] }: CheckoutController, user: UserModel) {
  const isOwnLink = code === user.affiliatePartnerId
  if (!code || !clickedAt || isOwnLink) return
  const agreedMinutes = await Promise.race([CheckoutRepository.getCookieTimePartner(code), wait(maxOptionalWait)])
  const maxMinutes = Number(agreedMinutes ?? CheckoutRepository.defaultPartnerMinutes)
  // The time of the click doesn't count, only its day.
  const clickDay = parseServerDate(clickedAt)
  if (!clickDay) return
  const minutesSinceClick = Math.floor((shopNow() - clickDay.getTime()) / 60_000)
  const partner: [code: string, clickedAt: string] = [code, clickedAt]
  return maxMinutes >= minutesSinceClick ? partner : undefined
}

const refusedTexts = { returnOrder: 'erro', title: 'Erro ao fechar o pedido', subTitle: 'Tente novamente' } as const

const confirmingTexts = {
  returnOrder: 'confirmando',
  title: 'Estamos confirmando seu pedido',
  subTitle: 'Não é preciso comprar de novo. Avisaremos assim que o pedido for confirmado.',
} as const

const receivedTexts = {
  title: 'Recebemos seu pedido',
  subTitle: 'Assim que o pagamento for aprovado, te avisaremos pelo Whatsapp.',
}

const placedTexts: Record<PaymentMethod, Pick<FinishOrderModel, 'title' | 'subTitle'>> = {
  B: { title: 'Já é quase sua!', subTitle: 'Pague o Boleto para efetivar sua compra.' },
  PX: { title: 'Já é quase sua!', subTitle: 'Pague o Pix para efetivar sua compra.' },
  C: receivedTexts,
  CP: receivedTexts,
}

const buildFinishOrderModel = (
  checkout: CheckoutController,
  choice: DeliveryChoice,
  { typePerson, profession }: UserModel,
  result: Pick<FinishOrderModel, 'returnOrder' | 'title' | 'subTitle'>,
  reply?: OrderReply,
) =>
  FinishOrderModel.create({
    ...result,
    orderId: reply?.orderId ?? '',
    isNew: !!reply && !reply.isFound,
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
      isPickupChecked: toDeliveryParams(choice).isPickup,
      establishmentPickupChecked: getPickupStore(choice),
    },
  })
