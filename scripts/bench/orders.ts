/*
 * Measures how fast the orders open and how smoothly 200 of them scroll, for a customer whose
 * orders are first filled up in the sandbox's own data.
 */
import { addOrder, orders as allOrders } from '../../sandbox/checkout/orders'
import { signInAndOpenAccount } from './purchase'
import { type Measurement, measureScrolling, measureTap, waitForPreloading } from './tools'

const elisa = 1006

export const orders: Measurement = async open => {
  // Elisa gets 200 orders, as many as a workshop places in a year
  const [example] = allOrders
  // Only the missing orders are added, so later runs in the same process find 200 and add none.
  while (allOrders.filter(({ customer }) => customer === elisa).length < 200) addOrder({ ...example!, customer: elisa })

  const page = await signInAndOpenAccount(open, 'elisa@torvale.sandbox')
  await waitForPreloading(page)
  const timeToOrders = await measureTap(page, page.getByRole('button', { name: 'Meus Pedidos' }), '[data-page=OrdersPage] li')

  const showMore = page.locator('button[aria-busy=false]', { hasText: 'VER MAIS' })
  const tiles = page.locator('[data-page=OrdersPage] main > ul > li')
  // Each tap adds 10 orders: 19 taps lead from 10 to 200.
  for (let count = 10; count < 200; count += 10) {
    await showMore.tap()
    // `nth` counts from zero, so `nth(10)` is the eleventh order, the first of the new ones. It
    // may be outside the screen, so being attached is enough.
    await tiles.nth(count).waitFor({ state: 'attached' })
  }
  await page.locator('[data-page=OrdersPage]').evaluate(element => element.scrollTo(0, 0))
  const { longestFrame, layoutShift } = await measureScrolling(page, 20)
  return {
    'from a tap on "Meus Pedidos" to the first orders': timeToOrders,
    'longest frame while scrolling 200 orders': longestFrame,
    'layout shift of the orders': layoutShift,
  }
}
