import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { phone } from '../../journeys/shop'
import { findCart, putLine } from '../../sandbox/checkout/carts'
import { orders } from '../../sandbox/checkout/orders'
import { findVoucher } from '../../sandbox/checkout/vouchers'
import { findCustomer } from '../../sandbox/client/customers'
import { environment } from '../../sandbox/environment'
import { sandbox } from '../../sandbox/index'
import { findWrongTotal, getTopPage, goTo, newCustomer, readVisibleText, tap, type Walk } from './walk'

/** What comes between a purchase and its order. Each gives what went wrong, and nothing when an order is what its customer has seen. */
export const crossings: Record<string, (context: BrowserContext, address: string) => Promise<string | undefined>> = {
  'another customer in the cart': signInAsOtherCustomer('CartPage'),
  'another customer at the delivery': signInAsOtherCustomer('OrderSelectDeliveryPage'),
  'another customer at the payment': signInAsOtherCustomer('Paymentpage'),
  'another customer at the review': signInAsOtherCustomer('OrderSummaryPage'),
  'a look at the cart before the order': lookAtCart,
  'a look at the cart while the order is under way': lookWhileOrdering,
  'a voucher that would pay for everything nearer by': useVoucherForNearerAddress,
  'the chosen store runs out of it': emptyChosenStore,
  'the store’s site puts more of it into the cart': addProductOnSite,
}

export async function runCrossing(browser: Browser, address: string, name: string) {
  const context = await browser.newContext(phone)
  context.setDefaultTimeout(15_000)
  const fault = await crossings[name]!(context, address).catch(async error => {
    const seen = await Promise.all(context.pages().map(readVisibleText))
    return `${error} | ${seen.join(' | ')}`
  })
  await context.close()
  return fault
}

const ordersOf = ({ codCliente }: { codCliente: number }) => orders.filter(({ customer }) => customer === codCliente)

