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
import { loadEarlierOrders } from './earlierOrders'
import { findOrderOutcome, setSentOrder } from './sentOrder'
import {
  captureShownOrder,
  findStepToRedoBeforeOrder,
  maxOptionalWait,
  refreshOrderData,
  restoreDelivery,
  type ShownOrder,
} from './shownOrder'

/**
 * The service's reply, 0 when there was none, and what the next page shows. Or nothing was sent: the step that has to be
 * done again, since the order wouldn't be what the customer has seen.
 */
export type FinishOrderResult = [step: PurchaseStep, order?: undefined] | [reply: OrderReply | 0, order: FinishOrderModel]

/** Milliseconds that the customer waits at the review for an order without a reply. Then they read that the order is being confirmed. */
const maxConfirmationWait = 30_000

/** Places the order that was shown, once, however often it is called. */
export async function finishOrder(
  checkout: CheckoutController,
  user: UserModel,
  shown = captureShownOrder(checkout),
): Promise<FinishOrderResult> {
  const { deliveryChoice } = checkout
  if (!deliveryChoice) return ['delivery']
  checkout.orderInProgress ??= checkout
    .withCartLock(() => stopWaitingAtSignOut(placeOrder(checkout, user, deliveryChoice, shown)))
    .finally(() => {
      checkout.orderInProgress = undefined
    })
  return checkout.orderInProgress
}

/** The next customer needs the cart's turn: nobody waits for an order whose customer has gone. */
async function stopWaitingAtSignOut(order: Promise<FinishOrderResult>) {
  const { userController } = scope
  const { code } = userController
  let stop = () => {}
  const leaving = new Promise<FinishOrderResult>(resolve => {
    stop = userController.addListener(() => userController.code !== code && resolve(['cart']))
  })
  return Promise.race([order, leaving]).finally(() => stop())
}

async function placeOrder(
  checkout: CheckoutController,
  user: UserModel,
  choice: DeliveryChoice,
  shown: ShownOrder,
): Promise<FinishOrderResult> {
  const { checkoutId, buyer: clientId } = choice
  // this very cart was sent before: what became of that?
  let reply = checkout.sentOrder?.checkoutId === checkoutId ? await findReplyInOrderList(checkout) : undefined
  if (!reply) {
    const changed = () =>
      scope.userController.code === user.idClient ? findStepToRedoBeforeOrder(checkout, choice, shown) : 'cart'
    const known = changed()
    if (known) return [known]
    // nothing could be sent: else the order would be looked for in vain
    if (navigator.onLine === false) throw new NoAnswer()
    const [partner, earlierOrders] = await Promise.all([
      findPartnerToCredit(checkout, user),
      loadEarlierOrders(clientId),
      refreshOrderData(checkout, choice, user),
    ])
    await restoreDelivery(checkout, choice)
    const step = changed()
    if (step) return [step]
    const order = saveSentOrder(checkout, { customer: user.idClient, checkoutId, clientId, earlierOrders })
    // a phone that ends the app from here on still knows of it
    await durableStorage.whenWritten()
    const late = changed()
    if (late) {
      discardSentOrder(checkout, order)
      return [late]
    }
    reply = await sendOrder(checkout, choice, order, partner)
  }

  if (reply === 'unknown') return [0, buildFinishOrder(checkout, choice, user, confirmingTexts)]
  if (!reply?.response) return [reply ?? 0, buildFinishOrder(checkout, choice, user, refusedTexts)]
  const words = checkout.paymentType ? placedTexts[checkout.paymentType] : receivedTexts
  return [reply, buildFinishOrder(checkout, choice, user, { returnOrder: 'sucesso', ...words }, reply)]
}

