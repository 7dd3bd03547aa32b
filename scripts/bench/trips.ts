import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { buyUpTo, openAccount } from './purchase'
import { getPaintTime, measureTap, type OpenShop, onFreshPhone } from './tools'

/** What comes before `begin` is answered at once; it ends once the customer sees what they wait for. */
type Walk = (open: OpenShop, begin: () => void) => Promise<unknown>

const login = 'ana@torvale.sandbox'
const products = '[data-page=HomePage] main h3 button'
const buyButton = '[data-page=ProductDetailPage] main button[aria-busy]'

/** What comes while nothing else is to be done, and what the phone has to keep. */
const waitUntilIdle = (page: Page) => page.waitForTimeout(3500)

async function toOpen(open: OpenShop, begin: () => void, path: string, landmark: string) {
  begin()
  return getPaintTime(await open(path, landmark), landmark)
}

async function firstStart(open: OpenShop) {
  const home = await open('/', products)
  await waitUntilIdle(home)
  await home.close()
}

async function signedIn(open: OpenShop) {
  const account = await openAccount(open, login)
  await waitUntilIdle(account)
  await account.close()
}

/** Buys up to the ways to pay; the code of the review is there. */
async function waysToPay(open: OpenShop) {
  const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
  await goOn.tap()
  const pix = shop.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  await waitUntilIdle(shop)
  return { shop, pix, order: shop.getByRole('button', { name: 'Finalizar Compra' }) }
}

const walks: Record<string, Walk> = {
  'a signed-in customer’s start to the first products': async (open, begin) => {
    await signedIn(open)
    return toOpen(open, begin, '/', products)
  },

  'the first start of all to the first products': (open, begin) => toOpen(open, begin, '/', products),

  'a second start as a guest to the first products': async (open, begin) => {
    await firstStart(open)
    return toOpen(open, begin, '/', products)
  },

  '"Meus Pedidos" opened anew to the orders': async (open, begin) => {
    await signedIn(open)
    return toOpen(open, begin, '/pedidos', '[data-page=OrdersPage] main li')
  },

  'a product by link, on the first start of all': (open, begin) => toOpen(open, begin, '/produto/1015', buyButton),

  'a product by link': async (open, begin) => {
    await firstStart(open)
    return toOpen(open, begin, '/produto/1015', buyButton)
  },

  '"Comprar" in a new cart to "Adicionado ao carrinho"': async (open, begin) => {
    const product = await open('/produto/1015')
    const buy = product.getByRole('button', { name: 'Comprar' }).first()
    await buy.scrollIntoViewIfNeeded()
    await waitUntilIdle(product)
    begin()
    return measureTap(product, buy, 'dialog[open] h2')
  },

  'the cart to its products': async (open, begin) => {
    const [product, toCart] = await buyUpTo(open)
    await toCart.waitFor()
    await waitUntilIdle(product)
    begin()
    return measureTap(product, toCart, '[data-page=CartPage] article')
  },

  'the password to the ways of delivery': async (open, begin) => {
    const [shop, goOn] = await buyUpTo(open, 'CartPage')
    await goOn.tap()
    await shop.getByLabel('E-mail, CPF ou CNPJ').fill(login)
    await shop.keyboard.press('Enter')
    await shop.getByLabel('Senha', { exact: true }).fill('Oficina#2026')
    const send = shop.locator('[data-page=LoginPage] button[type=submit]')
    await waitUntilIdle(shop)
    begin()
    return measureTap(shop, send, '[data-page=OrderSelectDeliveryPage] input[name=delivery]')
  },

  'the delivery to the ways to pay': async (open, begin) => {
    await signedIn(open)
    const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
    begin()
    return measureTap(shop, goOn, '[data-page=Paymentpage] main button')
  },

  '"Pix" to the review': async (open, begin) => {
    await signedIn(open)
    const { shop, pix } = await waysToPay(open)
    begin()
    return measureTap(shop, pix, '[data-page=OrderSummaryPage] main section')
  },

  '"Finalizar Compra" to the PIX code': async (open, begin) => {
    await signedIn(open)
    const { shop, pix, order } = await waysToPay(open)
    await pix.tap()
    await order.waitFor()
    await waitUntilIdle(shop)
    begin()
    return measureTap(shop, order, '[data-page=FinishOrderPage] [data-copied] p')
  },
}

/** Milliseconds without a request after which a page waits for answers, and for nothing else. */
const quietTime = 400
/** How many requests a browser sends at a time. */
const maxParallelRequests = 6

/**
 * How many answers stand one after another before the customer sees what they wait for: every request is held until the
 * page is quiet, then those that a browser would have sent are answered at once. That is one trip, however fast the machine is.
 */
export async function countTrips(browser: Browser, address: string) {
  console.log('\ntrips')
  for (const [name, walk] of Object.entries(walks)) {
    // a phone has the code in its own storage
    const [inBrowser, onPhone] = [await countTripsOfWalk(walk, true), await countTripsOfWalk(walk, false)]
    console.log(`${inBrowser} in a browser, ${onPhone} on a phone: ${name}`)
  }

  function countTripsOfWalk(walk: Walk, isCodeHeld: boolean) {
    return onFreshPhone(
      browser,
      address,
      async (open, context) => {
        const line = await holdLine(context, isCodeHeld)
        await walk(open, line.begin)
        return line.end()
      },
      1,
    )
  }
}

async function holdLine(context: BrowserContext, isCodeHeld: boolean) {
  const kept = new Set<string>()
  const held: Route[] = []
  let isHolding = false
  let trips = 0
  let timer: NodeJS.Timeout | undefined

  function release() {
    if (held.length) trips++
    for (const route of held.splice(0, maxParallelRequests)) void route.continue().catch(() => undefined)
    if (held.length) timer = setTimeout(releaseWhenIdle, quietTime)
  }

  async function releaseWhenIdle() {
    const before = held.length
    // a busy page has not asked for all yet
    const areIdle = context.pages().map(page => page.evaluate(() => new Promise(resolve => requestIdleCallback(resolve))))
    await Promise.allSettled(areIdle)
    if (held.length === before) release()
  }

  await context.route('**', route => {
    const { pathname } = new URL(route.request().url())
    const isCode = pathname.startsWith('/assets/')
    const isWaitedFor = isCode ? isCodeHeld && !kept.has(pathname) : pathname.startsWith('/services/')
    if (isCode) kept.add(pathname)
    if (!isHolding || !isWaitedFor) return route.continue()
    held.push(route)
    clearTimeout(timer)
    timer = setTimeout(releaseWhenIdle, quietTime)
  })

  return {
    begin() {
      isHolding = true
    },
    end() {
      isHolding = false
      clearTimeout(timer)
      for (const route of held.splice(0)) void route.continue().catch(() => undefined)
      return trips
    },
  }
}
