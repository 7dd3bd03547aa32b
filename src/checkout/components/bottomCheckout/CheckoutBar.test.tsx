/*
 * Checks the bottom bars of several checkout steps by what they show on screen, mainly that the
 * listed amounts add up to the total. Most tests call startOrder first, which puts a checkout into
 * the shared scope, and then render a bar. readAmounts expands that bar, checks the sum and
 * unmounts it, so the next render in the same test starts on an empty screen.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { BottomSelectdelivery } from '#/checkout/components/delivery/BottomSelectdelivery'
import { BottomOrderSummary } from '#/checkout/components/orderSummary/BottomOrderSummary'
import { BottomPayment } from '#/checkout/components/payment/BottomPayment'
import { BottomSelectInstallment } from '#/checkout/components/payment/BottomSelectInstallment'
import { CardPaymentPix } from '#/checkout/components/payment/CardPaymentPix'
import { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { ana, createCardOfAna, createCheckoutWithDelivery, loadScreen } from '#/checkout/controllers/fixtures'
import { setCoupon, setPointsPayment } from '#/checkout/controllers/operations/discounts'
import { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { findPlan, toCardWithPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { formatMoney, parseMoney } from '#/core/utils/money'
import { replaceAll, stack } from '#/routes/stack'

const wrench = 16600 // its two longest instalment plans bear interest
const cashOnCard = 1026 // costs the cash price, also for one payment by card
const withExpress = 1015
const hammer = 21668 // costs R$ 23,90 in cash and R$ 25,90 in instalments

beforeEach(() => {
  localStorage.clear()
  // Gives the stack a page, whose id the test of the express delivery needs for its controller.
  void replaceAll('Paymentpage')
})
afterEach(cleanup)

/** Starts an order that is picked up in a store, so that there is no freight. */
async function startOrder(product: number, voucher?: string) {
  // The checkout must be in the scope and have its store before loadScreen asks for the payment
  // options with the id of that store.
  const checkout = await createCheckoutWithDelivery(product)
  scope.checkoutController = checkout
  checkout.establishmentPickup = checkout.pickupEstablishments[0]!
  await loadScreen(checkout, 'opcoes-pagamento', { establishmentId: checkout.establishmentPickup.id, isPickup: true })
  if (!voucher) return checkout
  await setCoupon(checkout, voucher)
  // This flag makes the bar name the discount "Vale compra" rather than "Cupom de Desconto".
  checkout.isVoucher = true
  return checkout
}

/** Expands the bar and returns its amounts by their labels. Fails if they don't add up to the total. */
function readAmounts(): Record<string, number> {
  // The details exist only while the bar is expanded. The lookup throws if two bars are on screen,
  // so unmount one before rendering another.
  fireEvent.click(screen.getByRole('button', { name: 'Ver detalhes' }))
  // Finds the label of each BottomLine: a span that comes first in its div and has an amount after
  // it. Notes such as "ou R$ 25,90 à prazo" are paragraphs, so they don't count towards the sum.
  const labels = [...document.querySelectorAll('div > span:first-child:not(:last-child)')]
  const amounts = Object.fromEntries(labels.map(label => [label.textContent!.trim(), parseAmount(label.nextElementSibling!)]))
  cleanup()
  // The total is taken out, and the remaining lines must sum to it. Discounts are negative here,
  // and toBeCloseTo tolerates rounding errors of floating-point numbers.
  const { Total: total = 0, ...parts } = amounts
  expect(Object.values(parts).reduce((sum, part) => sum + part, 0)).toBeCloseTo(total)
  return amounts
}

/** Returns 0 if the line shows words instead of an amount. */
function parseAmount({ textContent }: Element) {
  // "- R$ 23,90" gives a sign and so -23.9, while "Frete Grátis" doesn't match and leaves the
  // amount an empty string.
  const [, sign, amount = ''] = /^(- )?R\$(.*)/.exec(textContent!) ?? []
  return parseMoney(amount) * (sign ? -1 : 1)
}

const renderPaymentBar = () => render(<BottomPayment controller={new OrderPaymentController()} user={ana} />)

