import { extractTime } from '#/core/functions/dates'
import type { OrderDelivery } from './OrderDelivery'
import type { Pagamento } from './Pagamento'
import type { Tracking } from './Tracking'

/** What a customer can do at a step. */
export type StepAction = 'qrCode' | 'analysePayment' | 'analyseOrder' | 'billet' | 'pix' | 'invoice' | 'track'

export interface Step {
  point: Tracking
  state: 'done' | 'current' | 'ahead'
  actions: StepAction[]
  /** The time at which the PIX code expires, for example "14:30". Empty at all other steps. */
  payUntil: string
}

const defaultColour = '#21AD34'

/** Returns the tracking points of a delivery as the steps that its customer sees, and the `colour` of the steps that are done. */
export function getTrackingSteps(delivery: OrderDelivery, payment: Pagamento | undefined) {
  const { tracking } = delivery
  const reached = tracking.filter(({ isReached }) => isReached)
  const paymentPoint = findPaymentPoint(tracking)
  const isPaidByPix = payment?.type === 'PX' && tracking.some(({ hasPix }) => hasPix)
  const steps = tracking.map(
    (point, index): Step => ({
      point,
      state: getStepState(index, reached.length - 1),
      actions: getStepActions(point, delivery, point === paymentPoint),
      payUntil: isPaidByPix && point === paymentPoint ? extractTime(payment.pixExpiry) : '',
    }),
  )
  return { steps, colour: reached.findLast(({ colour }) => colour)?.colour ?? defaultColour }
}

function getStepState(index: number, currentIndex: number) {
  if (index === currentIndex) return 'current'
  return index < currentIndex ? 'done' : 'ahead'
}

/** Finds the point that waits for the payment. If its title has changed, this is the first one that offers a way to pay. */
const findPaymentPoint = (tracking: Tracking[]) =>
  tracking.find(({ title }) => title === 'Aguardando pagamento') ?? tracking.find(({ hasPix, hasBillet }) => hasPix || hasBillet)

function getStepActions(point: Tracking, delivery: OrderDelivery, isPaymentPoint: boolean) {
  const { code, title } = point
  const actions: StepAction[] = []
  if (canBePickedUp(point, delivery)) actions.push('qrCode')
  if (code === 'PGA' && title === 'Pagamento em Análise') actions.push('analysePayment')
  if (code === 'PEA' && title === 'Pedido em Análise') actions.push('analyseOrder')

  // the service may set these flags at any tracking point, not only at the one that shows the button
  const { tracking, isPickup } = delivery
  const hasFlag = (flag: 'hasBillet' | 'hasPix' | 'hasInvoice' | 'canBeTracked') => tracking.some(point => point[flag])
  if (isPaymentPoint && hasFlag('hasBillet')) actions.push('billet')
  else if (isPaymentPoint && hasFlag('hasPix')) actions.push('pix')
  else if (code === 'NFS' && hasFlag('hasInvoice')) actions.push('invoice')
  else if (code === 'ETR' && isPickup === false && hasFlag('canBeTracked')) actions.push('track')
  return actions
}

/** Returns true if the delivery waits in a store for the customer. */
function canBePickedUp({ code, title }: Tracking, { isBoughtInStore, tracking }: OrderDelivery) {
  const isReady = (code === 'ETR' || code === 'I22') && title === 'Retirada Liberada'
  // the last point is the pickup itself, which has no code until then
  const wasPickedUp = !!tracking.at(-1)?.code
  return isReady && !wasPickedUp && !isBoughtInStore
}
