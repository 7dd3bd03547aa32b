import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { replace } from '#/routes/stack'
import { findPlan, withPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** In how many instalments the chosen card pays. */
export class OrderSelectInstallmentsController extends ChangeNotifier {
  #count = 0

  constructor(readonly card: CreditCartModel) {
    super()
  }

  get selectedInstallment() {
    return findPlan(this.#count)
  }

  select = (count: number) => {
    this.#count = count
    this.notifyListeners()
  }

  /** A saved card is asked for its security code first. */
  setPayment = async () => {
    const { card, selectedInstallment: plan } = this
    if (!plan) return
    const planned = withPlan(card, plan)
    if (card.cvvCard) return setPaymentAndOpenReview('C', [{ ...planned, encryptOnPayment: false }])
    void replace('SelectInstallmentsCvvPage', { card: planned })
  }
}
