import { findBuyer } from '../client/buyers'
import { sendPaymentStatus } from '../paymentStatus'
import type { BankReplies, BankReply } from './bankReplies'
import { type Order, setPaymentState } from './orders'
import type { PaidCard } from './payments'

const firstReplyDelay = 3000
const finalReplyDelay = 20_000

type PaymentStatus = BankReply & { paymentType: string; brand?: string; lastFour?: string }

/** Makes the bank reply to an order that is paid by card: after 3 s and, if it hasn't decided by then, again after 20 s. */
export function scheduleBankReplies(order: Order) {
  const { type, cards } = order.payment
  if (type !== 'CC') return
  const isSilent = cards.some(({ bankReplies }) => !bankReplies.first)
  if (isSilent) return

  const replyLater = (delay: number, chooseReply: (replies: BankReplies) => BankReply | undefined) =>
    runLater(delay, () =>
      updateOrderAndTellBuyer(
        order,
        cards.map(card => toPaymentStatus(card, chooseReply(card.bankReplies)!)),
      ),
    )
  replyLater(firstReplyDelay, ({ first }) => first)
  const isAnyOpen = cards.some(({ bankReplies }) => bankReplies.final)
  // the message lists all cards of the order, so a card that was decided at once repeats its first reply
  if (isAnyOpen) replyLater(finalReplyDelay, ({ first, final }) => final ?? first)
}

const toPaymentStatus = ({ brand, lastFour }: PaidCard, reply: BankReply) => ({
  paymentType: 'CC',
  brand,
  lastFour,
  ...reply,
})

/**
 * Updates the state of an order and tells its buyer the status of each payment. If customers have bought for one of their
 * companies, the message goes to their own account.
 */
function updateOrderAndTellBuyer(order: Order, payments: PaymentStatus[]) {
  const statuses = payments.map(({ status }) => status)
  if (statuses.includes('CANCELADO')) setPaymentState(order, 'refused')
  else if (statuses.every(status => status === 'APROVADO')) setPaymentState(order, 'paid')
  const receiver = findBuyer(order.customer)!.account.record.codCliente
  sendPaymentStatus(receiver, { codigo: String(order.id), tipo: 'PAGAMENTO', data: { payments } })
}

/** Sends the same reply for every payment of an order. */
export function sendBankReply(order: Order, reply: BankReply) {
  const { type, cards } = order.payment
  const payments = type === 'CC' ? cards.map(card => toPaymentStatus(card, reply)) : [{ paymentType: type, ...reply }]
  updateOrderAndTellBuyer(order, payments)
}

/** Runs the work after a delay. The timer doesn't keep the process alive: if the process ends first, the work never runs. */
export const runLater = (milliseconds: number, work: () => void) => void setTimeout(work, milliseconds).unref?.()
