import type { Browser, BrowserContext, Locator, Page, Request } from 'playwright-core'
import { phone, signIn } from '../../journeys/shop'
import { type Order, orders } from '../../sandbox/checkout/orders'
import { addCustomer, findByEmail } from '../../sandbox/client/customers'
import { parseMoney } from '../../src/core/utils/money'
import { type Failure, failures } from './failures'

export interface Fault {
  request: string
  failure: Failure
}

export interface Outcome {
  /** What the customer saw where they had to give up. */
  stuck?: string
  /** The cart was shown as empty, though nothing had been ordered. */
  isCartLost: boolean
  isFalseSuccess: boolean
  /** The order costs something else than the review said. */
  wrongTotal?: string
  orders: number
  errors: string[]
  /** How the customer got over it. */
  recoveries: string[]
}

export interface Walk {
  page: Page
  email: string
  /** The app has told that there is a product in the cart. */
  hasProduct: boolean
  /** What the review said when it was agreed to. */
  seenTotal?: number
}

/** People look before they tap: the app takes a quicker tap for the second of a double one. */
export async function tap(view: Locator, name: string | RegExp, look?: () => Promise<unknown>) {
  await view.page().waitForTimeout(tapDelay)
  await look?.()
  await view.getByRole('button', { name }).first().tap()
}

/** Nothing when the order costs what its customer has agreed to. */
export function findWrongTotal({ seenTotal }: Walk, { total }: Order) {
  return seenTotal === total ? undefined : `agreed to ${seenTotal}, ordered for ${total}`
}

/** What a customer does on each page to come to the next one, in the order of the road. */
const nextStepByPage: Record<string, (view: Locator, walk: Walk) => Promise<unknown>> = {
  HomePage: (view, { hasProduct }) => (hasProduct ? tap(view, /^Carrinho/) : view.locator('h3 button').first().tap()),
  async ProductDetailPage(view, walk) {
    if (walk.hasProduct) return tap(view, /^Carrinho/)
    await tap(view, 'Comprar')
    const onwards = walk.page.getByRole('button', { name: 'Ir para o carrinho' })
    await onwards.waitFor()
    walk.hasProduct = true
    await onwards.tap()
  },
  async CartPage(view, { page }) {
    const empty = view.getByText('O seu carrinho está vazio')
    await view.getByRole('button', { name: 'Continuar a compra' }).or(empty).first().waitFor()
    // has it been ordered already?
    if (await empty.isVisible()) await page.goto(new URL('/pedidos', page.url()).href)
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
    // the way on stands below the products while the payment is awaited
    if ((await products.getAttribute('aria-expanded')) === 'false') await tap(view, 'Produtos')
    await tap(view, 'Detalhes do pedido')
  },
}
const pages = [...Object.keys(nextStepByPage), 'OrdersPage']

/** What customers try, one after the other, where the shop doesn't take them on. */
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
 * A customer walks from the shop window to their order in the list. The request of the fault fails until the customer
 * doesn't get any further; then the services are well again, and the customer helps themselves.
 */
export async function walk(browser: Browser, address: string, fault?: Fault, onRequest?: (name: string) => void) {
  const { codCliente, email } = newCustomer()
  const context = await browser.newContext(phone)
  const heal = fault ? await failRequest(context, fault) : () => undefined
  const page = await context.newPage()
  page.setDefaultTimeout(maxWait)
  const outcome: Outcome = { isCartLost: false, isFalseSuccess: false, orders: 0, errors: [], recoveries: [] }
  page.on('pageerror', error => outcome.errors.push(String(error)))
  page.on('request', request => onRequest?.(getRequestName(request)))
  const placed = () => orders.filter(({ customer }) => customer === codCliente)

  await page.goto(address).catch(() => undefined)
  const walk: Walk = { page, email, hasProduct: false }
  outcome.stuck = await goToOrder(walk, placed, heal, outcome)
  outcome.orders = placed().length
  outcome.wrongTotal = placed()[0] && findWrongTotal(walk, placed()[0]!)
  for (const { lines } of placed()) for (const { product, quantity } of lines) product.stock += quantity
  await context.close()
  return outcome
}

