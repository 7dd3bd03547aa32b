import { findBuyer } from '../client/buyers'
import { sendPaymentStatus } from '../paymentStatus'
import type { BankReplies, BankReply } from './bankReplies'
import { type Order, setPaymentState } from './orders'
import type { PaidCard } from './payments'

const SOON = 3000
const LAST = 20_000

type PaymentStatus = BankReply & { paymentType: string; brand?: string; lastFour?: string }

/** Of a card order the bank tells after a moment what becomes of it. */
export function scheduleBankReplies(order: Order) {
  const { type, cards } = order.payment
  if (type !== 'CC') return
  const isSilent = cards.some(({ bankReplies }) => !bankReplies.first)
  if (isSilent) return
  const say = (after: number, wordOn: (fate: BankReplies) => BankReply | undefined) =>
    runLater(after, () =>
      sendPaymentStatuses(
        order,
        cards.map(card => toPaymentStatus(card, wordOn(card.bankReplies)!)),
      ),
    )
  say(SOON, ({ first }) => first)
  if (cards.some(({ bankReplies }) => bankReplies.final)) say(LAST, ({ first, final }) => final ?? first)
}

const toPaymentStatus = ({ brand, lastFour }: PaidCard, verdict: BankReply) => ({
  paymentType: 'CC',
  brand,
  lastFour,
  ...verdict,
})

/** Tells the buyer how the payments of an order stand. For a company that is whoever signs in for it. */
export function sendPaymentStatuses(order: Order, payments: PaymentStatus[]) {
  const statuses = payments.map(({ status }) => status)
  if (statuses.includes('CANCELADO')) setPaymentState(order, 'refused')
  else if (statuses.every(status => status === 'APROVADO')) setPaymentState(order, 'paid')
  const listener = findBuyer(order.customer)!.account.record.codCliente
  sendPaymentStatus(listener, { codigo: String(order.id), tipo: 'PAGAMENTO', data: { payments } })
}

/** The same word on every payment of an order. */
export function sendBankReply(order: Order, verdict: BankReply) {
  const { type, cards } = order.payment
  sendPaymentStatuses(
    order,
    type === 'CC' ? cards.map(card => toPaymentStatus(card, verdict)) : [{ paymentType: type, ...verdict }],
  )
}

/** The process may end before. */
export const runLater = (milliseconds: number, work: () => void) => void setTimeout(work, milliseconds).unref?.()
