import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { push } from '#/routes/stack'
import type { CreditCartModel } from '#/user/models/CreditCartModel'

/** Whether the shop takes two cards for this order. */
export const takesTwoCards = () =>
  Data.genericConfig.habilitarPagamentoDoisCartoesAPP && !!scope.checkoutController.resumeOrderModel?.paymentOfTwoCards

/** To the page where a second card joins this one. */
export function openTwoCards(card: CreditCartModel) {
  scope.checkoutController.paymentCards = [card]
  void push('NewTwoCardPage', { firstCardIsSaved: true })
}
