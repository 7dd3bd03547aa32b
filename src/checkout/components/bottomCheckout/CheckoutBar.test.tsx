import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { BottomOrderSummary } from '#/checkout/components/orderSummary/BottomOrderSummary'
import { BottomPayment } from '#/checkout/components/payment/BottomPayment'
import { BottomSelectInstallment } from '#/checkout/components/payment/BottomSelectInstallment'
import { CardPaymentPix } from '#/checkout/components/payment/CardPaymentPix'
import { ana, createCardOfAna, createCheckoutWithDelivery, loadScreen } from '#/checkout/controllers/fixtures'
import { setCoupon } from '#/checkout/controllers/operations/discounts'
import { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { findPlan, withPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { parseMoney } from '#/core/utils/money'
import { replaceAll } from '#/routes/stack'

const wrench = 16600 // its two longest plans bear interest
const hammer = 21668 // R$ 23,90, or R$ 25,90 in instalments

beforeEach(() => {
  localStorage.clear()
  void replaceAll('Paymentpage')
})
afterEach(cleanup)

/** Picked up in a store: no freight. */
async function open(product: number, voucher?: string) {
  const checkout = await createCheckoutWithDelivery(product)
  scope.checkoutController = checkout
  checkout.establishmentPickup = checkout.pickupEstablishments[0]!
  await loadScreen(checkout, 'opcoes-pagamento', { establishmentId: checkout.establishmentPickup.id, isPickup: true })
  if (!voucher) return checkout
  await setCoupon(checkout, voucher)
  checkout.isVoucher = true
  return checkout
}

/** The amounts of the open bar, by what they are called. */
function lines(): Record<string, number> {
  fireEvent.click(screen.getByRole('button', { name: 'Ver detalhes' }))
  const labels = [...document.querySelectorAll('div > span:first-child:not(:last-child)')]
  const amounts = Object.fromEntries(labels.map(label => [label.textContent!.trim(), amountIn(label.nextElementSibling!)]))
  cleanup()
  const { Total: total = 0, ...parts } = amounts
  expect(Object.values(parts).reduce((sum, part) => sum + part, 0)).toBeCloseTo(total)
  return amounts
}

/** Nothing where a word stands. */
function amountIn({ textContent }: Element) {
  const [, sign, amount = ''] = /^(- )?R\$(.*)/.exec(textContent!) ?? []
  return parseMoney(amount) * (sign ? -1 : 1)
}

const pay = () => <BottomPayment controller={new OrderPaymentController()} user={ana} />
const review = () => <BottomOrderSummary onOrder={() => undefined} />

test('the lines add up to the total: with interest', async () => {
  const checkout = await open(wrench)
  render(pay())
  expect(lines()).not.toHaveProperty('Juros')
  const plan = findPlan(12)!
  render(<BottomSelectInstallment plan={plan} onContinue={() => undefined} />)
  const { Juros: interest } = lines()
  expect(interest).toBeCloseTo(plan.valorTotal - checkout.totalValueDeadline)

  await setPaymentAndOpenReview('C', [withPlan(createCardOfAna(), plan)])
  render(review())
  expect(lines()).toMatchObject({ Total: plan.valorTotal, Juros: interest })
})

test.each([
  ['everything', 'VALETUDO', 0, /à vista/],
  ['the price in cash, not the one in instalments', 'VALE25', 0.9, /Pague com cartão os R\$ 0,90/],
])(
  'the lines add up to the total: with a voucher that covers %s, where no PIX can be paid',
  async (_, voucher, total, reason) => {
    await open(hammer, voucher)
    render(pay())
    expect(lines().Total).toBe(total)
    render(<CardPaymentPix controller={new OrderPaymentController()} />)
    expect(screen.queryByRole('button')).toBeNull()
    screen.getByText(reason)
  },
)
