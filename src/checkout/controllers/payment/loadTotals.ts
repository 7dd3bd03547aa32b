import type { Screen } from '#/checkout/repository/resumeService'
import type { CheckoutController } from '../CheckoutController'
import { getChosenOrder, showChosenOrder } from '../operations/resume'

/** The totals as the service has them now. */
export const loadTotals = (checkout: CheckoutController, step?: string) => load(checkout, 'resumeOrder', step)

/** Takes a billet off the cart that has turned the express delivery into the ordinary one: the express one is back. */
export const takeBackBillet = (checkout: CheckoutController) => load(checkout, 'opcoes-pagamento')

async function load(checkout: CheckoutController, screen: Screen, step?: string) {
  const { choice } = checkout
  // the customer has gone
  if (!choice) throw new Error('Nothing is chosen')
  showChosenOrder(checkout)
  return getChosenOrder(checkout, choice, screen, step)
}
