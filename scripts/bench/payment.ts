/*
 * Measures the step from the delivery options to the ways to pay.
 */
import { buyAndPassSteps, signInAndOpenAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const payment: Measurement = async open => {
  // The sign-in comes first, because `buyAndPassSteps` doesn't sign in itself.
  await (await signInAndOpenAccount(open)).close()
  const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage', 'OrderSelectDeliveryPage')
  const paymentMethods = '[data-page=Paymentpage] main button'
  return { 'from a tap on "Continuar a compra" to the ways to pay': await measureTap(shop, continueButton, paymentMethods) }
}
