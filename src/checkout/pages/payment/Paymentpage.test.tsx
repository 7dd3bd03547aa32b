/*
 * Checks that the payment step, alone or with the summary above it, gives way to the cart's page
 * when the service answers that the cart doesn't exist.
 */
import { act, cleanup, render } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { createCheckoutWithPayment, drill, loadScreen, openPages } from '#/checkout/controllers/fixtures'
import { PageStack } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
// Import the pages in advance: on a busy machine, loading them would take longer than a test waits.
import '#/checkout/pages/cart/CartPage'
import '#/checkout/pages/delivery/OrderSelectDeliveryPage'
import '#/checkout/pages/orderSummary/OrderSummaryPage'
import './Paymentpage'

afterEach(cleanup)

// `test.each` spreads the outer array of a case into arguments, so the list of steps needs a
// second pair of brackets to arrive as one argument.
test.each([[['Paymentpage']], [['Paymentpage', 'OrderSummaryPage']]] as const)(
  'the steps %s close and the cart opens if the service no longer has the cart',
  async steps => {
    const checkout = openPages(await createCheckoutWithPayment(drill), ...steps)
    render(<PageStack />)
    await vi.waitFor(() => expect(document.querySelector(`[data-page=${steps.at(-1)}] main`)).toBeTruthy())
    sandbox.answer(`checkoutId=${checkout.checkoutId}`, 404, { message: 'Carrinho não encontrado' })
    // The call may be rejected because of the 404. The test is about the resulting page, so it
    // ignores that.
    await act(() => loadScreen(checkout, 'resumeOrder').catch(() => undefined))
    await vi.waitFor(() => expect(stack.top?.name).toBe('CartPage'))
  },
)
