import { addOrder, orders as placed } from '../../sandbox/checkout/orders'
import { openAccount } from './purchase'
import { type Measurement, measureScrolling, measureTap } from './tools'

const elisa = 1006

export const orders: Measurement = async open => {
  // as many as a workshop places in a year
  const [like] = placed
  while (placed.filter(({ customer }) => customer === elisa).length < 200) addOrder({ ...like!, customer: elisa })

  const hub = await openAccount(open, 'elisa@torvale.sandbox')
  // what is likely to be opened next comes while nothing else is to be done
  await hub.waitForTimeout(2000)
  const firstOrders = await measureTap(hub, hub.getByRole('button', { name: 'Meus Pedidos' }), '[data-page=OrdersPage] li')

  const more = hub.locator('button[aria-busy=false]', { hasText: 'VER MAIS' })
  const tiles = hub.locator('[data-page=OrdersPage] main > ul > li')
  for (let count = 10; count < 200; count += 10) {
    await more.tap()
    await tiles.nth(count).waitFor({ state: 'attached' })
  }
  await hub.locator('[data-page=OrdersPage]').evaluate(page => page.scrollTo(0, 0))
  const { longestFrame, layoutShift } = await measureScrolling(hub, 20)
  return { 'tap on "Meus Pedidos" to the first orders': firstOrders, 'longest frame over 200 orders': longestFrame, layoutShift }
}
