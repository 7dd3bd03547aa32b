import { Data } from '#/appConfig/Data'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/order'
import { parseServerDate } from '#/core/functions/dates'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { ordersBefore } from './earlierOrders'
import { findOutcome, setSentOrder } from './sentOrder'

/** The service's reply, 0 when there was none, and what the next page shows; nothing when the cart is empty. */
export type FinishedOrder = [] | [reply: OrderReply | 0, order: FinishOrderModel]

/** Longest wait for the reply, and for how long the order may still turn up when none came. */
const replyWait = 60_000
const afterCut = 30_000

/** Milliseconds that an order waits for what it could do without. */
const patience = 2000

/** Places the order once, however often it is called. */
export function finishOrder(checkout: CheckoutController, user: UserModel): Promise<FinishedOrder> {
  const { checkoutId } = checkout
  checkout.ordering ??= checkout
    .inTurn(() => finish(checkout, user, checkoutId))
    .finally(() => {
      checkout.ordering = undefined
    })
  return checkout.ordering
}

async function finish(checkout: CheckoutController, user: UserModel, checkoutId: number | null): Promise<FinishedOrder> {
  if (checkoutId === null) return []
  // this very cart was sent before, perhaps in another tab: what became of that?
  let reply = checkout.sentOrder?.checkoutId === checkoutId ? await replyOfList(checkout) : undefined
  if (!reply) {
    // nobody orders what they haven't seen; without its total the order couldn't be found again either
    const isSeen = checkout.checkoutId === checkoutId && checkout.isResumeCurrent
    if (!isSeen || !checkout.cartProducts.length) return []
    reply = await send(checkout, checkoutId, user)
  }

  if (reply === 'unknown') return [0, summaryOf(checkout, user, confirming)]
  if (!reply?.response) return [reply ?? 0, summaryOf(checkout, user, refused)]
  return [reply, summaryOf(checkout, user, placed(checkout.paymentType), reply.orderId)]
}

/** The reply; "unknown" while nobody can tell whether the order was placed; nothing when it certainly wasn't. */
async function send(checkout: CheckoutController, checkoutId: number, user: UserModel) {
  const { paymentTotalValue, totalValue, totalValueDeadline, paymentCards } = checkout
  const clientId = checkout.clientId || user.idClient
  const paidByCards =
    paymentCards.reduce((sum, card) => sum + card.installmentQuantity * card.installmentValue, 0) || paymentTotalValue
  const [partner, earlierOrders] = await Promise.all([partnerToCredit(checkout, user), ordersBefore(checkout, clientId)])
  const sentAt = Date.now()
  const order = {
    checkoutId,
    clientId,
    totals: [paymentTotalValue, totalValue, totalValueDeadline, paidByCards],
    sentAt,
    mayComeUntil: sentAt + replyWait + afterCut,
    earlierOrders,
    orderId: '',
  }
  setSentOrder(checkout, order)

  const reply = await CheckoutRepository.saveOrder({
    checkoutId,
    zipCode: checkout.zipCode,
    isPickup: checkout.pickupSelected,
    branchId: checkout.establishmentPickup?.idBranch ?? null,
    points: checkout.usesPoints ? checkout.resumeOrderModel?.quantityTotalPointsBalanceOrder : undefined,
    ip: Data.deviceIp,
    partner,
  })
  if (reply) {
    setSentOrder(checkout, reply.response ? { ...order, orderId: reply.orderId } : null)
    return reply
  }
  // a phone that slept through the wait may have found the order in another tab
  if (checkout.isConfirmingOrder) setSentOrder(checkout, { ...order, mayComeUntil: Date.now() + afterCut })
  return replyOfList(checkout)
}

/** What the order list tells in place of the reply. */
async function replyOfList(checkout: CheckoutController): Promise<OrderReply | 'unknown' | undefined> {
  if (!checkout.sentOrder) return
  const outcome = checkout.sentOrder.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'absent') return
  if (outcome !== 'placed') return 'unknown'
  const { orderId } = checkout.sentOrder!
  return { response: true, message: '', orderId, value: { codPedido: orderId } }
}

/** The partner whose link led here, unless it is the customer's own or the click is too long ago. */
async function partnerToCredit({ partnerLink: [code, clickedAt] }: CheckoutController, user: UserModel) {
  if (!code || !clickedAt || code === user.affiliatePartnerId) return
  const agreed = await Promise.race([CheckoutRepository.getCookieTimePartner(code), wait(patience)])
  const minutes = Number(agreed ?? CheckoutRepository.partnerWeek)
  // only the day of the click counts
  const clickDay = parseServerDate(clickedAt)
  const isInTime = clickDay && minutes >= Math.floor((Date.now() - clickDay.getTime()) / 60_000)
  return isInTime ? ([code, clickedAt] as [string, string]) : undefined
}

/** Counts the numbers of the prize draw on the whole value, discounts included. */
export async function getLucyNumber(checkout: CheckoutController) {
  const total = checkout.paymentTotalValue + Math.max(0, checkout.appliedDiscountValue)
  checkout.luckyNumber = await CheckoutRepository.getLuckyNumber(Math.round(total * 100) / 100).catch(() => 0)
  checkout.notifyListeners()
}

const refused = { returnOrder: 'erro', title: 'Erro ao fechar o pedido', subTitle: 'Tente novamente' } as const

const confirming = {
  returnOrder: 'confirmando',
  title: 'Estamos confirmando seu pedido',
  subTitle: 'Não é preciso comprar de novo. Avisaremos assim que o pedido for confirmado.',
} as const

function placed(paymentType: string) {
  const isToBePaid = paymentType === 'B' || paymentType === 'PX'
  const subTitles: Record<string, string> = {
    B: 'Pague o Boleto para efetivar sua compra.',
    PX: 'Pague o Pix para efetivar sua compra.',
  }
  return {
    returnOrder: 'sucesso',
    title: isToBePaid ? 'Já é quase sua!' : 'Recebemos seu pedido',
    subTitle: subTitles[paymentType] ?? 'Assim que o pagamento for aprovado, te avisaremos pelo Whatsapp.',
  } as const
}

const summaryOf = (
  checkout: CheckoutController,
  { typePerson, profession }: UserModel,
  result: Pick<FinishOrderModel, 'returnOrder' | 'title' | 'subTitle'>,
  orderId = '',
) =>
  FinishOrderModel.of({
    ...result,
    orderId,
    profession,
    payment: checkout.paymentType,
    valueOrder: checkout.paymentTotalValue,
    productsMkt: checkout.marketplaceItemsCount,
    listProducts: checkout.resumeOrderModel?.items ?? [],
    listPaymentsCards: checkout.paymentCards,
    orderInfoClient: {
      idClient: checkout.clientId,
      typePerson,
      isPickupChecked: checkout.pickupSelected,
      establishmentPickupChecked: checkout.establishmentPickup,
      luckyNumber: checkout.luckyNumber,
    },
  })
