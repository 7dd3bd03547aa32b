import { buyUpTo, openAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const delivery: Measurement = async open => {
  await (await openAccount(open)).close()
  const [shop, goOn] = await buyUpTo(open, 'CartPage')
  const options = '[data-page=OrderSelectDeliveryPage] input[name=delivery]'
  return { 'tap on "Continuar a compra" to the delivery options': await measureTap(shop, goOn, options) }
}
