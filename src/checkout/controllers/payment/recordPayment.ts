import { scope } from '#/appConfig/scope'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { popUntil, push, stack } from '#/routes/stack'
import type { CheckoutController } from '../CheckoutController'
import { checkCurrentDate } from '../expressHour'
import { setPayment } from '../operations/payment'
import { priceChange } from '../operations/priceChange'
import { backToDelivery, goBackTo } from '../waysBack'
import { loadTotals } from './loadTotals'

/**
 * Puts the payment on the server's cart and goes on to the review, or to the invoice data of a person without CPF; then
 * it gives true. A refusal is told and leaves the customer where they are. Cards come with their plan, total and security
 * code.
 */
export async function recordPayment(type: 'PX' | 'B' | 'C', cards: CreditCartModel[] = []) {
  const { checkoutController: checkout } = scope
  const page = stack.top?.id
  const outcome = await checkout.during('loading', () => record(checkout, type, cards))
  // busy with another one, or the customer has left
  if (!outcome || stack.top?.id !== page) return
  const { refusal, step } = outcome
  if (step) return goBackTo(step)

  if (type !== 'C' && checkCurrentDate()) return
  if (checkout.pickupUnavailable) {
    if (await open('WithdrawalModal', { quantity: checkout.cartProducts.length })) backToDelivery()
    return
  }
  if (refusal) return OurSnackbar.snackBarOf(true, wordsOf(refusal))

  popUntil('Paymentpage')
  const { user } = scope.userController
  void (user?.isPerson && !user.document ? push('NFPage', { fromSummary: false }) : push('OrderSummaryPage'))
  return true
}

/**
 * Gives the reason of a refusal, or the step that has to be done again; neither when the payment stands and its total is
 * the one that was shown.
 */
async function record(checkout: CheckoutController, type: 'PX' | 'B' | 'C', cards: CreditCartModel[]) {
  // a discount pays for everything already
  if (checkout.paymentType === 'CP' && checkout.totalValueDeadline <= 0) return
  const { paymentCards: cardsBefore, chosenOrder: shown } = checkout
  checkout.paymentType = type
  checkout.paymentCards = cards.map(card => CreditCartModel.of({ ...card }))

  const { response, message, step } = await setPayment(checkout)
  const order = step ? undefined : await loadTotals(checkout, 'REV').catch(() => undefined)
  // that a billet makes the express delivery an ordinary one has been agreed to
  const change = order && !(shown?.isZunoDelivery && type === 'B') && priceChange(shown, order)
  if (!response || !order || change) {
    // the page goes on with the card that it shows
    checkout.paymentCards = type === 'C' ? cardsBefore : []
    return { step, refusal: (!response && message) || change || 'Falha ao gravar pagamento, tente novamente' }
  }

  const { paymentCards } = checkout
  for (const card of paymentCards) card.cvvCard = ''
  checkout.paymentTotalValue = paymentCards.length ? paymentCards.reduce((sum, card) => sum + card.total, 0) : checkout.totalValue
  checkout.paymentInstallmentValue = paymentCards.at(-1)?.discountParc ?? checkout.resumeOrderModel?.discountValue ?? 0
  return {}
}

const changedFreight = 'Inconsistência no valor do frete'

function wordsOf(refusal: string) {
  if (refusal.includes(changedFreight)) return `${changedFreight}, por favor escolha outra forma de entrega`
  if (refusal === 'O pagamento com dois cartões não pode usar o mesmo cartão!')
    return 'Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'
  return refusal
}
