import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { replace } from '#/routes/stack'
import { planOf, withPlan } from './plans'
import { recordPayment } from './recordPayment'

/** In how many instalments the chosen card pays. */
export class OrderSelectInstallmentsController extends ChangeNotifier {
  readonly card = scope.checkoutController.paymentCards[0]
  #count = 0

  get selectedInstallment() {
    return planOf(this.#count)
  }

  select = (count: number) => {
    this.#count = count
    this.notifyListeners()
  }

  /** A saved card is asked for its security code first. */
  setPayment = async () => {
    const { card, selectedInstallment: plan } = this
    if (!card || !plan) return
    const planned = withPlan(card, plan)
    if (card.cvvCard) return recordPayment('C', [{ ...planned, encryptOnPayment: false }])
    scope.checkoutController.paymentCards = [planned]
    void replace('SelectInstallmentsCvvPage')
  }
}
