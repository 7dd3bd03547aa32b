import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { buyAndPassSteps, signInAndOpenAccount } from './purchase'
import { getPaintTime, measureTap, type OpenShop, runOnFreshPhone } from './tools'

/**
 * Something that a customer does. Requests before the call of `begin` are answered at once. After it, trips are counted until
 * the customer sees what they wait for, and the promise resolves.
 */
type Scenario = (open: OpenShop, begin: () => void) => Promise<unknown>

const login = 'ana@torvale.sandbox'
const products = '[data-page=HomePage] main h3 button'
const buyButton = '[data-page=ProductDetailPage] main button[aria-busy]'

/** Waits until the page has loaded and saved everything that it prepares for later. */
const waitUntilIdle = (page: Page) => page.waitForTimeout(3500)

/** Counts from the start of the page until the landmark is painted. */
async function openAndCountTrips(open: OpenShop, begin: () => void, path: string, landmark: string) {
  begin()
  return getPaintTime(await open(path, landmark), landmark)
}

async function startOnce(open: OpenShop) {
  const home = await open('/', products)
  await waitUntilIdle(home)
  await home.close()
}

async function signInOnce(open: OpenShop) {
  const account = await signInAndOpenAccount(open, login)
  await waitUntilIdle(account)
  await account.close()
}

/** Buys a product and stops at the ways to pay, after the page has loaded the code of the review. */
async function openPaymentStep(open: OpenShop) {
  const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage', 'OrderSelectDeliveryPage')
  await continueButton.tap()
  const pix = shop.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  await waitUntilIdle(shop)
  return { shop, pix, order: shop.getByRole('button', { name: 'Finalizar Compra' }) }
}

const scenarios: Record<string, Scenario> = {
  'from the start of a signed-in customer to the first products': async (open, begin) => {
    await signInOnce(open)
    return openAndCountTrips(open, begin, '/', products)
  },

  'from the very first start to the first products': (open, begin) => openAndCountTrips(open, begin, '/', products),

  'from the second start of a guest to the first products': async (open, begin) => {
    await startOnce(open)
    return openAndCountTrips(open, begin, '/', products)
  },

  'from opening the page "Meus Pedidos" to the orders': async (open, begin) => {
    await signInOnce(open)
    return openAndCountTrips(open, begin, '/pedidos', '[data-page=OrdersPage] main li')
  },

  'from opening a product by link, as the very first start, to "Comprar"': (open, begin) =>
    openAndCountTrips(open, begin, '/produto/1015', buyButton),

  'from opening a product by link to "Comprar"': async (open, begin) => {
    await startOnce(open)
    return openAndCountTrips(open, begin, '/produto/1015', buyButton)
  },

  'from "Comprar", without a cart, to "Adicionado ao carrinho"': async (open, begin) => {
    const product = await open('/produto/1015')
    const buy = product.getByRole('button', { name: 'Comprar' }).first()
    await buy.scrollIntoViewIfNeeded()
    await waitUntilIdle(product)
    begin()
    return measureTap(product, buy, 'dialog[open] h2')
  },

  'from the button of the cart to its products': async (open, begin) => {
    const [product, toCart] = await buyAndPassSteps(open)
    await toCart.waitFor()
    await waitUntilIdle(product)
    begin()
    return measureTap(product, toCart, '[data-page=CartPage] article')
  },

  'from the password to the delivery options': async (open, begin) => {
    const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage')
    await continueButton.tap()
    await shop.getByLabel('E-mail, CPF ou CNPJ').fill(login)
    await shop.keyboard.press('Enter')
    await shop.getByLabel('Senha', { exact: true }).fill('Oficina#2026')
    const send = shop.locator('[data-page=LoginPage] button[type=submit]')
    await waitUntilIdle(shop)
    begin()
    return measureTap(shop, send, '[data-page=OrderSelectDeliveryPage] input[name=delivery]')
  },

  'from the delivery to the ways to pay': async (open, begin) => {
    await signInOnce(open)
    const [shop, continueButton] = await buyAndPassSteps(open, 'CartPage', 'OrderSelectDeliveryPage')
    begin()
    return measureTap(shop, continueButton, '[data-page=Paymentpage] main button')
  },

  'from "Pix" to the review': async (open, begin) => {
    await signInOnce(open)
    const { shop, pix } = await openPaymentStep(open)
    begin()
    return measureTap(shop, pix, '[data-page=OrderSummaryPage] main section')
  },

  'from "Finalizar Compra" to the PIX code': async (open, begin) => {
    await signInOnce(open)
    const { shop, pix, order } = await openPaymentStep(open)
    await pix.tap()
    await order.waitFor()
    await waitUntilIdle(shop)
    begin()
    return measureTap(shop, order, '[data-page=FinishOrderPage] [data-copied] p')
  },
}

