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
  /** Until when the PIX code can be paid: "14:30". */
  payUntil: string
}

const defaultColour = '#21AD34'

/** The way of a delivery as its customer sees it. `colour` is that of the way so far. */
export function getTrackingSteps(delivery: OrderDelivery, payment: Pagamento | undefined) {
  const { tracking } = delivery
  const reached = tracking.filter(({ isReached }) => isReached)
  const current = reached.length - 1
  const awaited = findPaymentStep(tracking)
  const steps = tracking.map((point, place): Step => {
    const isToBePaid = point === awaited && tracking.some(({ hasPix }) => hasPix)
    return {
      point,
      state: place < current ? 'done' : place === current ? 'current' : 'ahead',
      actions: getStepActions(point, delivery, point === awaited),
      payUntil: isToBePaid && payment?.type === 'PX' ? extractTime(payment.pixExpiry) : '',
    }
  })
  return { steps, colour: reached.findLast(({ colour }) => colour)?.colour ?? defaultColour }
}

/** The store may give it another title: then it is the point that offers to pay. */
const findPaymentStep = (tracking: Tracking[]) =>
  tracking.find(({ title }) => title === 'Aguardando pagamento') ?? tracking.find(({ hasPix, hasBillet }) => hasPix || hasBillet)

function getStepActions(point: Tracking, delivery: OrderDelivery, isAwaitedPayment: boolean) {
  const { code, title } = point
  const actions: StepAction[] = []
  if (canBePickedUp(point, delivery)) actions.push('qrCode')
  if (code === 'PGA' && title === 'Pagamento em Análise') actions.push('analysePayment')
  if (code === 'PEA' && title === 'Pedido em Análise') actions.push('analyseOrder')

  // any point may tell what the whole delivery allows
  const { tracking, isPickup } = delivery
  const allows = (fact: 'hasBillet' | 'hasPix' | 'hasInvoice' | 'canBeTracked') => tracking.some(point => point[fact])
  if (isAwaitedPayment && allows('hasBillet')) actions.push('billet')
  else if (isAwaitedPayment && allows('hasPix')) actions.push('pix')
  else if (code === 'NFS' && allows('hasInvoice')) actions.push('invoice')
  else if (code === 'ETR' && isPickup === false && allows('canBeTracked')) actions.push('track')
  return actions
}

/** It lies in the store, and nobody has fetched it yet. */
const canBePickedUp = ({ code, title }: Tracking, { isBoughtInStore, tracking }: OrderDelivery) =>
  !isBoughtInStore && (code === 'ETR' || code === 'I22') && title === 'Retirada Liberada' && !tracking.at(-1)?.code
