/*
 * Measures two things in separate tabs: how fast the customer's lists open from the home page, and
 * how smoothly a long public list scrolls.
 */
import { signInAndOpenAccount } from './purchase'
import { type Measurement, measureScrolling, measureTap, waitForPreloading } from './tools'

export const favorites: Measurement = async open => {
  await (await signInAndOpenAccount(open, 'elisa@torvale.sandbox')).close()

  const home = await open('/', '[data-page=HomePage] main h3 button')
  await waitForPreloading(home, 5000)
  const tab = home.getByRole('button', { name: 'Favoritos', exact: true })
  const timeToLists = await measureTap(home, tab, '[data-page=FavoritesPage] article')
  await home.close()

  // this public list has 300 products, which load while the page is scrolled
  const list = await open('/lista/92')
  const products = list.locator('article')
  await products.first().waitFor()
  // Scrolling to the last product makes the list load more, so this repeats until 300 are there.
  while ((await products.count()) < 300) {
    await products.last().scrollIntoViewIfNeeded()
    await list.waitForTimeout(200)
  }
  // Loading left the list at its end. The measured scrolling has to begin at the top, on the page
  // that isn't inert.
  await list.evaluate(() => document.querySelector('[data-page]:not([inert])')!.scrollTo(0, 0))
  await list.waitForTimeout(2000)
  const { longestFrame } = await measureScrolling(list, 20)
  return { 'from a tap on "Favoritos" to the lists': timeToLists, 'longest frame in a list of 300 products': longestFrame }
}
