/*
 * Places orders and lets fake time pass, to check which messages the buyer gets and in which state
 * a card order ends. `sendPaymentStatus` is a mock, so its recorded calls are the messages. It has
 * to be mocked and the modules reset before the imports below, or the bank would keep the real
 * function.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('../paymentStatus', () => ({ sendPaymentStatus: vi.fn() }))
// `testSetup.ts` has already loaded the services with the real `sendPaymentStatus`, so they must be loaded again
vi.resetModules()
const { findProduct } = await import('../catalogue')
const { sendPaymentStatus } = await import('../paymentStatus')
const { scheduleCharge, getOrCreateCharge } = await import('../pix/charges')
const { scheduleBankReplies } = await import('./bank')
const { getBankReplies } = await import('./bankReplies')
const { addOrder, orders } = await import('./orders')
const exampleOrder = orders[0]!

// The fake timers have to be in place before an order schedules anything, because a timer that is
// already set stays real.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.mocked(sendPaymentStatus).mockClear()
})

/** Returns for each message of the bank the customer who got it and its statuses, such as "APROVADO, CANCELADO". */
const getSentMessages = () =>
  vi.mocked(sendPaymentStatus).mock.calls.map(([customer, message]) => {
    const { payments } = (message as { data: { payments: { status: string; message: string }[] } }).data
    return [customer, payments.map(({ status }) => status).join(', ')]
  })

/**
 * Without a type the payment is by card, and the order starts in "analysis". A PIX order starts in
 * "waiting".
 */
function placeOrder(customer: number, payment: Partial<(typeof exampleOrder)['payment']>, product = 1001) {
  const state = payment.type === 'PX' ? 'waiting' : 'analysis'
  const lines = [{ ...exampleOrder.lines[0]!, product: findProduct(product)! }]
  return addOrder({ ...exampleOrder, customer, lines, state, payment: { type: 'CC', total: 100, cards: [], ...payment } })
}

const buildCardPayment = (...securityCodes: string[]) => ({
  cards: securityCodes.map(code => ({
    brand: 'VISA',
    lastFour: '1111',
    installments: 1,
    installmentValue: 50,
    total: 50,
    bankReplies: getBankReplies(code),
  })),
})

// With 222 and 111, the message after 3 s has one refusal, which is enough for "refused". After 20
// s the first card is approved, while the second repeats its refusal, so the state stays. One card
// with 333 would silence the whole order.
test.each([
  ['approves a card', ['739'], ['APROVADO'], 'paid'],
  ['refuses a card', ['113'], ['CANCELADO'], 'refused'],
  [
    'refuses one of two cards while it still checks the other',
    ['222', '111'],
    ['EM PROCESSAMENTO, CANCELADO', 'APROVADO, CANCELADO'],
    'refused',
  ],
  ['authorises a card, but never approves it', ['223'], ['AUTORIZADO'], 'analysis'],
  ['never replies', ['333'], [], 'analysis'],
])('the bank %s', async (_, securityCodes, messages, state) => {
  const order = placeOrder(1001, buildCardPayment(...securityCodes))
  scheduleBankReplies(order)
  // Goes past both replies, at 3 s and at 20 s.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(getSentMessages()).toEqual(messages.map(message => [1001, message]))
  expect(order.state).toBe(state)
})

test('if a company pays by PIX, its buyer gets a message when the code exists and when it is paid', async () => {
  const order = placeOrder(2001, { type: 'PX' })
  // The second call has to return an equal charge and cause no further messages: the list below
  // has just two. They go to 1002, the buyer's own account, not to the company 2001.
  expect(getOrCreateCharge(order)).toEqual(getOrCreateCharge(order))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(getSentMessages()).toEqual([
    [1002, 'ATIVO'],
    [1002, 'APROVADO'],
  ])
})

test('an unpaid PIX code expires; an order from another seller gets its code later, without a request', async () => {
  getOrCreateCharge(placeOrder(1001, { type: 'PX' }, 1025))
  const sellerOrder = placeOrder(1001, { type: 'PX' }, 1014)
  scheduleCharge(sellerOrder)
  expect(sellerOrder.pix).toBeUndefined()
  await vi.advanceTimersByTimeAsync(8000)
  expect(sellerOrder.pix).toBeDefined()
  await vi.advanceTimersByTimeAsync(32_000)
  // By now 40 s have passed in all. Both orders belong to customer 1001, so only the statuses are
  // compared.
  expect(getSentMessages().map(([, status]) => status)).toEqual(['ATIVO', 'ATIVO', 'APROVADO', 'CANCELADO'])
})
