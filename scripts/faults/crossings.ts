import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { phone } from '../../journeys/shop'
import { findCart, putLine } from '../../sandbox/checkout/carts'
import { orders } from '../../sandbox/checkout/orders'
import { findVoucher } from '../../sandbox/checkout/vouchers'
import { findCustomer } from '../../sandbox/client/customers'
import { environment } from '../../sandbox/environment'
import { sandbox } from '../../sandbox/index'
import { goTo, newCustomer, seenOn, tap, topOf, type Walk, wrongTotalOf } from './walk'

/** What comes between a purchase and its order. Each gives what went wrong, and nothing when an order is what its customer has seen. */
export const crossings: Record<string, (context: BrowserContext, address: string) => Promise<string | undefined>> = {
  'another customer in the cart': inherit('CartPage'),
  'another customer at the delivery': inherit('OrderSelectDeliveryPage'),
  'another customer at the payment': inherit('Paymentpage'),
  'another customer at the review': inherit('OrderSummaryPage'),
  'a look at the cart before the order': lookAtCart,
  'a look at the cart while the order is under way': lookWhileOrdering,
  'a voucher that would pay for everything nearer by': tryNearer,
  'the chosen store runs out of it': runOut,
  'the store’s site puts more of it into the cart': putMore,
}

export async function cross(browser: Browser, address: string, name: string) {
  const context = await browser.newContext(phone)
  context.setDefaultTimeout(15_000)
  const fault = await crossings[name]!(context, address).catch(async error => {
    const seen = await Promise.all(context.pages().map(seenOn))
    return `${error} | ${seen.join(' | ')}`
  })
  await context.close()
  return fault
}

const ordersOf = ({ codCliente }: { codCliente: number }) => orders.filter(({ customer }) => customer === codCliente)

/** Their session is ended on another phone, and somebody else signs in where they were. */
function inherit(step: string) {
  return async (context: BrowserContext, address: string) => {
    const [first, second] = [newCustomer(), newCustomer()]
    const walk = await begin(context, address, first.email)
    await goTo(walk, 'OrderSelectDeliveryPage')
    if (step === 'CartPage') await walk.page.goBack()
    await goTo(walk, step)
    await endSession(walk.page, first.codCliente)

    const sent: string[] = []
    walk.page.on('request', request => {
      const isOfFirst = request.postData()?.includes(String(first.codCliente))
      if (isOfFirst && /pagamento|gravar|registro/.test(request.url())) sent.push(new URL(request.url()).pathname)
    })
    walk.email = second.email
    await walk.page.waitForTimeout(500)
    const entry = topOf(walk.page).getByRole('button', { name: 'Entrar', exact: true })
    if (await entry.isVisible()) await entry.tap()
    await goTo(walk, 'FinishOrderPage')
    const [{ length: before }, { length: after }] = [ordersOf(first), ordersOf(second)]
    if (sent.length || before || after !== 1)
      return `${before} orders for the one before, ${after} for the next; sent for the one before: ${sent.join() || 'nothing'}`
  }
}

async function endSession(page: Page, customer: number) {
  await page.waitForFunction(() => localStorage.getItem('isDeviceListed') === 'yes')
  const headers = { 'x-access-token': `Bearer ${environment.BEARER_TOKEN}` }
  await sandbox.fetch(new Request(`https://aux.sandbox/login/${customer}/all`, { method: 'DELETE', headers }))
  await page.evaluate(() => dispatchEvent(new Event('visibilitychange')))
  await page.waitForFunction(() => localStorage.getItem('login') === '')
}

