import type { Browser, BrowserContext, Page, Route } from 'playwright-core'
import { phone } from '../../journeys/shop'
import { findCart, putLine } from '../../sandbox/checkout/carts'
import { orders } from '../../sandbox/checkout/orders'
import { findVoucher } from '../../sandbox/checkout/vouchers'
import { findCustomer } from '../../sandbox/client/customers'
import { environment } from '../../sandbox/environment'
import { sandbox } from '../../sandbox/index'
import { createCustomer, findWrongTotal, getTopPage, goTo, readVisibleText, tap, type Walk } from './walk'

/**
 * What can happen during a purchase, outside its normal steps. Each function returns a text if the order isn't what its
 * customer has seen, otherwise undefined.
 */
export const crossings: Record<string, (context: BrowserContext, address: string) => Promise<string | undefined>> = {
  'another customer signs in at the cart': signInAsOtherCustomer('CartPage'),
  'another customer signs in at the delivery': signInAsOtherCustomer('OrderSelectDeliveryPage'),
  'another customer signs in at the payment': signInAsOtherCustomer('Paymentpage'),
  'another customer signs in at the review': signInAsOtherCustomer('OrderSummaryPage'),
  'a message opens the cart before the order': openCartBeforeOrder,
  'a message opens the cart while the order is being sent': openCartWhileOrdering,
  'the voucher would pay for everything at a nearer address': tryNearerAddress,
  'the chosen store sells out': emptyChosenStore,
  'the store’s site adds a unit to the cart': addProductOnSite,
}

/** Returns what went wrong, or undefined. */
export async function runCrossing(browser: Browser, address: string, name: string) {
  const context = await browser.newContext(phone)
  context.setDefaultTimeout(15_000)
  const problem = await crossings[name]!(context, address).catch(async error => {
    const texts = await Promise.all(context.pages().map(readVisibleText))
    return `${error} | ${texts.join(' | ')}`
  })
  await context.close()
  return problem
}

const findOrdersOf = ({ codCliente }: { codCliente: number }) => orders.filter(({ customer }) => customer === codCliente)

/** Ends the customer's session from another phone. Somebody else then signs in on the same page, and must get their own order. */
function signInAsOtherCustomer(pageName: string) {
  return async (context: BrowserContext, address: string) => {
    const [first, second] = [createCustomer(), createCustomer()]
    const walk = await startWalk(context, address, first.email)
    await goTo(walk, 'OrderSelectDeliveryPage')
    if (pageName === 'CartPage') await walk.page.goBack()
    await goTo(walk, pageName)
    await signOutFromOtherPhone(walk.page, first.codCliente)

    const requestsForFirst: string[] = []
    walk.page.on('request', request => {
      const isForFirst = request.postData()?.includes(String(first.codCliente))
      if (isForFirst && /pagamento|gravar|registro/.test(request.url())) requestsForFirst.push(new URL(request.url()).pathname)
    })
    walk.email = second.email
    await walk.page.waitForTimeout(500)
    const signInButton = getTopPage(walk.page).getByRole('button', { name: 'Entrar', exact: true })
    if (await signInButton.isVisible()) await signInButton.tap()
    await goTo(walk, 'FinishOrderPage')
    const counts = [findOrdersOf(first).length, findOrdersOf(second).length]
    const isRight = counts[0] === 0 && counts[1] === 1 && !requestsForFirst.length
    if (!isRight)
      return `first customer: ${counts[0]} orders, requests: ${requestsForFirst.join() || 'none'}; second customer: ${counts[1]} orders`
  }
}

/** Signs the customer out as another phone does. The app notices it when it becomes visible again. */
async function signOutFromOtherPhone(page: Page, customer: number) {
  await page.waitForFunction(() => localStorage.getItem('isDeviceListed') === 'yes')
  const headers = { 'x-access-token': `Bearer ${environment.BEARER_TOKEN}` }
  await sandbox.fetch(new Request(`https://aux.sandbox/login/${customer}/all`, { method: 'DELETE', headers }))
  await page.evaluate(() => dispatchEvent(new Event('visibilitychange')))
  await page.waitForFunction(() => localStorage.getItem('login') === '')
}

