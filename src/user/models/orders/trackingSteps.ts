import { extractTime } from '#/core/functions/dates'
import type { OrderDelivery } from './OrderDelivery'
import type { Pagamento } from './Pagamento'
import type { Tracking } from './Tracking'

/** The buttons that a step can have. */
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
  const reachedPoints = tracking.filter(({ isReached }) => isReached)
  const currentIndex = reachedPoints.length - 1
  const lastColour = reachedPoints.findLast(({ colour }) => colour)?.colour
  const paymentPoint = findPaymentPoint(tracking)
  const isPaidByPix = payment?.type === 'PX' && tracking.some(({ hasPix }) => hasPix)
  const payUntil = isPaidByPix ? extractTime(payment.pixExpiry) : ''
  const steps = tracking.map((point, index): Step => {
    const isPaymentPoint = point === paymentPoint
    return {
      point,
      state: getStepState(index, currentIndex),
      actions: getStepActions(point, delivery, isPaymentPoint),
      payUntil: isPaymentPoint ? payUntil : '',
    }
  })
  return { steps, colour: lastColour ?? defaultColour }
}

function getStepState(index: number, currentIndex: number) {
  if (index === currentIndex) return 'current'
  return index < currentIndex ? 'done' : 'ahead'
}

function findPaymentPoint(tracking: Tracking[]) {
  const titledPoint = tracking.find(({ title }) => title === 'Aguardando pagamento')
  if (titledPoint) return titledPoint
  // in case the service has changed the title
  return tracking.find(({ hasPix, hasBillet }) => hasPix || hasBillet)
}

function getStepActions(point: Tracking, delivery: OrderDelivery, isPaymentPoint: boolean) {
  const { code, title } = point
  const actions: StepAction[] = []
  if (canBePickedUp(point, delivery)) actions.push('qrCode')
  if (code === 'PGA' && title === 'Pagamento em Análise') actions.push('analysePayment')
  if (code === 'PEA' && title === 'Pedido em Análise') actions.push('analyseOrder')

  const isInvoiceIssued = code === 'NFS'
  const isOnItsWay = code === 'ETR' && delivery.isPickup === false
  // the service may set a flag at any tracking point, not only at the one that shows the button
  const { tracking } = delivery
  const hasFlag = (flag: 'hasBillet' | 'hasPix' | 'hasInvoice' | 'canBeTracked') => tracking.some(anyPoint => anyPoint[flag])
  if (isPaymentPoint && hasFlag('hasBillet')) actions.push('billet')
  else if (isPaymentPoint && hasFlag('hasPix')) actions.push('pix')
  else if (isInvoiceIssued && hasFlag('hasInvoice')) actions.push('invoice')
  else if (isOnItsWay && hasFlag('canBeTracked')) actions.push('track')
  return actions
}

function canBePickedUp({ code, title }: Tracking, { isBoughtInStore, tracking }: OrderDelivery) {
  const isReady = (code === 'ETR' || code === 'I22') && title === 'Retirada Liberada'
  // the last point is the pickup itself, and a point has no code until it is reached
  const wasPickedUp = !!tracking.at(-1)?.code
  return isReady && !wasPickedUp && !isBoughtInStore
}