/** Walks on until that page is open. */
export async function goTo(walk: Walk, goal: string) {
  for (let moves = 0; moves < 20; moves++) {
    const view = getTopPage(walk.page)
    const place = (await view.getAttribute('data-page')) ?? ''
    if (place === goal) return
    await nextStepByPage[place]?.(view, walk)
    await walk.page.locator(`[data-page]:not([inert]):not([data-page="${place}"])`).first().waitFor()
  }
  throw new Error(`${goal} is out of reach: ${await readVisibleText(walk.page)}`)
}

/** Gives what the customer saw where they had to give up; nothing once they have found their order. */
async function goToOrder(walk: Walk, placed: () => Order[], heal: () => void, outcome: Outcome) {
  const { page } = walk
  let farthest = -1
  let untried = Object.entries(recoveries)
  for (let moves = 0; moves < 40; moves++) {
    const view = getTopPage(page)
    const place = (await view.getAttribute('data-page').catch(() => null)) ?? ''
    if (pages.indexOf(place) > farthest) {
      farthest = pages.indexOf(place)
      untried = Object.entries(recoveries)
    }
    const [order] = placed()
    if (place === 'FinishOrderPage' && !order)
      outcome.isFalseSuccess ||= (await view.locator('header[style*="--success"]').count()) > 0
    if (place === 'OrdersPage') {
      outcome.isCartLost = !order
      if (!order || (await isShown(view.getByText(String(order.id))))) return
    }

    const hasTapped = await nextStepByPage[place]?.(view, walk).then(
      () => true,
      () => false,
    )
    const next = page.locator(`[data-page]:not([inert]):not([data-page="${place}"])`)
    if (await isShown(next, hasTapped ? maxWait : 500)) continue
    heal()
    const help = untried.shift()
    if (!help) break
    outcome.recoveries.push(`${place}: ${help[0]}`)
    await help[1](page).catch(() => undefined)
  }
  return `${await readVisibleText(page)} at ${page.url()}`
}

/** Milliseconds between what comes up and a tap on it. */
const tapDelay = 1300

/** Milliseconds that a customer waits for something to happen. */
const maxWait = 8000

const isShown = (what: Locator, timeout = maxWait) =>
  what
    .first()
    .waitFor({ timeout })
    .then(
      () => true,
      () => false,
    )

export const readVisibleText = (page: Page) =>
  page
    .locator('body')
    .innerText()
    .then(
      text => text.replace(/\s+/g, ' ').slice(0, 200),
      () => 'nothing',
    )

/** Gives the way to end it. */
async function failRequest(context: BrowserContext, { request, failure }: Fault) {
  let isFailing = true
  await context.route('**', route =>
    (isFailing && getRequestName(route.request()) === request ? failures[failure](route) : route.continue()).catch(
      () => undefined,
    ),
  )
  return () => {
    isFailing = false
  }
}

/** A request without what differs from walk to walk. Pictures and letters count as one each. */
function getRequestName(request: Request) {
  const { pathname } = new URL(request.url())
  const [, kind, file = ''] = pathname.split('/')
  if (kind === 'pictures') return 'pictures'
  if (kind === 'assets') return file.endsWith('.woff2') ? 'letters' : `code ${file.replace(/-[\w-]{8}(?=\.\w+$)/, '')}`
  if (kind !== 'services') return ''
  const place = pathname.split('/').slice(3).join('/')
  return `${request.method()} ${place.replace(/[\da-f]{8}-[\da-f-]{27}|\d{3,}/g, '#')}`
}

const password = 'Oficina#2026'
const [ana] = findByEmail('ana@torvale.sandbox')
let customers = 0

/** Nobody's carts and orders get mixed up: each walk has a customer of its own. */
export function newCustomer() {
  const customer = addCustomer({ ...ana!.record, email: `caminhada-${++customers}@torvale.sandbox` }, password)
  const { codCliente } = customer.record
  customer.addresses = ana!.addresses.map(address => ({ ...address, codCliente }))
  customer.cards = ana!.cards.map(card => ({ ...card }))
  return customer.record
}