test('the amounts in the bar add up to the total if the customer pays interest', async () => {
  const checkout = await startOrder(wrench)
  renderPaymentBar()
  expect(readAmounts()).not.toHaveProperty('Juros')
  const plan = findPlan(12)!
  render(<BottomSelectInstallment plan={plan} onContinue={() => undefined} />)
  const { Juros: interest } = readAmounts()
  // The interest is what the plan costs beyond the total in instalments that the checkout already
  // shows.
  expect(interest).toBeCloseTo(plan.valorTotal - checkout.totalValueDeadline)

  // Once the card and its plan are set as the payment, the summary must repeat the same total and
  // interest.
  await setPaymentAndOpenReview('C', [toCardWithPlan(createCardOfAna(), plan)])
  render(<BottomOrderSummary onOrder={() => undefined} />)
  expect(readAmounts()).toMatchObject({ Total: plan.valorTotal, Juros: interest })
})

test('until the customer chooses a plan, the amounts in the bar add up to the price for one payment by card', async () => {
  const checkout = await startOrder(cashOnCard)
  const renderBar = () => render(<BottomSelectInstallment plan={undefined} onContinue={() => undefined} />)
  renderBar()
  const [{ valorTotal, valorDescontoParcela } = {}] = checkout.installments
  // Without a discount above 0, the comparison below would prove nothing about its line.
  expect(valorDescontoParcela).toBeGreaterThan(0)
  expect(readAmounts()).toMatchObject({ Total: valorTotal, Desconto: -valorDescontoParcela! })
})

test('if all plans bear interest, the bar shows the total of the longest one', async () => {
  const checkout = await startOrder(wrench)
  const installments = checkout.installments.filter(plan => plan.valorJurosParcela > 0)
  // Leaves only plans with interest in the loaded order, so the bar can't fall back on an
  // interest-free one.
  Object.assign(checkout.resumeOrderModel!, { installments, interestFreePlan: undefined })
  render(<BottomSelectInstallment plan={undefined} onContinue={() => undefined} />)
  // Compares the text of the whole element, because the amount may be in a nested one. This must
  // come before readAmounts, which unmounts the bar.
  screen.getByText((_, element) => element?.textContent === `ou ${formatMoney(installments.at(-1)!.valorTotal)} à prazo`)
  expect(readAmounts().Juros).toBeGreaterThan(0)
})

test.each([
  ['everything', 'VALETUDO', 0, /à vista/],
  ['only the price in cash', 'VALE25', 0.9, /Pague com cartão os R\$ 0,90/],
])(
  'the amounts in the bar add up to the total if a voucher covers %s, and the customer can’t pay by PIX',
  async (_, voucher, total, reason) => {
    await startOrder(hammer, voucher)
    renderPaymentBar()
    expect(readAmounts().Total).toBe(total)
    render(<CardPaymentPix controller={new OrderPaymentController()} />)
    // The bar and its buttons are already unmounted, so a button found here could only belong to
    // the PIX card.
    expect(screen.queryByRole('button')).toBeNull()
    screen.getByText(reason)
  },
)

test('the amounts in the bar add up to the total if a voucher covers everything, also the express delivery', async () => {
  Data.genericConfig.habilitaEntregaZuno = true
  // Doesn't use startOrder, because an order picked up in a store has no freight to compare.
  const checkout = await createCheckoutWithDelivery(withExpress)
  scope.checkoutController = checkout
  await setCoupon(checkout, 'VALETUDO')
  checkout.isVoucher = true
  const controller = new OrderSelectDeliveryController(stack.top!.id)
  await vi.waitFor(() => expect(controller.canChooseDelivery).toBe(true))
  const { deliveryOptions } = checkout.resumeOrderModel!
  const freights = deliveryOptions.map((_, index) => {
    // Options are selected by a number that starts at 1, hence the index plus 1.
    controller.selectOption(index + 1)
    render(<BottomSelectdelivery controller={controller} />)
    return readAmounts().Frete
  })
  controller.dispose()
  expect(new Set(freights).size).toBe(2) // the express delivery has another price than the ordinary one
})

test('the link that removes points stays as long as they are in use, also for a customer who may use no others', async () => {
  const checkout = await startOrder(wrench)
  const user = { ...ana, bitFraudster: true }
  render(<BottomPayment controller={new OrderPaymentController()} user={user} />)
  // Proves that the link to remove points isn't there before they are set.
  expect(screen.queryByText(/Pontos/)).toBeNull()
  await act(async () => void (await setPointsPayment(checkout, true)))
  screen.getByRole('button', { name: 'Remover Pontos' })
})
