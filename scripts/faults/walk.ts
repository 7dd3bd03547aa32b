import type { Browser, BrowserContext, Locator, Page, Request } from 'playwright-core'
import { phone, signIn } from '../../journeys/shop'
import { type Order, orders } from '../../sandbox/checkout/orders'
import { addCustomer, findByEmail } from '../../sandbox/client/customers'
import { parseMoney } from '../../src/core/utils/money'
import { type Failure, failures } from './failures'

/** A request that fails, and how. `getRequestName` builds the name. */
export interface Fault {
  request: string
  failure: Failure
}

/** What happened during a walk. */
export interface Outcome {
  /** The text of the page where the customer had to give up. Undefined if they have found their order, or lost their cart. */
  stuckAt?: string
  /** The cart was empty though nothing had been ordered. */
  isCartLost: boolean
  /** The app confirmed an order that doesn't exist. */
  isFalseSuccess: boolean
  /** Both totals, if the order costs more or less than the review showed. */
  wrongTotal?: string
  /** How many orders the customer has placed. More than one means that they pay twice. */
  orders: number
  /** Errors that the page didn't catch. */
  errors: string[]
  /** What the customer tried when the app didn't continue. */
  recoveries: string[]
}

/** A customer on their way through the shop. */
export interface Walk {
  page: Page
  email: string
  /** True once a product is in the cart. */
  hasProduct: boolean
  /** The total that the review showed when the customer ordered. */
  seenTotal?: number
}

/** Waits and taps a button, because the app ignores quicker taps as double taps. `beforeTap` runs in between. */
export async function tap(view: Locator, name: string | RegExp, beforeTap?: () => Promise<unknown>) {
  await view.page().waitForTimeout(tapDelay)
  await beforeTap?.()
  await view.getByRole('button', { name }).first().tap()
}

/** Returns both totals if an order costs more or less than the review showed, otherwise undefined. */
export function findWrongTotal({ seenTotal }: Walk, { total }: Order) {
  return seenTotal === total ? undefined : `agreed to ${seenTotal}, ordered for ${total}`
}

/** What a customer does on each page to get to the next one. The pages are in the order of a purchase. */
const nextStepByPage: Record<string, (view: Locator, walk: Walk) => Promise<unknown>> = {
  HomePage: (view, { hasProduct }) => (hasProduct ? tap(view, /^Carrinho/) : view.locator('h3 button').first().tap()),
  async ProductDetailPage(view, walk) {
    if (walk.hasProduct) return tap(view, /^Carrinho/)
    await tap(view, 'Comprar')
    const toCart = walk.page.getByRole('button', { name: 'Ir para o carrinho' })
    await toCart.waitFor()
    walk.hasProduct = true
    await toCart.tap()
  },
  async CartPage(view, { page }) {
    const emptyCart = view.getByText('O seu carrinho está vazio')
    await view.getByRole('button', { name: 'Continuar a compra' }).or(emptyCart).first().waitFor()
    // an empty cart may have been ordered already: the customer looks at their orders
    if (await emptyCart.isVisible()) await page.goto(new URL('/pedidos', page.url()).href)
    else await tap(view, 'Continuar a compra')
  },
  LoginPage: (_, { page, email }) => signIn(page, email),
  ExtendedWarrantyPage: view => tap(view, 'Continuar'),
  OrderSelectDeliveryPage: view => tap(view, 'Continuar a compra'),
  Paymentpage: view => tap(view, /^Pix/),
  async OrderSummaryPage(view, walk) {
    const total = view.locator('[aria-live=polite]')
    await tap(view, 'Finalizar Compra', async () => {
      walk.seenTotal = parseMoney(/R\$[\s\d.]+,\d\d/.exec(await total.innerText())![0])
    })
  },
  async FinishOrderPage(view) {
    const products = view.getByRole('button', { name: 'Produtos' })
    await products.waitFor()
    if (await view.getByText('Erro ao fechar o pedido').isVisible()) return tap(view, 'Voltar ao carrinho')
    // while the payment is open, the next button is below the products, which must be expanded
    if ((await products.getAttribute('aria-expanded')) === 'false') await tap(view, 'Produtos')
    await tap(view, 'Detalhes do pedido')
  },
}
const pagesInOrder = [...Object.keys(nextStepByPage), 'OrdersPage']

/** What customers try, one after the other, if the app doesn't continue. */
const recoveries: Record<string, (page: Page) => Promise<unknown>> = {
  'by itself': page => page.waitForTimeout(3000),
  'the notice’s button': page => page.locator('dialog[open] button').last().tap({ timeout: 1000 }),
  'another try': page => tap(getTopPage(page), /recarregar|tent|atualizar|verificar/i),
  reload: page => page.reload(),
  'the way back': page => page.goBack(),
  'a new start': page => page.goto(new URL('/', page.url()).href),
}

export const getTopPage = (page: Page) => page.locator('[data-page]:not([inert])').last()

/**
 * Lets a new customer buy a product and find their order in the list. The request of the fault fails until the customer gets
 * stuck. From then on all services work, and the customer tries the `recoveries`.
 */
