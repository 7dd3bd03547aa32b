import { sendPaymentStatus } from '../paymentStatus'
import type { Order } from './orders'
import type { PaidCard } from './payments'

/** Of a card order the bank tells after a moment what becomes of it; a PIX is paid half a minute later. */
export function askBank(order: Order) {
  const { type, cards } = order.payment
  if (type === 'PX') answerLater(order, 30_000, { paymentType: 'PX', ...approved })
  if (type !== 'CC') return
  const isSlow = cards.some(card => card.fate === 'slow')
  if (isSlow) answerLater(order, 3000, ...cards.map(card => ({ ...nameOf(card), ...waiting })))
  answerLater(
    order,
    isSlow ? 20_000 : 3000,
    ...cards.map(card => ({ ...nameOf(card), ...(card.fate === 'refused' ? refused : approved) })),
  )
}

const approved = { status: 'APROVADO', message: 'Pagamento aprovado' }
const waiting = { status: 'EM PROCESSAMENTO', message: 'Pagamento em análise' }
const refused = { status: 'CANCELADO', message: 'Saldo insuficiente' }

const nameOf = ({ brand, lastFour }: PaidCard) => ({ paymentType: 'CC', brand, lastFour })

function answerLater(order: Order, milliseconds: number, ...payments: (typeof approved & { paymentType: string })[]) {
  const timer = setTimeout(() => {
    order.status = (payments.find(({ status }) => status === 'CANCELADO') ?? payments[0]!).message
    sendPaymentStatus(order.customer, { codigo: String(order.id), tipo: 'PAGAMENTO', data: { payments } })
  }, milliseconds)
  // the process may end before
  timer.unref?.()
}
