import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { learnBrand } from '../operations/payment'
import { planOf, withPlan } from './plans'
import { recordPayment } from './recordPayment'

/** The security code of a saved card: it lies in this field and travels with the payment, nowhere else. */
export class OrderSelectInstallmentsCvvController extends ChangeNotifier {
  cvv = ''

  constructor(readonly card: CreditCartModel) {
    super()
    void learnBrand(card).catch(() => undefined)
  }

  type = (cvv: string) => {
    this.cvv = cvv
    this.notifyListeners()
  }

  setPayment = async () => {
    const { card, cvv } = this
    const plan = planOf(card.installmentQuantity)
    const planned = plan ? withPlan(card, plan) : card
    await recordPayment('C', [CreditCartModel.of({ ...planned, cvvCard: cvv.trim(), encryptOnPayment: true })])
  }
}