export async function walkToOrder(browser: Browser, address: string, fault?: Fault, onRequest?: (name: string) => void) {
  const { codCliente, email } = createCustomer()
  const context = await browser.newContext(phone)
  const heal = fault ? await failRequest(context, fault) : () => undefined
  const page = await context.newPage()
  page.setDefaultTimeout(maxWait)
  const outcome: Outcome = { isCartLost: false, isFalseSuccess: false, orders: 0, errors: [], recoveries: [] }
  page.on('pageerror', error => outcome.errors.push(String(error)))
  page.on('request', request => onRequest?.(getRequestName(request)))
  const getOrders = () => orders.filter(({ customer }) => customer === codCliente)

  await page.goto(address).catch(() => undefined)
  const walk: Walk = { page, email, hasProduct: false }
  outcome.stuckAt = await goToOrder(walk, getOrders, heal, outcome)
  const placedOrders = getOrders()
  outcome.orders = placedOrders.length
  outcome.wrongTotal = placedOrders[0] && findWrongTotal(walk, placedOrders[0])
  // put the products back, because later walks need them
  for (const { lines } of placedOrders) for (const { product, quantity } of lines) product.stock += quantity
  await context.close()
  return outcome
}

/** Takes the steps of a purchase until the page with this name is open. Throws if the customer gets stuck before. */
export async function goTo(walk: Walk, targetPage: string) {
  for (let moves = 0; moves < 20; moves++) {
    const view = getTopPage(walk.page)
    const pageName = (await view.getAttribute('data-page')) ?? ''
    if (pageName === targetPage) return
    await nextStepByPage[pageName]?.(view, walk)
    await getNextPage(walk.page, pageName).first().waitFor()
  }
  throw new Error(`${targetPage} is out of reach: ${await readVisibleText(walk.page)}`)
}

/** Returns the text of the page where the customer gave up. Undefined if they have found their order, or lost their cart. */
async function goToOrder(walk: Walk, getOrders: () => Order[], heal: () => void, outcome: Outcome) {
  const { page } = walk
  let farthestPage = -1
  let untriedRecoveries = Object.entries(recoveries)
  for (let moves = 0; moves < 40; moves++) {
    const view = getTopPage(page)
    const pageName = (await view.getAttribute('data-page').catch(() => null)) ?? ''
    // a customer who has got further tries everything again
    if (pagesInOrder.indexOf(pageName) > farthestPage) {
      farthestPage = pagesInOrder.indexOf(pageName)
      untriedRecoveries = Object.entries(recoveries)
    }
    const [order] = getOrders()
    if (pageName === 'FinishOrderPage' && !order)
      outcome.isFalseSuccess ||= (await view.locator('header[style*="--success"]').count()) > 0
    if (pageName === 'OrdersPage') {
      outcome.isCartLost = !order
      if (!order || (await becomesVisible(view.getByText(String(order.id))))) return
    }

    const hasTapped = await nextStepByPage[pageName]?.(view, walk).then(
      () => true,
      () => false,
    )
    const isOnNextPage = await becomesVisible(getNextPage(page, pageName), hasTapped ? maxWait : 500)
    if (isOnNextPage) continue
    heal()
    const recovery = untriedRecoveries.shift()
    if (!recovery) break
    const [name, recover] = recovery
    outcome.recoveries.push(`${pageName}: ${name}`)
    await recover(page).catch(() => undefined)
  }
  return `${await readVisibleText(page)} at ${page.url()}`
}

/** Finds the page on top as soon as it is another than `pageName`. */
const getNextPage = (page: Page, pageName: string) => page.locator(`[data-page]:not([inert]):not([data-page="${pageName}"])`)

/** For 1.2 s, the app ignores taps on some things that have just appeared, so that a double tap doesn't hit them. */
const tapDelay = 1300

/** How long a customer waits for something to happen. */
const maxWait = 8000

/** Waits for an element. Returns false if that takes too long. */
const becomesVisible = (element: Locator, timeout = maxWait) =>
  element
    .first()
    .waitFor({ timeout })
    .then(
      () => true,
      () => false,
    )

/** Returns the first 200 characters on the screen. */
export const readVisibleText = (page: Page) =>
  page
    .locator('body')
    .innerText()
    .then(
      text => text.replace(/\s+/g, ' ').slice(0, 200),
      () => 'nothing',
    )

/** Makes a request fail, each time it is sent. Returns a function that ends this. */
async function failRequest(context: BrowserContext, { request, failure }: Fault) {
  let isFailing = true
  await context.route('**', route => {
    const mustFail = isFailing && getRequestName(route.request()) === request
    return (mustFail ? failures[failure](route) : route.continue()).catch(() => undefined)
  })
  return () => {
    isFailing = false
  }
}

/**
 * Returns a name that is the same in each walk, such as "GET checkout.sandbox/carrinho/#": long numbers and ids become "#". All
 * pictures have one name, and so have all fonts. Empty for other files.
 */
function getRequestName(request: Request) {
  const { pathname } = new URL(request.url())
  const [, folder, file = ''] = pathname.split('/')
  if (folder === 'pictures') return 'pictures'
  if (folder === 'assets') return file.endsWith('.woff2') ? 'fonts' : `code ${file.replace(/-[\w-]{8}(?=\.\w+$)/, '')}`
  if (folder !== 'services') return ''
  const address = pathname.split('/').slice(3).join('/')
  return `${request.method()} ${address.replace(/[\da-f]{8}-[\da-f-]{27}|\d{3,}/g, '#')}`
}

const password = 'Oficina#2026'
const [ana] = findByEmail('ana@torvale.sandbox')
let customerCount = 0

/** Creates a customer with Ana's addresses and cards. Each walk has its own, so that carts and orders don't get mixed up. */
export function createCustomer() {
  const customer = addCustomer({ ...ana!.record, email: `caminhada-${++customerCount}@torvale.sandbox` }, password)
  const { codCliente } = customer.record
  customer.addresses = ana!.addresses.map(address => ({ ...address, codCliente }))
  customer.cards = ana!.cards.map(card => ({ ...card }))
  return customer.record
}
