import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { replace } from '#/routes/stack'
import { findPlan, withPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** The page where the customer chooses the number of instalments for a card. */
export class OrderSelectInstallmentsController extends ChangeNotifier {
  #installmentCount = 0

  constructor(readonly card: CreditCartModel) {
    super()
  }

  get selectedInstallment() {
    return findPlan(this.#installmentCount)
  }

  selectPlan = (count: number) => {
    this.#installmentCount = count
    this.notifyListeners()
  }

  /** Saves the payment and opens the review. A saved card first needs its security code, so another page asks for that. */
  setPayment = async () => {
    const { card, selectedInstallment: plan } = this
    if (!plan) return
    const cardWithPlan = withPlan(card, plan)
    if (card.cvvCard) return setPaymentAndOpenReview('C', [{ ...cardWithPlan, encryptOnPayment: false }])
    void replace('SelectInstallmentsCvvPage', { card: cardWithPlan })
  }
}
