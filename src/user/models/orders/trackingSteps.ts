import { extractTime } from '#/core/functions/dates'
import type { OrderDelivery } from './OrderDelivery'
import type { Pagamento } from './Pagamento'
import type { Tracking } from './Tracking'

export type StepAction = 'qrCode' | 'analysePayment' | 'analyseOrder' | 'billet' | 'pix' | 'invoice' | 'track'

export interface Step {
  point: Tracking
  state: 'done' | 'current' | 'ahead'
  actions: StepAction[]
  /** The time at which the PIX code expires, for example "14:30". Empty except at the payment step of an unpaid PIX order. */
  payUntil: string
}

/** Returns the steps of a delivery, such as "shipped", with their buttons. */
export function getTrackingSteps(delivery: OrderDelivery, payment: Pagamento | undefined) {
  const { tracking } = delivery
  // the reached steps come first in the list, and the last of them is the current one
  const currentIndex = tracking.filter(({ isReached }) => isReached).length - 1
  const paymentPoint = findAwaitingPaymentPoint(tracking)
  return tracking.map(
    (point, index): Step => ({
      point,
      state: getStepState(index, currentIndex),
      actions: getStepActions(point, delivery),
      payUntil: point === paymentPoint ? getPixDeadline(tracking, payment) : '',
    }),
  )
}

function getStepState(index: number, currentIndex: number) {
  if (index === currentIndex) return 'current'
  return index < currentIndex ? 'done' : 'ahead'
}

const defaultColour = '#21AD34'

/** Returns the colour for all finished steps: that of the last reached step for which the service has sent a colour. */
export function getColourOfFinishedSteps({ tracking }: OrderDelivery) {
  const reachedPoints = tracking.filter(({ isReached }) => isReached)
  const latestColouredPoint = reachedPoints.findLast(({ colour }) => colour)
  return latestColouredPoint?.colour ?? defaultColour
}

/** Returns the time of day until which the customer can pay, for example "14:30". Empty if the order can't be paid by PIX. */
function getPixDeadline(tracking: Tracking[], payment: Pagamento | undefined) {
  const isPixOrder = payment?.type === 'PX'
  const canStillBePaid = tracking.some(({ hasPix }) => hasPix)
  return isPixOrder && canStillBePaid ? extractTime(payment.pixExpiry) : ''
}

function findAwaitingPaymentPoint(tracking: Tracking[]) {
  const titledPoint = tracking.find(({ title }) => title === 'Aguardando pagamento')
  if (titledPoint) return titledPoint
  // if no step has this title, the one that awaits the payment has a PIX code or a payment slip
  return tracking.find(({ hasPix, hasBillet }) => hasPix || hasBillet)
}

function getStepActions(point: Tracking, delivery: OrderDelivery) {
  const { code, title } = point
  const actions: StepAction[] = []
  if (canBePickedUp(point, delivery)) actions.push('qrCode')
  // check the title too: with other titles, these codes stand for steps without a button
  const isPaymentInAnalysis = code === 'PGA' && title === 'Pagamento em Análise'
  const isOrderInAnalysis = code === 'PEA' && title === 'Pedido em Análise'
  if (isPaymentInAnalysis) actions.push('analysePayment')
  if (isOrderInAnalysis) actions.push('analyseOrder')
  const enabledAction = findActionEnabledByService(point, delivery)
  if (enabledAction) actions.push(enabledAction)
  return actions
}

/** Some buttons need a flag from the service. Returns the first of them that this tracking point shows. */
function findActionEnabledByService(point: Tracking, { tracking, isSentHome }: OrderDelivery): StepAction | undefined {
  // the service may set a flag at any tracking point, not only at the one that shows the button
  const hasFlag = (flag: 'hasBillet' | 'hasPix' | 'hasInvoice' | 'canBeTracked') => tracking.some(anyPoint => anyPoint[flag])
  const isAwaitingPayment = point === findAwaitingPaymentPoint(tracking)
  if (isAwaitingPayment && hasFlag('hasBillet')) return 'billet'
  if (isAwaitingPayment && hasFlag('hasPix')) return 'pix'
  const isInvoiceIssued = point.code === 'NFS'
  if (isInvoiceIssued && hasFlag('hasInvoice')) return 'invoice'
  const isOnItsWay = point.code === 'ETR' && isSentHome // for a pickup, "ETR" means that it is ready
  if (isOnItsWay && hasFlag('canBeTracked')) return 'track'
}

function canBePickedUp({ code, title }: Tracking, { isBoughtInStore, tracking }: OrderDelivery) {
  if (isBoughtInStore) return false // the customer has taken the products home
  // the last point is the pickup: it has a code only if the customer has picked the products up
  const wasPickedUp = !!tracking.at(-1)?.code
  // the code isn't enough, because "ETR" also means that a delivery is on its way
  const isReady = ['ETR', 'I22'].includes(code) && title === 'Retirada Liberada'
  return isReady && !wasPickedUp
}
