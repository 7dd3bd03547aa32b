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

const defaultColour = '#21AD34'

/** Returns the steps of a delivery, such as "shipped", with their buttons, and the `colour` of the finished steps. */
export function getStepsAndColour(delivery: OrderDelivery, payment: Pagamento | undefined) {
  const { tracking } = delivery
  const reachedPoints = tracking.filter(({ isReached }) => isReached)
  // the reached points come first in the list
  const currentIndex = reachedPoints.length - 1
  const paymentPoint = findAwaitingPaymentPoint(tracking)
  const steps = tracking.map((point, index): Step => {
    const isPaymentPoint = point === paymentPoint
    return {
      point,
      state: getStepState(index, currentIndex),
      actions: getStepActions(point, delivery, isPaymentPoint),
      payUntil: isPaymentPoint ? getPixDeadline(tracking, payment) : '',
    }
  })
  return { steps, colour: getColourOfFinishedSteps(reachedPoints) }
}

/** All finished steps share one colour: the latest that the service has sent. */
function getColourOfFinishedSteps(reachedPoints: Tracking[]) {
  const latestColouredPoint = reachedPoints.findLast(({ colour }) => colour)
  return latestColouredPoint?.colour ?? defaultColour
}

function getStepState(index: number, currentIndex: number) {
  if (index === currentIndex) return 'current'
  return index < currentIndex ? 'done' : 'ahead'
}

/** Returns the time of day until which the customer can pay, for example "14:30". Empty if the order can't be paid by PIX. */
function getPixDeadline(tracking: Tracking[], payment: Pagamento | undefined) {
  const canBePaidByPix = payment?.type === 'PX' && tracking.some(({ hasPix }) => hasPix)
  return canBePaidByPix ? extractTime(payment.pixExpiry) : ''
}

function findAwaitingPaymentPoint(tracking: Tracking[]) {
  const titledPoint = tracking.find(({ title }) => title === 'Aguardando pagamento')
  if (titledPoint) return titledPoint
  // the service may have given the payment's point another title: then find it by its PIX code or payment slip
  return tracking.find(({ hasPix, hasBillet }) => hasPix || hasBillet)
}

function getStepActions(point: Tracking, delivery: OrderDelivery, isPaymentPoint: boolean) {
  const { code, title } = point
  const actions: StepAction[] = []
  if (canBePickedUp(point, delivery)) actions.push('qrCode')
  // the service may send these codes with other titles too, for steps without a button
  if (code === 'PGA' && title === 'Pagamento em Análise') actions.push('analysePayment')
  if (code === 'PEA' && title === 'Pedido em Análise') actions.push('analyseOrder')
  const enabledAction = findActionEnabledByService(code, delivery, isPaymentPoint)
  if (enabledAction) actions.push(enabledAction)
  return actions
}

/** Returns the first button of this tracking step that the service has switched on with a flag. */
function findActionEnabledByService(
  pointCode: string,
  { tracking, isPickup }: OrderDelivery,
  isPaymentPoint: boolean,
): StepAction | undefined {
  // the service may set a flag at any tracking point, not only at the one that shows the button
  const hasFlag = (flag: 'hasBillet' | 'hasPix' | 'hasInvoice' | 'canBeTracked') => tracking.some(point => point[flag])
  if (isPaymentPoint && hasFlag('hasBillet')) return 'billet'
  if (isPaymentPoint && hasFlag('hasPix')) return 'pix'
  const isInvoiceIssued = pointCode === 'NFS'
  if (isInvoiceIssued && hasFlag('hasInvoice')) return 'invoice'
  // `isPickup` is null if the service doesn't say: then the delivery may be a pickup
  const isOnItsWay = pointCode === 'ETR' && isPickup === false
  if (isOnItsWay && hasFlag('canBeTracked')) return 'track'
}

/** The codes that the step "ready for pickup" may have. */
const pickupCodes = ['ETR', 'I22']

function canBePickedUp({ code, title }: Tracking, { isBoughtInStore, tracking }: OrderDelivery) {
  const isReady = pickupCodes.includes(code) && title === 'Retirada Liberada'
  // the last point is the pickup itself, and a point has no code until it is reached
  const wasPickedUp = !!tracking.at(-1)?.code
  // products that were bought in a store don't wait there: the customer has taken them home
  return isReady && !wasPickedUp && !isBoughtInStore
}
