import { buyUpTo, openAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

export const payment: Measurement = async open => {
  await (await openAccount(open)).close()
  const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
  const ways = '[data-page=Paymentpage] main button'
  return { 'tap on "Continuar a compra" to the ways of payment': await measureTap(shop, goOn, ways) }
}
