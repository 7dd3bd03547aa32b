import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { preloadCardBrand } from '../operations/payment'
import { findPlan, toCardWithPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** The page that asks for the security code of a saved card. Only `cvv` and the payment's request may contain the code. */
export class OrderSelectInstallmentsCvvController extends ChangeNotifier {
  cvv = ''

  constructor(readonly card: CreditCartModel) {
    super()
    preloadCardBrand(card)
  }

  setCvv = (cvv: string) => {
    this.cvv = cvv
    this.notifyListeners()
  }

  setPayment = async () => {
    const { card, cvv } = this
    // The amounts of the instalment plan may have changed since the customer chose it. If there is no such plan any more, send
    // the old one, and let the service decide.
    const currentPlan = findPlan(card.installmentQuantity)
    const cardWithPlan = currentPlan ? toCardWithPlan(card, currentPlan) : card
    const cardWithCode = CreditCartModel.create({ ...cardWithPlan, cvvCard: cvv.trim(), encryptOnPayment: true })
    await setPaymentAndOpenReview('C', [cardWithCode]) // 'C' is a payment by card
  }
}
