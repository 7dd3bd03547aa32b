/*
 * Measures the step from the cart to the delivery options for a customer who is signed in.
 */
import { buyAndPassSteps, signInAndOpenAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const delivery: Measurement = async open => {
  // Only the sign-in is needed from this tab, because the purchase opens its own.
  await (await signInAndOpenAccount(open)).close()
  const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage')
  const options = '[data-page=OrderSelectDeliveryPage] input[name=delivery]'
  return { 'from a tap on "Continuar a compra" to the delivery options': await measureTap(shop, continueButton, options) }
}
