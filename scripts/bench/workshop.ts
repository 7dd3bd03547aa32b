/*
 * Fills the sandbox's own data directly, because adding so many messages and products by taps
 * would take too long. It first measures the way from the account to the messages, then buys one
 * product in a new tab, enlarges that cart and measures each step up to the review. Both tabs
 * belong to one phone, so the sign-in lasts for the purchase.
 */
import { products } from '../../sandbox/catalogue'
import { findCart, putLine } from '../../sandbox/checkout/carts'
import { findCustomer } from '../../sandbox/client/customers'
import { createNotification } from '../../sandbox/client/people'
import { signInAndOpenAccount } from './purchase'
import { type Measurement, measureTap, waitForPreloading } from './tools'

const lineCount = 150
const messageCount = 300

const message = { title: 'Pedido a caminho', message: 'Oba! O seu pedido 9104220 saiu para entrega.' }

/** Measures the app for a customer with a very long cart and the messages of several years, as a workshop has them. */
export const workshop: Measurement = async open => {
  const elisa = findCustomer(1006)!
  // The current length is also the index of the next message. A repeated run only fills the list
  // up to 300 and doesn't add another 300.
  while (elisa.notifications.length < messageCount)
    elisa.notifications.push(createNotification(elisa, elisa.notifications.length, message))
  const account = await signInAndOpenAccount(open, 'elisa@torvale.sandbox')
  await waitForPreloading(account)
  const timeToMessages = await measureTap(
    account,
    account.getByRole('button', { name: 'Notificações' }),
    '[data-page=NotificationsPage] article',
  )
  await account.close()

  const shop = await open('/produto/1015')
  await shop.getByRole('button', { name: 'Comprar' }).first().tap()
  const toCart = shop.getByRole('button', { name: 'Ir para o carrinho' })
  await toCart.waitFor()
  const { checkoutId } = JSON.parse((await shop.evaluate(() => localStorage.getItem('cart')))!)
  const cart = findCart(checkoutId)!
  // The lines that are already in the cart count towards the 150.
  for (const { code } of products) if (cart.lines.length < lineCount) putLine(cart, code, 1, null, null)

  const times: Record<string, number> = {}
  // Each round taps the button that the previous round found: the first taps `toCart`, the last
  // taps "Boleto". The button named '' is never tapped.
  let button = toCart
  for (const [step, content, next] of [
    ['CartPage', 'article', 'Continuar a compra'],
    ['ExtendedWarrantyPage', 'input', 'Continuar'],
    ['OrderSelectDeliveryPage', 'input[name=delivery]', 'Continuar a compra'],
    ['Paymentpage', 'main button', /^Boleto/],
    ['OrderSummaryPage', 'main section', ''],
  ] as const) {
    await waitForPreloading(shop)
    times[`from a tap to ${step}, with ${lineCount} products`] = await measureTap(shop, button, `[data-page=${step}] ${content}`)
    button = shop.locator(`[data-page=${step}]`).getByRole('button', { name: next })
  }
  return { [`from a tap on "Notificações" to the first of ${messageCount} messages`]: timeToMessages, ...times }
}
