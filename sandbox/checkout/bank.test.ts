import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('../paymentStatus', () => ({ sendPaymentStatus: vi.fn() }))
// the set-up of the tests has loaded the services already, with the true channel
vi.resetModules()
const { findProduct } = await import('../catalogue')
const { sendPaymentStatus } = await import('../paymentStatus')
const { scheduleCharge, getOrCreateCharge } = await import('../pix/charges')
const { scheduleBankReplies } = await import('./bank')
const { getBankReplies } = await import('./bankReplies')
const { addOrder, orders } = await import('./orders')
const model = orders[0]!

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.mocked(sendPaymentStatus).mockClear()
})

/** Whom the bank spoke to, and each message as "status, status". */
const heard = () =>
  vi.mocked(sendPaymentStatus).mock.calls.map(([customer, message]) => {
    const { payments } = (message as { data: { payments: { status: string; message: string }[] } }).data
    return [customer, payments.map(({ status }) => status).join(', ')]
  })

function placed(customer: number, payment: Partial<(typeof model)['payment']>, product = 1001) {
  const state = payment.type === 'PX' ? 'waiting' : 'analysis'
  const lines = [{ ...model.lines[0]!, product: findProduct(product)! }]
  return addOrder({ ...model, customer, lines, state, payment: { type: 'CC', total: 100, cards: [], ...payment } })
}

const paidWith = (...codes: string[]) => ({
  cards: codes.map(code => ({
    brand: 'VISA',
    lastFour: '1111',
    installments: 1,
    installmentValue: 50,
    total: 50,
    bankReplies: getBankReplies(code),
  })),
})

test.each([
  ['approved', ['739'], ['APROVADO'], 'paid'],
  ['refused', ['113'], ['CANCELADO'], 'refused'],
  [
    'one of two refused while the other is looked into',
    ['222', '111'],
    ['EM PROCESSAMENTO, CANCELADO', 'APROVADO, CANCELADO'],
    'refused',
  ],
  ['authorised', ['223'], ['AUTORIZADO'], 'analysis'],
  ['silent', ['333'], [], 'analysis'],
])('cards: %s', async (_, codes, messages, state) => {
  const order = placed(1001, paidWith(...codes))
  scheduleBankReplies(order)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(heard()).toEqual(messages.map(message => [1001, message]))
  expect(order.state).toBe(state)
})

test('a company’s buyer hears of its PIX: the code, then the money', async () => {
  const order = placed(2001, { type: 'PX' })
  expect(getOrCreateCharge(order)).toEqual(getOrCreateCharge(order))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(heard()).toEqual([
    [1002, 'ATIVO'],
    [1002, 'APROVADO'],
  ])
})

test('a PIX that nobody pays runs out; another shop’s comes by itself', async () => {
  getOrCreateCharge(placed(1001, { type: 'PX' }, 1025))
  const late = placed(1001, { type: 'PX' }, 1014)
  scheduleCharge(late)
  expect(late.pix).toBeUndefined()
  await vi.advanceTimersByTimeAsync(8000)
  expect(late.pix).toBeDefined()
  await vi.advanceTimersByTimeAsync(32_000)
  expect(heard().map(([, status]) => status)).toEqual(['ATIVO', 'ATIVO', 'APROVADO', 'CANCELADO'])
})
