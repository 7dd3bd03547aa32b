import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { push } from '#/routes/stack'

export const canPayWithTwoCards = () =>
  Data.genericConfig.habilitarPagamentoDoisCartoesAPP && !!scope.checkoutController.resumeOrderModel?.paymentOfTwoCards

/** Opens the page where the customer pays with this saved card and a second one. */
export const openTwoCards = (card: CreditCartModel) => void push('NewTwoCardPage', { card, firstCardIsSaved: true })
