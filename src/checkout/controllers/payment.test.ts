/*
 * Saves payments by calling `setPayment` on a checkout of the sandbox, and compares its answer
 * with the cart, the customer's cards and the requests that were sent. Every test starts with a
 * new checkout that already has a delivery, and `card` derives its amounts from the checkout's
 * total. Faults are switched on only after that, so they hit the payment and not the preparation.
 * The last test also calls `finishOrder`, and then searches everything that was recorded for the
 * data of the card.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { encrypted } from '#/core/functions/Functions'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { sendQueuedRecords } from '#/platform/telemetry'
import { receivedRecords } from '#sandbox/analytics/records'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import type { CheckoutController } from './CheckoutController'
import {
  advanceClockUntilDone,
  ana,
  createCardOfAna,
  createCheckoutWithDelivery,
  drill,
  hammer,
  loadScreen,
  washer,
} from './fixtures'
import { finishOrder } from './operations/order'
import { setPayment } from './operations/payment'

// Only Android phones send crash reports.
vi.hoisted(() => Object.defineProperty(navigator, 'userAgent', { value: 'Android' }))

const number = '4929 7712 3300 4585'
const plainNumber = number.replaceAll(' ', '')
const failure = 'Falha ao gravar pagamento, tente novamente'

let checkout: CheckoutController

/** Returns a card that pays the whole cart in two instalments. */
const card = (fields: Partial<CreditCartModel> = {}) => {
  // A card pays `totalValueDeadline`, not `totalValue`: a total of 300 gives two instalments of
  // 150. `fields` comes last below, so a test can replace these amounts.
  const installmentValue = checkout.totalValueDeadline / 2
  return createCardOfAna({ cardNumber: number, installmentQuantity: 2, installmentValue, ...fields })
}

const getPayment = () => findCart(checkout.checkoutId)!.payment

// `checkout` has no value yet while the tables of `test.each` are built. That is why they list
// fields or functions, and the tests call `card` themselves.
beforeEach(async () => {
  localStorage.clear()
  checkout = await createCheckoutWithDelivery(drill, hammer)
})

describe('a card', () => {
  test.each([
    ['that is typed is accepted', {}],
    ['that is saved is accepted: its data are encrypted', { encryptOnPayment: true }],
  ])('%s', async (_, fields) => {
    expect(await setPayment(checkout, 'C', [card(fields)])).toMatchObject({ response: true })
    expect(getPayment()).toMatchObject({ type: 'CC', cards: [{ brand: 'VISA', lastFour: '4585', installments: 2 }] })
    expect(checkout.paymentCards[0]).toMatchObject({ paymentId: '1', flagCard: 'VISA' })
  })

  test('is paid without the accents of its holder’s name, which some payment services refuse', async () => {
    const paymentSpy = vi.spyOn(CheckoutRepository, 'setPayment')
    // The accents must go before the encryption, because they can't be taken out of an encrypted
    // name. So both a typed and an encrypted card are tried.
    const cards = [false, true].map(encryptOnPayment => card({ nameCard: 'JOSÉ ASSUNÇÃO', encryptOnPayment }))
    for (const each of cards) expect(await setPayment(checkout, 'C', [each])).toMatchObject({ response: true })
    const names = paymentSpy.mock.calls.map(([body]) => (body as { strNm: string }).strNm)
    expect(names).toEqual(['JOSE ASSUNCAO', encrypted('JOSE ASSUNCAO')])
  })

  test.each<[string, Parameters<typeof CreditCartModel.create>[0], string]>([
    ['with a wrong digit', { cardNumber: '4929 7712 3300 4586' }, 'Número do cartão inválido'],
    ['that has expired', { yearCard: '2020' }, 'Cartão vencido'],
    ['that the bank refuses', { cvvCard: '000' }, 'Pagamento não autorizado pela operadora do cartão'],
    ['of a brand that the store doesn’t take', { cardNumber: '3541002277815664' }, 'Bandeira não autorizada'],
  ])('%s is refused, and not saved', async (_, fields, message) => {
    // The customer may already have saved cards, so only the numbers before and after tell whether
    // one was added. The card asks to be saved, otherwise this check would prove nothing.
    const before = findCustomer(ana.idClient)!.cards.length
    expect(await setPayment(checkout, 'C', [card({ ...fields, saveAfterPayment: true })])).toEqual({ response: false, message })
    expect([getPayment(), findCustomer(ana.idClient)!.cards.length]).toEqual([null, before])
  })

  test('is saved if the customer wants that', async () => {
    const fetchSpy = vi.spyOn(globalThis, 'fetch')
    await setPayment(checkout, 'C', [card({ saveAfterPayment: true })])
    expect(findCustomer(ana.idClient)!.cards.at(-1)).toMatchObject({ numeroCartao: plainNumber, slugCartao: 'Visa' })
    const [saving] = fetchSpy.mock.calls.filter(([address]) => String(address).endsWith('/mkt'))
    expect(saving![1]!.body).not.toContain('4585')
  })

  test('can pay even if its brand can’t be loaded; a known brand isn’t loaded again', async () => {
    const fetchSpy = vi.spyOn(sandbox, 'fetch')
    const requests = (place: string) => fetchSpy.mock.calls.map(([request]) => request).filter(({ url }) => url.includes(place))
    sandbox.drop('https://card-brand.sandbox')
    const cards = [card({ flagCard: 'VISA' })]
    expect(await setPayment(checkout, 'C', cards)).toMatchObject({ response: true })
    sandbox.heal()
    for (const _ of ['with a new brand', 'with a known brand']) await setPayment(checkout, 'C', cards)
    // Three payments, but two requests: the first is dropped, the second loads the brand, and the
    // third payment uses what is known by then. A failed request therefore doesn't count as an
    // answer.
    expect(requests('card-brand')).toHaveLength(2)
    const bodies = await Promise.all(requests('/pagamento?').map(request => request.clone().json()))
    // Without an answer about the brand the payment is sent with `4`. The later ones have `1`, the
    // same id that `checkout.paymentCards` has in the first test.
    expect(bodies.map(({ paymentId }) => paymentId)).toEqual(['4', '1', '1'])
  })
})

