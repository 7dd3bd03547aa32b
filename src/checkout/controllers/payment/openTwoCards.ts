/*
 * Tells whether two cards may share a payment, and opens the page for that with a saved first
 * card.
 */
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { push } from '#/routes/stack'

/**
 * Both the app's setting and the loaded totals must allow it, so the answer is falsy before the
 * totals are there.
 */
export const canPayWithTwoCards = () =>
  Data.genericConfig.habilitarPagamentoDoisCartoesAPP && !!scope.checkoutController.resumeOrderModel?.paymentOfTwoCards

export const openTwoCards = (card: CreditCartModel) => void push('NewTwoCardPage', { card, firstCardIsSaved: true })
