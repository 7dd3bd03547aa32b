import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { push } from '#/routes/stack'

/** Whether the shop takes two cards for this order. */
export const canPayWithTwoCards = () =>
  Data.genericConfig.habilitarPagamentoDoisCartoesAPP && !!scope.checkoutController.resumeOrderModel?.paymentOfTwoCards

/** To the page where a second card joins this one. */
export const openTwoCards = (card: CreditCartModel) => void push('NewTwoCardPage', { card, firstCardIsSaved: true })
