import { Data } from '#/appConfig/Data'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { OrderReply } from '#/checkout/repository/order'
import { parseServerDate } from '#/core/functions/dates'
import type { UserModel } from '#/core/models/UserModel'
import type { CheckoutController } from '../CheckoutController'
import { findOutcome, setSentOrder } from './sentOrder'

/** The service's reply, 0 when there was none, and what the next page shows; nothing when the cart is empty. */
export type FinishedOrder = [] | [reply: OrderReply | 0, order: FinishOrderModel]

/** Longest wait for the reply, and for how long the service may work on after the line was cut. */
const replyWait = 60_000
const afterCut = 30_000

/** Places the order once, however often it is called. */
export function finishOrder(checkout: CheckoutController, user: UserModel): Promise<FinishedOrder> {
  checkout.ordering ??= checkout
    .inTurn(() => finish(checkout, user))
    .finally(() => {
      checkout.ordering = undefined
    })
  return checkout.ordering
}

async function finish(checkout: CheckoutController, user: UserModel): Promise<FinishedOrder> {
  const { checkoutId, sentOrder } = checkout
  if (checkoutId === null || !checkout.cartProducts.length) return []

  // this very cart was sent before: what became of that?
  let reply = sentOrder?.checkoutId === checkoutId ? await replyOfList(checkout) : undefined
  reply ??= await send(checkout, checkoutId, user)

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
  const [partner, earlierOrders] = await Promise.all([
    partnerToCredit(checkout, user),
    CheckoutRepository.getLatestOrders(clientId).catch(() => undefined),
  ])
  const sentAt = Date.now()
  const order = {
    checkoutId,
    clientId,
    totals: [paymentTotalValue, totalValue, totalValueDeadline, paidByCards],
    sentAt,
    mayComeUntil: sentAt + replyWait + afterCut,
    earlierOrders: earlierOrders?.map(each => each.orderId),
    orderId: '',
  }
  setSentOrder(checkout, order)

  const { reply, isCut } = await CheckoutRepository.saveOrder({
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
  setSentOrder(checkout, { ...order, mayComeUntil: Date.now() + (isCut ? afterCut : 0) })
  return replyOfList(checkout)
}

/** What the order list tells in place of the reply. */
async function replyOfList(checkout: CheckoutController): Promise<OrderReply | 'unknown' | undefined> {
  const outcome = checkout.sentOrder?.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'absent') return
  if (outcome === 'unknown') return outcome
  const { orderId } = checkout.sentOrder!
  return { response: true, message: '', orderId, value: { codPedido: orderId } }
}

/** The partner whose link led here, unless it is the customer's own or the click is too long ago. */
async function partnerToCredit({ partnerLink: [code, clickedAt] }: CheckoutController, user: UserModel) {
  if (!code || !clickedAt || code === user.affiliatePartnerId) return
  const minutes = Number(await CheckoutRepository.getCookieTimePartner(code))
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
