import type { Browser, Page } from 'playwright-core'
import { sandbox } from '../../sandbox'
import { buyUpTo, openAccount } from './purchase'
import { fromTapTo, type OpenShop, onFreshPhone, untilPainted } from './tools'

/** What comes before `begin` is answered at once. Gives the milliseconds that the customer waits after it. */
type Walk = (open: OpenShop, begin: () => void) => Promise<number>

const login = 'ana@torvale.sandbox'
const products = '[data-page=HomePage] main h3 button'
const buyButton = '[data-page=ProductDetailPage] main button[aria-busy]'

/** What comes while nothing else is to be done, and what the phone has to keep. */
const rest = (page: Page) => page.waitForTimeout(3500)

async function toOpen(open: OpenShop, begin: () => void, path: string, landmark: string) {
  begin()
  return untilPainted(await open(path, landmark), landmark)
}

async function firstStart(open: OpenShop) {
  const home = await open('/', products)
  await rest(home)
  await home.close()
}

async function signedIn(open: OpenShop) {
  const account = await openAccount(open, login)
  await rest(account)
  await account.close()
}

/** Buys up to the ways to pay; the code of the review is there. */
async function waysToPay(open: OpenShop) {
  const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
  await goOn.tap()
  const pix = shop.locator('[data-page=Paymentpage]').getByRole('button', { name: /^Pix/ })
  await pix.waitFor()
  await rest(shop)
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
    await buy.waitFor()
    await rest(product)
    begin()
    return fromTapTo(product, buy, 'dialog[open] h2')
  },

  'the cart to its products': async (open, begin) => {
    const [product, toCart] = await buyUpTo(open)
    await toCart.waitFor()
    await rest(product)
    begin()
    return fromTapTo(product, toCart, '[data-page=CartPage] article')
  },

  'the password to the ways of delivery': async (open, begin) => {
    const [shop, goOn] = await buyUpTo(open, 'CartPage')
    await goOn.tap()
    await shop.getByLabel('E-mail, CPF ou CNPJ').fill(login)
    await shop.keyboard.press('Enter')
    await shop.getByLabel('Senha', { exact: true }).fill('Oficina#2026')
    const send = shop.locator('[data-page=LoginPage] button[type=submit]')
    await rest(shop)
    begin()
    return fromTapTo(shop, send, '[data-page=OrderSelectDeliveryPage] input[name=delivery]')
  },

  'the delivery to the ways to pay': async (open, begin) => {
    await signedIn(open)
    const [shop, goOn] = await buyUpTo(open, 'CartPage', 'OrderSelectDeliveryPage')
    begin()
    return fromTapTo(shop, goOn, '[data-page=Paymentpage] main button')
  },

  '"Pix" to the review': async (open, begin) => {
    await signedIn(open)
    const { shop, pix } = await waysToPay(open)
    begin()
    return fromTapTo(shop, pix, '[data-page=OrderSummaryPage] main section')
  },

  '"Finalizar Compra" to the PIX code': async (open, begin) => {
    await signedIn(open)
    const { shop, pix, order } = await waysToPay(open)
    await pix.tap()
    await order.waitFor()
    await rest(shop)
    begin()
    return fromTapTo(shop, order, '[data-page=FinishOrderPage] [data-copied] p')
  },
}

const runs = 2
const delay = 600

/**
 * How many answers stand one after another before the customer sees what they wait for: the same walk with answers after
 * 0 and after 600 ms, (difference) / 600. The machine's speed cancels out, as long as nothing else keeps it busy.
 */
export async function countTrips(browser: Browser, address: string) {
  async function time(walk: Walk, latency: number) {
    const begin = () => {
      sandbox.latency = latency
    }
    const times: number[] = []
    for (let run = 0; run < runs; run++) {
      times.push(await onFreshPhone(browser, address, open => walk(open, begin), 1))
      sandbox.latency = 0
    }
    return Math.min(...times)
  }

  const figures: Record<string, Record<string, number>> = {}
  for (const [name, walk] of Object.entries(walks)) {
    const [quick, slow] = [await time(walk, 0), await time(walk, delay)]
    figures[name] = {
      'round trips': Number(((slow - quick) / delay).toFixed(1)),
      'answers after 0 ms': Math.round(quick),
      'after 600 ms': Math.round(slow),
    }
  }
  console.log('\ntrips')
  console.table(figures)
}
