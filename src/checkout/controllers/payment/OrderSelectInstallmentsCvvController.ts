import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { loadCardBrand } from '../operations/payment'
import { findPlan, withPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** The page that asks for the security code of a saved card. Only this field and the payment's request may contain the code. */
export class OrderSelectInstallmentsCvvController extends ChangeNotifier {
  cvv = ''

  constructor(readonly card: CreditCartModel) {
    super()
    void loadCardBrand(card).catch(() => undefined)
  }

  setCvv = (cvv: string) => {
    this.cvv = cvv
    this.notifyListeners()
  }

  setPayment = async () => {
    const { card, cvv } = this
    const plan = findPlan(card.installmentQuantity)
    const cardWithPlan = plan ? withPlan(card, plan) : card
    await setPaymentAndOpenReview('C', [CreditCartModel.create({ ...cardWithPlan, cvvCard: cvv.trim(), encryptOnPayment: true })])
  }
}