test('two cards share the total', async () => {
  const half = checkout.totalValueDeadline / 2
  // The amounts in `card` are for the whole cart, so each card needs its own here: of a total of
  // 400, each pays 200 in two instalments of 100.
  const share = { total: half, installmentValue: half / 2 }
  const cards = [card(share), card({ ...share, encryptOnPayment: true, cardNumber: '5234 1188 2040 6673' })]
  expect(await setPayment(checkout, 'C', cards)).toMatchObject({ response: true })
  expect(getPayment()!.cards.map(({ brand, lastFour }) => [brand, lastFour])).toEqual([
    ['VISA', '4585'],
    ['MASTERCARD', '6673'],
  ])
})

test.each([
  ['without a card', 'C', () => {}],
  ['without a connection', 'PX', () => sandbox.drop('/pagamento?')],
  ['when the service fails', 'PX', () => sandbox.answer('/pagamento?', 500)],
] as const)('%s the payment is refused', async (_, type, fail) => {
  fail()
  expect(await setPayment(checkout, type)).toEqual({ response: false, message: failure })
})

test('when the customer goes back to the cart, the payment is removed', async () => {
  await setPayment(checkout, 'B')
  expect(getPayment()).toMatchObject({ type: 'B', total: checkout.totalValue })
  await loadScreen(checkout, 'resumeOrder', { step: 'REV' })
  expect(getPayment()).not.toBeNull()
  await loadScreen(checkout, 'carrinho')
  expect(getPayment()).toBeNull()
})

test('the data of a card are neither saved on the phone nor in events or crash reports', async () => {
  const logged = vi.spyOn(console, 'log')
  const fetchSpy = vi.spyOn(globalThis, 'fetch')
  checkout = await createCheckoutWithDelivery(washer)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
  // Each of these requests fails in one round while the other two work, and the text of the error
  // names it. The results don't matter here, only what gets recorded on the way.
  for (const place of ['/pedido/gravar', '/pagamento?', 'https://card-brand.sandbox']) {
    sandbox.answer(place, 500, `the card ${place} was refused`)
    await setPayment(checkout, 'C', [card()])
    await advanceClockUntilDone(finishOrder(checkout, ana))
    sandbox.heal()
  }
  vi.useRealTimers()
  sendQueuedRecords()
  // Wait for a crash report first. Without one, the search below could succeed just because
  // nothing had arrived.
  await vi.waitFor(() => expect(receivedRecords.some(({ service }) => service === 'crashes')).toBe(true))
  const recorded = JSON.stringify([receivedRecords, { ...localStorage }, logged.mock.calls])
  // `cvvCard` is the name of a field. Finding it would show that a whole card object was recorded,
  // whatever its values look like.
  for (const secret of [number, plainNumber, 'ANA S LIMA', 'strDg', 'cvvCard']) expect(recorded).not.toContain(secret)
  // The card's number is in the address of one request. The browser must not cache that.
  const brandRequests = fetchSpy.mock.calls.filter(([address]) => String(address).includes(plainNumber))
  // An empty set fails too, so this also proves that such a request was made.
  expect(new Set(brandRequests.map(([, init]) => init?.cache))).toEqual(new Set(['no-store']))
})
