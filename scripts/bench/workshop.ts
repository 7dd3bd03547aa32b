import { products } from '../../sandbox/catalogue'
import { findCart, putLine } from '../../sandbox/checkout/carts'
import { findCustomer } from '../../sandbox/client/customers'
import { createNotification } from '../../sandbox/client/people'
import { openAccount } from './purchase'
import { type Measurement, measureTap } from './tools'

const lines = 150
const messages = 300

const order = { title: 'Pedido a caminho', message: 'Oba! O seu pedido 9104220 saiu para entrega.' }

/** Those who buy most: a cart as long as a workshop's, and the messages of years. */
export const workshop: Measurement = async open => {
  const elisa = findCustomer(1006)!
  while (elisa.notifications.length < messages)
    elisa.notifications.push(createNotification(elisa, elisa.notifications.length, order))
  const hub = await openAccount(open, 'elisa@torvale.sandbox')
  await hub.waitForTimeout(2000)
  const inbox = await measureTap(hub, hub.getByRole('button', { name: 'Notificações' }), '[data-page=NotificationsPage] article')
  await hub.close()

  const shop = await open('/produto/1015')
  await shop.getByRole('button', { name: 'Comprar' }).first().tap()
  const toCart = shop.getByRole('button', { name: 'Ir para o carrinho' })
  await toCart.waitFor()
  const { checkoutId } = JSON.parse((await shop.evaluate(() => localStorage.getItem('cart')))!)
  const cart = findCart(checkoutId)!
  for (const { code } of products) if (cart.lines.length < lines) putLine(cart, code, 1, null, null)

  const times: Record<string, number> = {}
  let button = toCart
  for (const [step, content, next] of [
    ['CartPage', 'article', 'Continuar a compra'],
    ['ExtendedWarrantyPage', 'input', 'Continuar'],
    ['OrderSelectDeliveryPage', 'input[name=delivery]', 'Continuar a compra'],
    ['Paymentpage', 'main button', /^Boleto/],
    ['OrderSummaryPage', 'main section', ''],
  ] as const) {
    // the next step's code comes while nothing else is to be done
    await shop.waitForTimeout(2000)
    times[`${lines} lines: tap to ${step}`] = await measureTap(shop, button, `[data-page=${step}] ${content}`)
    button = shop.locator(`[data-page=${step}]`).getByRole('button', { name: next })
  }
  return { [`tap on "Notificações" to the first of ${messages}`]: inbox, ...times }
}
