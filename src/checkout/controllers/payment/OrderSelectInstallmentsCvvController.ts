import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { loadCardBrand } from '../operations/payment'
import { findPlan, withPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** The security code of a saved card: it lies in this field and travels with the payment, nowhere else. */
export class OrderSelectInstallmentsCvvController extends ChangeNotifier {
  cvv = ''

  constructor(readonly card: CreditCartModel) {
    super()
    void loadCardBrand(card).catch(() => undefined)
  }

  type = (cvv: string) => {
    this.cvv = cvv
    this.notifyListeners()
  }

  setPayment = async () => {
    const { card, cvv } = this
    const plan = findPlan(card.installmentQuantity)
    const planned = plan ? withPlan(card, plan) : card
    await setPaymentAndOpenReview('C', [CreditCartModel.of({ ...planned, cvvCard: cvv.trim(), encryptOnPayment: true })])
  }
}
