import { scope } from '#/appConfig/scope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { showError } from '#/core/OurSnackbar'
import { formatMoney, roundToCents } from '#/core/utils/money'
import { popUntil, push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate as showDialogIfTooLateForExpress } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { type EarlierStep, findStepToRedo, isDeliveryAccepted } from '../operations/deliveryChoice'
import { takeDateChange } from '../operations/deliveryDates'
import { isLoweredByCode } from '../operations/discountState'
import { setPayment } from '../operations/payment'
import { loadTotalsForReview } from '../operations/resume'

/**
 * Saves the payment and opens the order review. Returns true if both worked. If the payment is refused, a notice says why.
 * Each card needs its instalment plan, its total and its security code.
 */
export async function setPaymentAndOpenReview(type: PaymentMethod, cards: CreditCartModel[] = []) {
  const { checkoutController: checkout } = scope
  const page = stack.top?.id
  const outcome = await checkout.runWithFlag('loading', () => setPaymentAndCheckTotals(checkout, type, cards))
  const isPageOnTop = stack.top?.id === page
  // `outcome` is undefined if another change is still being saved, or if a voucher leaves nothing to pay.
  if (!outcome || !isPageOnTop) return false
  const { refusal, step } = outcome
  if (step) {
    void goBackToStep(step)
    return false
  }
  // For a card, don't check yet whether it is too late for the express delivery. The order review does that before it orders.
  const isTooLateForExpress = type !== 'C' && showDialogIfTooLateForExpress()
  if (isTooLateForExpress) return false // the dialog leads back to the delivery step
  if (refusal) {
    showRefusalAndGoBackIfCovered(checkout, refusal)
    return false
  }
  // A billet delays the delivery, and the payment step has already said so. With another payment, the customer must be told.
  const haveDatesChanged = type !== 'B' && takeDateChange()
  if (haveDatesChanged) {
    void goBackToStep('delivery')
    return false
  }
  popUntil('Paymentpage')
  openReviewOrInvoiceForm()
  return true
}

function showRefusalAndGoBackIfCovered(checkout: CheckoutController, refusal: string) {
  // If a voucher now covers the whole order, the customer can continue only from the payment step.
  if (isCoveredByVoucher(checkout)) popUntil('Paymentpage')
  showError(toCustomerMessage(refusal))
}

/** Opens the order review. A person without a CPF (tax number) first has to enter the data for their invoice. */
export function openReviewOrInvoiceForm() {
  const { user } = scope.userController
  const needsInvoiceData = user?.isPerson && !user.document
  if (needsInvoiceData) void push('NFPage', { fromSummary: false })
  else void push('OrderSummaryPage')
}

interface PaymentFailure {
  refusal?: string
  step?: EarlierStep
}

/**
 * Returns:
 * - `{}` if the payment is saved and the order still costs what the customer has seen;
 * - `{ refusal }` with the text to show, or `{ step }` with the step to do again, if the customer can't continue;
 * - undefined if a voucher leaves nothing to pay.
 */
async function setPaymentAndCheckTotals(
  checkout: CheckoutController,
  type: PaymentMethod,
  cards: CreditCartModel[],
): Promise<PaymentFailure | undefined> {
  if (isCoveredByVoucher(checkout)) return
  const { deliveryChoice, totalsForDelivery: shownOrder } = checkout
  const { response: isSaved, message, step } = await setPayment(checkout, type, cards)
  if (step) return { step }
  const refusal = (!isSaved && message) || 'Falha ao gravar pagamento, tente novamente'
  const order = await loadTotalsForReview(checkout).catch(() => undefined)
  if (!order) return { refusal }

  // The cart may have been changed on the store's site. Only the totals that have just been loaded show that.
  const changedStep = findStepToRedo(checkout, deliveryChoice)
  if (changedStep) return { step: changedStep }
  // With a billet (payment slip), the express delivery becomes an ordinary one. The customer has agreed to that in a dialog, so
  // accept the new delivery and total. But if a voucher covers the new total, the customer has to choose again.
  const isChangeAgreed = deliveryChoice?.method === 'express' && type === 'B' && roundToCents(order.totalValue) > 0
  if (!isChangeAgreed) {
    const isDeliveryLost = deliveryChoice && !isDeliveryAccepted(deliveryChoice, order)
    if (isDeliveryLost) return { step: 'delivery' }
    const priceChange = getPriceChangeMessage(shownOrder, order)
    if (priceChange) return { refusal: priceChange }
  }
  return isSaved ? {} : { refusal }
}

/** Returns undefined if the order costs what the customer has seen. */
function getPriceChangeMessage(shownOrder: ResumeOrderModel | undefined, currentOrder: ResumeOrderModel) {
  // If no price was shown before, treat the price as changed, so that the customer checks the current one.
  const isSameCashPrice = isSamePrice(currentOrder.totalValue, shownOrder?.totalValue)
  const isSamePriceInInstalments = isSamePrice(currentOrder.totalValueDeadline, shownOrder?.totalValueDeadline)
  if (isSameCashPrice && isSamePriceInInstalments) return
  return `O valor da compra mudou: agora é ${describePrices(currentOrder)}. Confira antes de continuar.`
}

/** Returns true if the customer sees the same price: the service may send fractions of a cent. */
const isSamePrice = (price: number, otherPrice: number | undefined) =>
  otherPrice !== undefined && roundToCents(price) === roundToCents(otherPrice)

function describePrices({ totalValue: cashPrice, totalValueDeadline: priceInInstalments }: ResumeOrderModel) {
  if (isSamePrice(cashPrice, priceInInstalments)) return formatMoney(cashPrice)
  return `${formatMoney(cashPrice)} à vista ou ${formatMoney(priceInInstalments)} a prazo`
}

export const isCoveredByVoucher = ({ totalsForDelivery: totals }: CheckoutController) =>
  !!totals && isLoweredByCode(totals) && roundToCents(totals.totalValueDeadline) <= 0

const freightErrorText = 'Inconsistência no valor do frete'

function toCustomerMessage(refusal: string) {
  if (refusal.includes(freightErrorText)) return `${freightErrorText}, por favor escolha outra forma de entrega`
  if (refusal === 'O pagamento com dois cartões não pode usar o mesmo cartão!')
    return 'Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'
  return refusal
}
