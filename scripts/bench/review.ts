import { buyUpTo, openAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const review: Measurement = async open => {
  await (await openAccount(open)).close()
  const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
  await goOn.tap()
  const pix = shop.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  // the review's code comes while nothing else is to be done
  await shop.waitForTimeout(2000)
  return { 'tap on "Pix" to the review': await measureTap(shop, pix, '[data-page=OrderSummaryPage] main section') }
}