/** Their session is ended on another phone, and somebody else signs in where they were. */
function signInAsOtherCustomer(step: string) {
  return async (context: BrowserContext, address: string) => {
    const [first, second] = [newCustomer(), newCustomer()]
    const walk = await openWalk(context, address, first.email)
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
    const entry = getTopPage(walk.page).getByRole('button', { name: 'Entrar', exact: true })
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
  const walk = await openWalk(context, address, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')

  await openCart(walk.page)
  await waitForPage(walk, 'CartPage')
  await walk.page.waitForTimeout(500)
  await walk.page.goBack()
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order?.deliveries[0]?.storeId ? findWrongTotal(walk, order) : 'no order that is picked up'
}

/** A message opens the cart while the order still waits for the list of the earlier ones. To be delivered costs nothing either. */
async function lookWhileOrdering(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await openWalk(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  // by then the phone may be closed
  const later = (route: Route) => walk.page.waitForTimeout(1900).then(() => route.continue())
  await context.route('**/pedido/listar*', route => later(route).catch(() => undefined))
  const totals = walk.page.waitForResponse(/screen=resumeOrder/)
  await tap(getTopPage(walk.page), 'Finalizar Compra')
  await totals
  await openCart(walk.page)
  await walk.page.locator('[data-page=FinishOrderPage]').waitFor()
  if (!ordersOf(customer)[0]?.deliveries[0]?.storeId) return 'no order that is picked up'
}

/** A message leads from the review to a product, where another postal code is tried, and to the cart. */
async function useVoucherForNearerAddress(context: BrowserContext, address: string) {
  const customer = newCustomer()
  for (const place of findCustomer(customer.codCliente)!.addresses) place.cep = '69010060'
  const voucher = Object.assign(findVoucher('VALE25')!, { owner: customer.codCliente })
  const walk = await openWalk(context, `${address}/produto/1025`, customer.email)
  await enterCode(walk, voucher.code)
  await goTo(walk, 'OrderSummaryPage')

  await walk.page.evaluate(() => postMessage({ push: { action: 'Produto', id: 1021 } }, '*'))
  await waitForPage(walk, 'ProductDetailPage')
  await getTopPage(walk.page).getByLabel('CEP').fill('01310-100')
  await tap(getTopPage(walk.page), 'Calcular frete')
  await tap(getTopPage(walk.page), /^Carrinho/)
  await waitForPage(walk, 'CartPage')
  for (const name of ['ProductDetailPage', 'OrderSummaryPage']) {
    await walk.page.waitForTimeout(500)
    await walk.page.goBack()
    await waitForPage(walk, name)
  }
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order?.payment.type === 'PX' ? findWrongTotal(walk, order) : `paid by ${order?.payment.type ?? 'nothing'}`
}

/** To be delivered costs nothing either: the total alone doesn't tell that the order can't be picked up any more. */
async function emptyChosenStore(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await openWalk(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  const cart = await cartOf(walk)
  cart.lostStoreId = cart.delivery.storeId!
  await tap(getTopPage(walk.page), 'Finalizar Compra')
  await tap(walk.page.locator('dialog[open]'), 'Alterar forma de entrega')
  await waitForPage(walk, 'OrderSelectDeliveryPage')
  if (ordersOf(customer).length) return 'ordered, but not to be picked up'
}

/** While the app waits for the card's security code. */
async function addProductOnSite(context: BrowserContext, address: string) {
  const customer = newCustomer()
  const walk = await openWalk(context, address, customer.email)
  await goTo(walk, 'Paymentpage')
  await tap(getTopPage(walk.page), /\*{4} 1111/)
  await waitForPage(walk, 'SelectInstallmentsPage')
  await getTopPage(walk.page).getByRole('radio').nth(2).check()
  await tap(getTopPage(walk.page), 'Continuar')
  await waitForPage(walk, 'SelectInstallmentsCvvPage')

  const cart = await cartOf(walk)
  putLine(cart, cart.lines[0]!.product.code, 2, null, null)
  await getTopPage(walk.page).getByLabel('Código de Segurança').fill('123')
  await tap(getTopPage(walk.page), 'Continuar')
  await walk.page.locator('[data-page=SelectInstallmentsCvvPage]').waitFor({ state: 'detached' })
  await goTo(walk, 'FinishOrderPage')
  const [order] = ordersOf(customer)
  return order ? findWrongTotal(walk, order) : 'nothing ordered'
}

/** As a message does. */
const openCart = (page: Page) => page.evaluate(() => postMessage({ push: { action: 'Pagina', name: 'CartPage' } }, '*'))

async function enterCode(walk: Walk, code: string) {
  await goTo(walk, 'Paymentpage')
  await tap(getTopPage(walk.page), 'Tem Cupom ou Vale?')
  await getTopPage(walk.page).getByLabel('Insira seu cupom').fill(code)
  await tap(getTopPage(walk.page), 'Aplicar')
  await waitForPage(walk, 'Paymentpage')
  await getTopPage(walk.page).getByText('Remover Cupom ou Vale').waitFor()
}

async function choosePickup(walk: Walk) {
  await goTo(walk, 'OrderSelectDeliveryPage')
  await getTopPage(walk.page).getByText('Retira Loja').first().tap()
  await getTopPage(walk.page).locator('[name=store]').first().check()
  await tap(getTopPage(walk.page), 'Confirmar local')
  await waitForPage(walk, 'OrderSelectDeliveryPage')
}

const cartOf = async ({ page }: Walk) =>
  findCart(await page.evaluate(() => JSON.parse(localStorage.getItem('cart')!).checkoutId))!

const waitForPage = ({ page }: Walk, name: string) => page.locator(`[data-page=${name}]:not([inert])`).waitFor()

async function openWalk(context: BrowserContext, address: string, email: string): Promise<Walk> {
  const page = await context.newPage()
  await page.goto(address)
  return { page, email, hasProduct: false }
}
