/*
 * Signs in and closes that tab, then buys a product in a second tab of the same phone, so that no
 * login interrupts the steps before the tap on "Pix" is measured.
 */
import { buyAndPassSteps, signInAndOpenAccount } from './purchase'
import { type Measurement, measureTap, waitForPreloading } from './tools'

export const review: Measurement = async open => {
  await (await signInAndOpenAccount(open)).close()
  const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage', 'OrderSelectDeliveryPage')
  await continueButton.tap()
  const pix = shop.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  await waitForPreloading(shop)
  return { 'from a tap on "Pix" to the review': await measureTap(shop, pix, '[data-page=OrderSummaryPage] main section') }
}