function saveSentOrder(
  checkout: CheckoutController,
  known: Pick<SentOrder, 'customer' | 'checkoutId' | 'clientId' | 'earlierOrders'>,
) {
  const { paymentTotalValue, totalValue, totalValueDeadline, paymentCards } = checkout
  const paidByCards =
    paymentCards.reduce((sum, card) => sum + card.installmentQuantity * card.installmentValue, 0) || paymentTotalValue
  const sentAt = Date.now()
  const order: SentOrder = {
    ...known,
    lines: checkout.cartProducts,
    totals: [paymentTotalValue, totalValue, totalValueDeadline, paidByCards],
    sentAt,
    mayComeUntil: sentAt + maxOrderDuration,
    orderId: '',
    isToBePaid: isPaidLater[checkout.paymentType],
  }
  setSentOrder(checkout, order)
  return order
}

/** The order wasn't sent after all. After a sign-out its note stays: `leftOrders` brings the products back with their customer. */
function discardSentOrder(checkout: CheckoutController, { sentAt, checkoutId }: SentOrder) {
  if (checkout.sentOrder?.sentAt === sentAt && checkout.checkoutId === checkoutId) setSentOrder(checkout, null)
}

/** The reply; "unknown" while nobody can tell whether the order was placed; nothing when it certainly wasn't. */
async function sendOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  order: SentOrder,
  partner: Awaited<ReturnType<typeof findPartnerToCredit>>,
) {
  const reply = await CheckoutRepository.saveOrder({
    checkoutId: order.checkoutId,
    zipCode: choice.zipCode,
    isPickup: toDeliveryParams(choice).isPickup,
    branchId: getPickupStore(choice)?.idBranch ?? null,
    points: checkout.usesPoints ? checkout.resumeOrderModel?.quantityTotalPointsBalanceOrder : undefined,
    ip: Data.deviceIp,
    partner,
  })
  // the customer has gone: it is looked up when they are back
  if (checkout.sentOrder?.sentAt !== order.sentAt) return reply
  if (reply) {
    setSentOrder(checkout, reply.response ? { ...order, orderId: reply.orderId } : null)
    return reply
  }
  // whoever went and is back may have heard of the order meanwhile
  if (checkout.isConfirmingOrder)
    setSentOrder(checkout, { ...order, mayComeUntil: Date.now() + maxOrderDuration - orderReplyTimeout })
  return findReplyInOrderList(checkout)
}

/** What the order list tells in place of the reply. */
async function findReplyInOrderList(checkout: CheckoutController): Promise<OrderReply | 'unknown' | undefined> {
  if (!checkout.sentOrder) return
  const outcome = checkout.sentOrder.orderId
    ? 'placed'
    : await findOrderOutcome(checkout, performance.now() + maxConfirmationWait)
  if (outcome === 'absent') return
  if (outcome !== 'placed') return 'unknown'
  const { orderId } = checkout.sentOrder!
  return { response: true, message: '', orderId, value: { codPedido: orderId }, isFound: true }
}

/** The partner whose link led here, unless it is the customer's own or the click is too long ago. */
async function findPartnerToCredit({ partnerLink: [code, clickedAt] }: CheckoutController, user: UserModel) {
  if (!code || !clickedAt || code === user.affiliatePartnerId) return
  const agreed = await Promise.race([CheckoutRepository.getCookieTimePartner(code), wait(maxOptionalWait)])
  const minutes = Number(agreed ?? CheckoutRepository.defaultPartnerMinutes)
  // only the day of the click counts
  const clickDay = parseServerDate(clickedAt)
  const isInTime = clickDay && minutes >= Math.floor((shopNow() - clickDay.getTime()) / 60_000)
  return isInTime ? ([code, clickedAt] as [string, string]) : undefined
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

/** What its customer reads of an order that is placed. */
const placedTexts: Record<PaymentMethod, Pick<FinishOrderModel, 'title' | 'subTitle'>> = {
  B: { title: 'Já é quase sua!', subTitle: 'Pague o Boleto para efetivar sua compra.' },
  PX: { title: 'Já é quase sua!', subTitle: 'Pague o Pix para efetivar sua compra.' },
  C: receivedTexts,
  CP: receivedTexts,
}

const buildFinishOrder = (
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