/** If a page sends no request for so many milliseconds, it is waiting for answers. */
const quietTime = 400
/** How many requests a browser sends at the same time. */
const maxParallelRequests = 6

/**
 * Counts how many trips to the services must follow one another before the customer sees what they wait for. All requests
 * are held until the page sends no more. Then as many as a browser sends at the same time are answered together: that is one
 * trip. So the result doesn't depend on the speed of this machine.
 */
export async function countTrips(browser: Browser, address: string) {
  console.log('\ntrips')
  for (const [name, scenario] of Object.entries(scenarios)) {
    const inBrowser = await countTripsOf(scenario, { isCodeOnPhone: false })
    const onPhone = await countTripsOf(scenario, { isCodeOnPhone: true })
    console.log(`${inBrowser} in a browser, ${onPhone} on a phone: ${name}`)
  }

  function countTripsOf(scenario: Scenario, { isCodeOnPhone }: { isCodeOnPhone: boolean }) {
    return runOnFreshPhone(
      browser,
      address,
      async (open, context) => {
        const counter = await holdRequests(context, isCodeOnPhone)
        await scenario(open, counter.begin)
        return counter.end()
      },
      1,
    )
  }
}

/** `isCodeOnPhone`: an installed app contains its code, so only requests to the services count. */
async function holdRequests(context: BrowserContext, isCodeOnPhone: boolean) {
  const loadedCode = new Set<string>()
  const heldRequests: Route[] = []
  let isCounting = false
  let trips = 0
  let timer: NodeJS.Timeout | undefined

  function answerHeldRequests() {
    if (heldRequests.length) trips++
    for (const route of heldRequests.splice(0, maxParallelRequests)) void route.continue().catch(() => undefined)
    if (heldRequests.length) timer = setTimeout(answerWhenIdle, quietTime)
  }

  async function answerWhenIdle() {
    const countBefore = heldRequests.length
    // a busy page may not have sent all its requests yet
    const areIdle = context.pages().map(page => page.evaluate(() => new Promise(resolve => requestIdleCallback(resolve))))
    await Promise.allSettled(areIdle)
    if (heldRequests.length === countBefore) answerHeldRequests()
  }

  await context.route('**', route => {
    const { pathname } = new URL(route.request().url())
    const isCode = pathname.startsWith('/assets/')
    // a browser loads each file of code only once
    const isNewCode = isCode && !isCodeOnPhone && !loadedCode.has(pathname)
    if (isCode) loadedCode.add(pathname)
    const isTrip = isNewCode || pathname.startsWith('/services/')
    if (!isCounting || !isTrip) return route.continue()
    heldRequests.push(route)
    clearTimeout(timer)
    timer = setTimeout(answerWhenIdle, quietTime)
  })

  return {
    begin() {
      isCounting = true
    },
    /** Answers everything that is still held, and returns the number of trips. */
    end() {
      isCounting = false
      clearTimeout(timer)
      for (const route of heldRequests.splice(0)) void route.continue().catch(() => undefined)
      return trips
    },
  }
}
