import { findBuyer } from '../client/buyers'
import { sendPaymentStatus } from '../paymentStatus'
import type { Fate, Verdict } from './cardFates'
import { decide, type Order } from './orders'
import type { PaidCard } from './payments'

const SOON = 3000
const LAST = 20_000

type PaymentNews = Verdict & { paymentType: string; brand?: string; lastFour?: string }

/** Of a card order the bank tells after a moment what becomes of it. */
export function askBank(order: Order) {
  const { type, cards } = order.payment
  if (type !== 'CC') return
  const isSilent = cards.some(({ fate }) => !fate.soon)
  if (isSilent) return
  const say = (after: number, wordOn: (fate: Fate) => Verdict | undefined) =>
    later(after, () =>
      tellPayments(
        order,
        cards.map(card => newsOf(card, wordOn(card.fate)!)),
      ),
    )
  say(SOON, ({ soon }) => soon)
  if (cards.some(({ fate }) => fate.last)) say(LAST, ({ soon, last }) => last ?? soon)
}

const newsOf = ({ brand, lastFour }: PaidCard, verdict: Verdict) => ({ paymentType: 'CC', brand, lastFour, ...verdict })

/** Tells the buyer how the payments of an order stand. For a company that is whoever signs in for it. */
export function tellPayments(order: Order, payments: PaymentNews[]) {
  const statuses = payments.map(({ status }) => status)
  if (statuses.includes('CANCELADO')) decide(order, 'refused')
  else if (statuses.every(status => status === 'APROVADO')) decide(order, 'paid')
  const listener = findBuyer(order.customer)!.account.record.codCliente
  sendPaymentStatus(listener, { codigo: String(order.id), tipo: 'PAGAMENTO', data: { payments } })
}

/** The same word on every payment of an order. */
export function tellVerdict(order: Order, verdict: Verdict) {
  const { type, cards } = order.payment
  tellPayments(order, type === 'CC' ? cards.map(card => newsOf(card, verdict)) : [{ paymentType: type, ...verdict }])
}

/** The process may end before. */
export const later = (milliseconds: number, work: () => void) => void setTimeout(work, milliseconds).unref?.()
