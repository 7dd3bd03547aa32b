import { scope } from '#/appConfig/scope'
import type { PaymentMethod } from '#/checkout/models/Payment'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { formatMoney } from '#/core/utils/money'
import { popUntil, push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { findStepToRedo, isDeliveryAccepted } from '../operations/deliveryChoice'
import { setPayment } from '../operations/payment'
import { loadTotals } from '../operations/resume'

/**
 * Puts the payment on the server's cart and goes on to the review; then it gives true. A refusal is told and leaves the
 * customer where they are. Cards come with their plan, total and security code.
 */
export async function setPaymentAndOpenReview(type: PaymentMethod, cards: CreditCartModel[] = []) {
  const { checkoutController: checkout } = scope
  const page = stack.top?.id
  const outcome = await checkout.runWithFlag('loading', () => setPaymentAndCheckTotals(checkout, type, cards))
  // busy with another one, or the customer has left
  if (!outcome || stack.top?.id !== page) return
  const { refusal, step } = outcome
  if (step) return void goBackToStep(step)

  if (type !== 'C' && checkCurrentDate()) return
  // no card has a plan for nothing: only the payment step leads on
  if (refusal && isCoveredByVoucher(checkout)) popUntil('Paymentpage')
  if (refusal) return OurSnackbar.snackBarOf(true, toRefusalMessage(refusal))

  popUntil('Paymentpage')
  openReview()
  return true
}

/** A person without CPF is asked for their invoice data first. */
export function openReview() {
  const { user } = scope.userController
  void (user?.isPerson && !user.document ? push('NFPage', { fromSummary: false }) : push('OrderSummaryPage'))
}

/**
 * Gives the reason of a refusal, or the step that has to be done again; neither when the payment stands and its total is
 * the one that was shown.
 */
async function setPaymentAndCheckTotals(checkout: CheckoutController, type: PaymentMethod, cards: CreditCartModel[]) {
  if (isCoveredByVoucher(checkout)) return
  const { deliveryChoice, chosenOrder: shown } = checkout
  const { response, message, step: missedStep } = await setPayment(checkout, type, cards)
  const order = missedStep ? undefined : await loadTotals(checkout, 'REV').catch(() => undefined)
  // Who pays by billet has agreed to the ordinary delivery in place of the express one, but not to a billet of R$ 0,00: a voucher
  // may cover the cash price only at the ordinary freight.
  const isAgreed = deliveryChoice?.method === 'express' && type === 'B' && !!order && order.totalValue > 0
  // the store's site may have changed the cart, which only this answer tells
  const changedStep = order && findStepToRedo(checkout, deliveryChoice)
  const lostStep = order && deliveryChoice && !isAgreed && !isDeliveryAccepted(deliveryChoice, order) ? 'delivery' : undefined
  const step = missedStep ?? changedStep ?? lostStep
  const change = order && !isAgreed && getPriceChangeMessage(shown, order)
  if (response && order && !step && !change) return {}
  return { step, refusal: change || (!response && message) || 'Falha ao gravar pagamento, tente novamente' }
}

/** What the customer reads when the order costs something else than they were shown; nothing when it doesn't. */
function getPriceChangeMessage(
  shown: ResumeOrderModel | undefined,
  { totalValue: cash, totalValueDeadline: deadline }: ResumeOrderModel,
) {
  if (cash === shown?.totalValue && deadline === shown.totalValueDeadline) return
  const other = cash === deadline ? '' : ` à vista ou ${formatMoney(deadline)} a prazo`
  return `O valor da compra mudou: agora é ${formatMoney(cash)}${other}. Confira antes de continuar.`
}

/** A voucher pays for all that the customer has chosen. */
export const isCoveredByVoucher = ({ chosenOrder: order }: CheckoutController) =>
  !!order && !order.isUsesPoints && order.valueCouponValueDeadline > 0 && order.totalValueDeadline <= 0

const freightErrorText = 'Inconsistência no valor do frete'

function toRefusalMessage(refusal: string) {
  if (refusal.includes(freightErrorText)) return `${freightErrorText}, por favor escolha outra forma de entrega`
  if (refusal === 'O pagamento com dois cartões não pode usar o mesmo cartão!')
    return 'Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'
  return refusal
}