/** A message leads from the review to the cart and back. The order must still be picked up in the chosen store. */
async function openCartBeforeOrder(context: BrowserContext, address: string) {
  const customer = createCustomer()
  const walk = await startWalk(context, address, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')

  await openCart(walk.page)
  await waitForPage(walk, 'CartPage')
  await walk.page.waitForTimeout(500)
  await walk.page.goBack()
  await goTo(walk, 'FinishOrderPage')
  const [order] = findOrdersOf(customer)
  return order?.deliveries[0]?.storeId ? findWrongTotal(walk, order) : 'no order that is picked up'
}

/**
 * A message opens the cart after the tap on "Finalizar Compra", while the app still waits for the list of earlier orders. The
 * order must still be picked up. The delivery is free too, so the total alone wouldn't show a mistake.
 */
async function openCartWhileOrdering(context: BrowserContext, address: string) {
  const customer = createCustomer()
  const walk = await startWalk(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  const continueLater = (route: Route) => walk.page.waitForTimeout(1900).then(() => route.continue())
  // continuing the request fails if the page is already closed
  await context.route('**/pedido/listar*', route => continueLater(route).catch(() => undefined))
  const totals = walk.page.waitForResponse(/screen=resumeOrder/)
  await tap(getTopPage(walk.page), 'Finalizar Compra')
  await totals
  await openCart(walk.page)
  await walk.page.locator('[data-page=FinishOrderPage]').waitFor()
  if (!findOrdersOf(customer)[0]?.deliveries[0]?.storeId) return 'no order that is picked up'
}

/**
 * The customer lives far away, and their voucher doesn't cover the freight. During the review, a message leads to another
 * product, where they try a nearer postal code, and then to the cart. The order must still be paid by PIX.
 */
async function tryNearerAddress(context: BrowserContext, address: string) {
  const customer = createCustomer()
  for (const home of findCustomer(customer.codCliente)!.addresses) home.cep = '69010060'
  const voucher = Object.assign(findVoucher('VALE25')!, { owner: customer.codCliente })
  const walk = await startWalk(context, `${address}/produto/1025`, customer.email)
  await applyVoucher(walk, voucher.code)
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
  const [order] = findOrdersOf(customer)
  return order?.payment.type === 'PX' ? findWrongTotal(walk, order) : `paid by ${order?.payment.type ?? 'nothing'}`
}

/**
 * The chosen store has no stock any more, so the app must offer another delivery instead of ordering. The delivery is free too,
 * so the total alone doesn't show the problem.
 */
async function emptyChosenStore(context: BrowserContext, address: string) {
  const customer = createCustomer()
  const walk = await startWalk(context, `${address}/produto/1016`, customer.email)
  await choosePickup(walk)
  await goTo(walk, 'OrderSummaryPage')
  const cart = await findCartOfWalk(walk)
  cart.lostStoreId = cart.delivery.storeId!
  await tap(getTopPage(walk.page), 'Finalizar Compra')
  await tap(walk.page.locator('dialog[open]'), 'Alterar forma de entrega')
  await waitForPage(walk, 'OrderSelectDeliveryPage')
  if (findOrdersOf(customer).length) return 'ordered, but not to be picked up'
}

/** The cart gets a second unit while the app waits for the card's security code. The order must cost what the review shows. */
async function addProductOnSite(context: BrowserContext, address: string) {
  const customer = createCustomer()
  const walk = await startWalk(context, address, customer.email)
  await goTo(walk, 'Paymentpage')
  await tap(getTopPage(walk.page), /\*{4} 1111/)
  await waitForPage(walk, 'SelectInstallmentsPage')
  await getTopPage(walk.page).getByRole('radio').nth(2).check()
  await tap(getTopPage(walk.page), 'Continuar')
  await waitForPage(walk, 'SelectInstallmentsCvvPage')

  const cart = await findCartOfWalk(walk)
  putLine(cart, cart.lines[0]!.product.code, 2, null, null)
  await getTopPage(walk.page).getByLabel('Código de Segurança').fill('123')
  await tap(getTopPage(walk.page), 'Continuar')
  await walk.page.locator('[data-page=SelectInstallmentsCvvPage]').waitFor({ state: 'detached' })
  await goTo(walk, 'FinishOrderPage')
  const [order] = findOrdersOf(customer)
  return order ? findWrongTotal(walk, order) : 'nothing ordered'
}

/** Opens the cart in the same way as a push message. */
const openCart = (page: Page) => page.evaluate(() => postMessage({ push: { action: 'Pagina', name: 'CartPage' } }, '*'))

async function applyVoucher(walk: Walk, code: string) {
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

const findCartOfWalk = async ({ page }: Walk) =>
  findCart(await page.evaluate(() => JSON.parse(localStorage.getItem('cart')!).checkoutId))!

const waitForPage = ({ page }: Walk, name: string) => page.locator(`[data-page=${name}]:not([inert])`).waitFor()

async function startWalk(context: BrowserContext, address: string, email: string): Promise<Walk> {
  const page = await context.newPage()
  await page.goto(address)
  return { page, email, hasProduct: false }
}
