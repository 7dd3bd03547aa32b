/*
 * Checks that cart and order texts saved by an earlier version can still be read after a restart,
 * even when any single field is missing. Each case first creates a real checkout in the sandbox,
 * then writes the old text with that checkout's ids to `localStorage` and starts a new controller
 * through `restart`. Cart cases expect both products back, while order cases also check which
 * notice the customer gets.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { encrypted } from '#/core/functions/Functions'
import { OurSnackbar } from '#/core/OurSnackbar'
import { findCart } from '#sandbox/checkout/carts'
import { createOrder, orders } from '#sandbox/checkout/orders'
import { CheckoutController } from './CheckoutController'
import { advanceClockUntilDone, ana, createCheckoutWithPayment, drill, hammer, line, signInAna } from './fixtures'
import { finishOrder } from './operations/order'

/*
 * The texts that version 1.0.0 saves on the phone for a cart and an order. Never change them, because customers update the app
 * while such texts are on their phones. Each test only replaces the ids and the times.
 */
const cart =
  '{"checkoutId":740001,"customer":1001,"lines":[{"idProduct":1001,"quantity":1,"idWarranty":0,"ppl":null,"title":"Furadeira de Impacto","category":"Ferramentas Elétricas"},{"idProduct":1015,"quantity":2,"idWarranty":0,"ppl":null,"title":"Martelo Unha 27mm","category":"Ferramentas Manuais"}],"hasDiscount":false}'
const order =
  '{"customer":1001,"checkoutId":740001,"clientId":1001,"earlierOrders":[9104223,9104222],"lines":[{"idProduct":1001,"quantity":1,"idWarranty":0,"ppl":null,"title":"Furadeira de Impacto","category":"Ferramentas Elétricas"},{"idProduct":1015,"quantity":2,"idWarranty":0,"ppl":null,"title":"Martelo Unha 27mm","category":"Ferramentas Manuais"}],"totals":[353.9,353.9,383.9,353.9],"sentAt":1798809044446,"mayComeUntil":1798809149446,"orderId":"","isToBePaid":true}'

/**
 * No saved text has a field called "nothing", so that case tests the complete text. The cart text
 * has four fields and therefore gives five cases.
 */
const getFields = (text: string) => ['nothing', ...Object.keys(JSON.parse(text))]

/** Returns a saved text with the numbers of this test, but without one of its fields. */
function buildSavedText(text: string, numbers: object, field: string) {
  // The field is taken out after the numbers are merged in. Otherwise `checkoutId` would come back
  // in the very case that tests its absence.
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

/** Starts the app again. The customer's record is loaded a moment later. */
async function restart() {
  // The controller is built while no customer is known, and `ana` appears only afterwards, as in a
  // real start.
  scope.userController.user = undefined
  const checkout = new CheckoutController()
  scope.userController.user = ana
  scope.userController.notifyListeners()
  await advanceClockUntilDone(checkout.recoverCart(ana))
  return checkout
}

const expectBothProducts = ({ cartProducts }: CheckoutController) =>
  expect(cartProducts).toMatchObject([
    { idProduct: drill, quantity: 1 },
    { idProduct: hammer, quantity: 2 },
  ])

test.each(getFields(cart))('a cart is restored if its saved text lacks %s', async field => {
  const { checkoutId } = await createCheckoutWithPayment(drill, line(hammer, 2))
  await vi.waitFor(() => expect(localStorage.getItem('recordedCart')).toBe(String(checkoutId)))
  localStorage.setItem('cart', buildSavedText(cart, { checkoutId }, field))
  const checkout = await restart()
  await vi.waitFor(() => expectBothProducts(checkout))
  // This must hold even in the cases whose text lacks `checkoutId` or `customer`.
  expect(checkout.cart).toMatchObject({ checkoutId, customer: ana.idClient })
})

describe.each(['sentOrder', 'leftOrders'])(
  'an order without an answer, saved as %s, is neither forgotten nor placed twice',
  key => {
    describe.each([
      ['arrives late', 20_000],
      ['never arrives', Infinity],
    ])('if it %s', (_, delay) => {
      test.each(getFields(order))('and its saved text lacks %s', async field => {
        // An equal order from before must not be taken for this one.
        await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill, line(hammer, 2)), ana))
        localStorage.clear()
        // Read between the two orders: the list must contain the equal earlier order but not the
        // one that may still arrive.
        const earlierOrders = orders.map(({ id }) => id)
        const { checkoutId } = await createCheckoutWithPayment(drill, line(hammer, 2))
        const sentAt = Date.now()
        // The 105 seconds are the same distance as between the two times in the fixed text. An
        // order that arrives after 20 seconds is well within them.
        const savedText = buildSavedText(order, { checkoutId, earlierOrders, sentAt, mayComeUntil: sentAt + 105_000 }, field)
        if (key === 'sentOrder') localStorage.setItem(key, savedText)
        else {
          // Under this key the order is an element of an encrypted list, whereas `sentOrder` holds
          // a single order as plain JSON.
          localStorage.setItem(key, JSON.stringify(encrypted(`[${savedText}]`)))
          localStorage.removeItem('cart')
        }
        if (delay < Infinity) setTimeout(() => createOrder(findCart(checkoutId)!), delay)

        const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
        const checkout = await restart()
        await advanceClockUntilDone(vi.waitFor(() => expect(noticeSpy).toHaveBeenCalled(), { timeout: 200_000 }))
        // An empty task gets the lock only after earlier holders have released it, so the notices
        // and the cart are checked once that work has ended.
        await advanceClockUntilDone(checkout.withCartLock(async () => undefined))
        // Without `earlierOrders`, an order that did arrive can't be told from the equal one
        // before it. The customer is then asked to look for it, and the products stay in the cart.
        const isPlaced = delay < Infinity && field !== 'earlierOrders'
        const absentText = field === 'earlierOrders' ? 'confira em Meus Pedidos' : 'não foi concluído'
        const expectedText = isPlaced ? 'recebido' : absentText
        // Comparing the whole list also makes a second notice fail the test.
        expect(noticeSpy.mock.calls.map(([, text]) => text)).toEqual([expect.stringContaining(expectedText)])
        if (isPlaced) expect(checkout.cartProducts).toEqual([])
        else await vi.waitFor(() => expectBothProducts(checkout))
      })
    })
  },
)
