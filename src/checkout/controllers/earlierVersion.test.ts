import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { encrypted } from '#/core/functions/Functions'
import { OurSnackbar } from '#/core/OurSnackbar'
import { orders } from '#sandbox/checkout/orders'
import { CheckoutController } from './CheckoutController'
import { advanceClockUntilDone, ana, createCheckoutWithPayment, drill, hammer, line, signInAna } from './fixtures'
import { finishOrder } from './operations/order'

/*
 * The notes that version 1.0.0 saves on the phone about a cart and an order. Never change these texts: customers update the app
 * while such notes are there. Each test only replaces the numbers that the service has given anew.
 */
const cart =
  '{"checkoutId":740001,"customer":1001,"lines":[{"idProduct":1001,"quantity":1,"idWarranty":0,"ppl":null,"title":"Furadeira de Impacto","category":"Ferramentas Elétricas"},{"idProduct":1015,"quantity":2,"idWarranty":0,"ppl":null,"title":"Martelo Unha 27mm","category":"Ferramentas Manuais"}],"hasDiscount":false}'
const order =
  '{"customer":1001,"checkoutId":740001,"clientId":1001,"earlierOrders":[9104223,9104222],"lines":[{"idProduct":1001,"quantity":1,"idWarranty":0,"ppl":null,"title":"Furadeira de Impacto","category":"Ferramentas Elétricas"},{"idProduct":1015,"quantity":2,"idWarranty":0,"ppl":null,"title":"Martelo Unha 27mm","category":"Ferramentas Manuais"}],"totals":[353.9,353.9,383.9,353.9],"sentAt":1798809044446,"mayComeUntil":1798809149446,"orderId":"","isToBePaid":true}'

const missing = (text: string) => ['nothing', ...Object.keys(JSON.parse(text))]

/** That text with today's numbers, but without one of its fields. */
function asKept(text: string, numbers: object, field: string) {
  const { [field]: _, ...rest } = { ...JSON.parse(text), ...numbers }
  return JSON.stringify(rest)
}

beforeEach(() => {
  localStorage.clear()
  signInAna()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** The next start, before the customer's record is there. */
async function restart() {
  scope.userController.user = undefined
  const checkout = new CheckoutController()
  scope.userController.user = ana
  scope.userController.notifyListeners()
  await advanceClockUntilDone(checkout.recoverCart(ana))
  return checkout
}

const hasBoth = ({ cartProducts }: CheckoutController) =>
  expect(cartProducts).toMatchObject([
    { idProduct: drill, quantity: 1 },
    { idProduct: hammer, quantity: 2 },
  ])

test.each(missing(cart))('a cart is found again without %s', async field => {
  const { checkoutId } = await createCheckoutWithPayment(drill, line(hammer, 2))
  await vi.waitFor(() => expect(localStorage.getItem('recordedCart')).toBe(String(checkoutId)))
  localStorage.setItem('cart', asKept(cart, { checkoutId }, field))
  const checkout = await restart()
  await vi.waitFor(() => hasBoth(checkout))
  expect(checkout.cart).toMatchObject({ checkoutId, customer: ana.idClient })
})

describe.each(['sentOrder', 'leftOrders'])(
  'an order without an answer, kept as %s, is neither forgotten nor placed twice',
  key => {
    describe.each([
      ['arrives late', 20_000],
      ['never arrives', Infinity],
    ])('and %s', (_, delay) => {
      test.each(missing(order))('without %s', async field => {
        // an equal one from before must not pass for it
        await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill, line(hammer, 2)), ana))
        localStorage.clear()
        const earlierOrders = orders.map(each => each.id)
        const { checkoutId } = await createCheckoutWithPayment(drill, line(hammer, 2))
        const sentAt = Date.now()
        const note = asKept(order, { checkoutId, earlierOrders, sentAt, mayComeUntil: sentAt + 105_000 }, field)
        if (key === 'sentOrder') localStorage.setItem(key, note)
        else {
          localStorage.setItem(key, JSON.stringify(encrypted(`[${note}]`)))
          localStorage.removeItem('cart')
        }
        if (delay < Infinity) setTimeout(() => CheckoutRepository.saveOrder({ checkoutId } as never), delay)

        const told = vi.spyOn(OurSnackbar, 'snackBarOf')
        const checkout = await restart()
        await advanceClockUntilDone(vi.waitFor(() => expect(told).toHaveBeenCalled(), { timeout: 200_000 }))
        await advanceClockUntilDone(checkout.withCartLock(async () => undefined))
        const isPlaced = delay < Infinity && field !== 'earlierOrders'
        const placed = field === 'isToBePaid' ? 'confirmado' : 'recebido'
        const word = isPlaced ? placed : field === 'earlierOrders' ? 'Confira em Meus Pedidos' : 'não foi concluído'
        expect(told.mock.calls.map(([, text]) => text)).toEqual([expect.stringContaining(word)])
        if (isPlaced) expect(checkout.cartProducts).toEqual([])
        else await vi.waitFor(() => hasBoth(checkout))
      })
    })
  },
)
