import { openAccount } from './purchase'
import { type Measurement, measureScrolling, measureTap } from './tools'

export const favorites: Measurement = async open => {
  await (await openAccount(open, 'elisa@torvale.sandbox')).close()

  const home = await open('/', '[data-page=HomePage] main h3 button')
  // the page's code comes while nothing else is to be done
  await home.waitForTimeout(5000)
  const tab = home.getByRole('button', { name: 'Favoritos', exact: true })
  const lists = await measureTap(home, tab, '[data-page=FavoritesPage] article')
  await home.close()

  const shared = await open('/lista/92')
  const products = shared.locator('article')
  await products.first().waitFor()
  while ((await products.count()) < 300) {
    await products.last().scrollIntoViewIfNeeded()
    await shared.waitForTimeout(200)
  }
  await shared.evaluate(() => document.querySelector('[data-page]:not([inert])')!.scrollTo(0, 0))
  await shared.waitForTimeout(2000)
  const { longestFrame } = await measureScrolling(shared, 20)
  return { 'tap on "Favoritos" to the lists': lists, 'longest frame in a list of 300 products': longestFrame }
}