/** A message leads from the review to the cart and back. What was chosen at the delivery stays chosen. */
async function lookAtCart(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await begin(context, address, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')

  await openCart(walk.page)
  await onPage(walk, 'CartPage')
  await walk.page.waitForTimeout(500)
  await walk.page.goBack()
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order?.deliveries[0]?.storeId ? wrongTotalOf(walk, order) : 'no order that is picked up'
}

/** A message opens the cart while the order still waits for the list of the earlier ones. To be delivered costs nothing either. */
async function lookWhileOrdering(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await begin(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  // by then the phone may be closed
  const later = (route: Route) => walk.page.waitForTimeout(1900).then(() => route.continue())
  await context.route('**/pedido/listar*', route => later(route).catch(() => undefined))
  const totals = walk.page.waitForResponse(/screen=resumeOrder/)
  await tap(topOf(walk.page), 'Finalizar Compra')
  await totals
  await openCart(walk.page)
  await walk.page.locator('[data-page=FinishOrderPage]').waitFor()
  if (!ordersOf(customer)[0]?.deliveries[0]?.storeId) return 'no order that is picked up'
}

/** A message leads from the review to a product, where another postal code is tried, and to the cart. */
async function tryNearer(context: BrowserContext, address: string) {
  const customer = newCustomer()
  for (const place of findCustomer(customer.codCliente)!.addresses) place.cep = '69010060'
  const voucher = Object.assign(findVoucher('VALE25')!, { owner: customer.codCliente })
  const walk = await begin(context, `${address}/produto/1025`, customer.email)
  await enterCode(walk, voucher.code)
  await goTo(walk, 'OrderSummaryPage')

  await walk.page.evaluate(() => postMessage({ push: { action: 'Produto', id: 1021 } }, '*'))
  await onPage(walk, 'ProductDetailPage')
  await topOf(walk.page).getByLabel('CEP').fill('01310-100')
  await tap(topOf(walk.page), 'Calcular frete')
  await tap(topOf(walk.page), /^Carrinho/)
  await onPage(walk, 'CartPage')
  for (const name of ['ProductDetailPage', 'OrderSummaryPage']) {
    await walk.page.waitForTimeout(500)
    await walk.page.goBack()
    await onPage(walk, name)
  }
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order?.payment.type === 'PX' ? wrongTotalOf(walk, order) : `paid by ${order?.payment.type ?? 'nothing'}`
}

/** To be delivered costs nothing either: the total alone doesn't tell that the order can't be picked up any more. */
async function runOut(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await begin(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  const cart = await cartOf(walk)
  cart.lostStoreId = cart.delivery.storeId!
  await tap(topOf(walk.page), 'Finalizar Compra')
  await tap(walk.page.locator('dialog[open]'), 'Alterar forma de entrega')
  await onPage(walk, 'OrderSelectDeliveryPage')
  if (ordersOf(customer).length) return 'ordered, but not to be picked up'
}

/** While the app waits for the card's security code. */
async function putMore(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await begin(context, address, customer.email)
  await goTo(walk, 'Paymentpage')
  await tap(topOf(walk.page), /\*{4} 1111/)
  await onPage(walk, 'SelectInstallmentsPage')
  await topOf(walk.page).getByRole('radio').nth(2).check()
  await tap(topOf(walk.page), 'Continuar')
  await onPage(walk, 'SelectInstallmentsCvvPage')

  const cart = await cartOf(walk)
  putLine(cart, cart.lines[0]!.product.code, 2, null, null)
  await topOf(walk.page).getByLabel('Código de Segurança').fill('123')
  await tap(topOf(walk.page), 'Continuar')
  await walk.page.locator('[data-page=SelectInstallmentsCvvPage]').waitFor({ state: 'detached' })
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order ? wrongTotalOf(walk, order) : 'nothing ordered'
}

/** As a message does. */
const openCart = (page: Page) => page.evaluate(() => postMessage({ push: { action: 'Pagina', name: 'CartPage' } }, '*'))

async function enterCode(walk: Walk, code: string) {
  await goTo(walk, 'Paymentpage')
  await tap(topOf(walk.page), 'Tem Cupom ou Vale?')
  await topOf(walk.page).getByLabel('Insira seu cupom').fill(code)
  await tap(topOf(walk.page), 'Aplicar')
  await onPage(walk, 'Paymentpage')
  await topOf(walk.page).getByText('Remover Cupom ou Vale').waitFor()
}

async function choosePickup(walk: Walk) {
  await goTo(walk, 'OrderSelectDeliveryPage')
  await topOf(walk.page).getByText('Retira Loja').first().tap()
  await topOf(walk.page).locator('[name=store]').first().check()
  await tap(topOf(walk.page), 'Confirmar local')
  await onPage(walk, 'OrderSelectDeliveryPage')
}

const cartOf = async ({ page }: Walk) =>
  findCart(await page.evaluate(() => JSON.parse(localStorage.getItem('cart')!).checkoutId))!

const onPage = ({ page }: Walk, name: string) => page.locator(`[data-page=${name}]:not([inert])`).waitFor()

async function begin(context: BrowserContext, address: string, email: string): Promise<Walk> {
  const page = await context.newPage()
  await page.goto(address)
  return { page, email, hasProduct: false }
}
