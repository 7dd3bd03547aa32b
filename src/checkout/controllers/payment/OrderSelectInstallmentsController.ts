import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { replace } from '#/routes/stack'
import { findPlan, toCardWithPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

export class OrderSelectInstallmentsController extends ChangeNotifier {
  #installmentCount = 0

  constructor(readonly card: CreditCartModel) {
    super()
  }

  get selectedInstallment() {
    return findPlan(this.#installmentCount)
  }

  selectPlan = (installmentCount: number) => {
    this.#installmentCount = installmentCount
    this.notifyListeners()
  }

  /** Saves the payment and opens the order review. If the security code is missing, only opens the page that asks for it. */
  setPayment = async () => {
    const { card, selectedInstallment: plan } = this
    if (!plan) return
    const cardWithPlan = toCardWithPlan(card, plan)
    // The customer has already typed the security code of a new card. A saved card comes without its code.
    const isCodeMissing = !card.cvvCard
    if (isCodeMissing) void replace('SelectInstallmentsCvvPage', { card: cardWithPlan })
    else await setPaymentAndOpenReview('C', [cardWithPlan]) // 'C' is a payment by card
  }
}
