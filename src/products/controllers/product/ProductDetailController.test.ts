import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { arrived } from '#sandbox/analytics/records'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { newVisit, opened, openProduct, signIn } from './forTests'
import { ProductDetailController } from './ProductDetailController'

const disc = 1009 // cheaper from 6 and from 12 units
const soldOut = 1003

let notices: string[]

beforeEach(() => {
  notices = newVisit()
})

const similar = (count: number) => ({ results: Array.from({ length: count }, (_, i) => ({ id: i + 1 })) })

test.each([
  ['no connection', () => sandbox.drop('product.sandbox'), 'Sem internet'],
  ['a service in trouble', () => sandbox.answer('product.sandbox', 500), 'Não foi possível carregar o produto'],
  ['an unreadable answer', () => sandbox.answer('product.sandbox', 200, '<html>'), 'Não foi possível carregar o produto'],
  ['no such product', () => sandbox.answer('product.sandbox', 404), ''],
])('%s ends the loading, and a retry brings the product', async (_, fail, failure) => {
  fail()
  const page = await openProduct(disc)
  expect(page).toMatchObject({ product: undefined, failure })
  sandbox.heal()
  await page.init()
  expect(page).toMatchObject({ product: { productId: disc }, failure: '', isLoading: false })
})

test('what stands beside a product may fail without it', async () => {
  sandbox.drop('comprejunto')
  sandbox.drop('schedules.sandbox')
  const page = await openProduct(disc)
  expect(page).toMatchObject({ product: { productId: disc }, buyTogetherItems: [], showAttendant: false })
})

test.each([
  [4, undefined],
  [
    5,
    {
      productUnavailable: { productId: 1008 },
      similarProduct: { id: 1 },
      similarProducts: [{ id: 2 }, { id: 3 }, { id: 4 }, { id: 5 }],
    },
  ],
])('a product that is gone, with %i similar ones', async (count, unavailable) => {
  sandbox.answer('/similares', 200, similar(count))
  const page = await openProduct(1008)
  expect(page.product).toBeUndefined()
  if (unavailable) expect(page.unavailable).toMatchObject(unavailable)
  else expect(page.unavailable).toBeUndefined()
})

test.each([
  ['sold out', soldOut, 8, 1, 7],
  ['sold out, with too few similar ones', soldOut, 4, undefined, 0],
  ['out of line, with a successor', 1004, 8, 1005, 8],
])('a product that is %s offers others', async (_, code, count, above, others) => {
  sandbox.answer('/similares', 200, similar(count))
  const page = await openProduct(code)
  await vi.waitFor(() => expect(page.product?.similarProducts).toHaveLength(others))
  expect(page.product?.outOfLineSimilar?.id).toBe(above)
})

test('the code of an exclusive price finds its product, and the offer has no companions', async () => {
  const page = await openProduct(0, { pplCode: 'TORVALE15' })
  const { cashPrice } = findProduct(1011)!.exclusivePrice!
  expect(page).toMatchObject({ productId: 1011, pplCode: 'TORVALE15', product: { value: cashPrice }, allowedQuantity: 2 })
  await page.moreProduct()
  expect(page).toMatchObject({ quantity: 2, product: { value: cashPrice }, buyTogetherItems: [] })
})

test('an exclusive price that holds no more is told and dropped', async () => {
  const page = await openProduct(0, { pplCode: 'VENCEU10' })
  expect(page).toMatchObject({ pplCode: null, product: { value: findProduct(1012)!.cashPrice } })
  expect(notices).toEqual(['✗ Este preço exclusivo não está mais disponível.'])
})

test('each look at a product, and at its price for another quantity, is told to four services at once', async () => {
  arrived.length = 0
  const { product, moreProduct } = await openProduct(1014)
  await vi.waitFor(() => expect(arrived).toHaveLength(4))
  const told = Object.fromEntries(arrived.map(({ service, record }) => [service, record]))
  const { value, title, categoryName, images, marketplace } = product!
  expect(told).toMatchObject({
    recommendations: { pid: 1014, price: value, source: 'app', user: { id: '', email: '', allowMailMarketing: false } },
    commerce: {
      name: 'view_item',
      parameters: { currency: 'BRL', value, items: [{ item_id: '1014', item_name: title, item_category: categoryName }] },
    },
    events: {
      event: 'ProductView',
      properties: { 'Codigo do produto': '1014', Seller: marketplace!.companyName, produto_outlet: false },
    },
    engagement: { event: 'visitProduct', product: { id: '1014', image: images[0], price: value } },
  })
  await moreProduct()
  await vi.waitFor(() => expect(arrived).toHaveLength(8))
})

test('quick taps end on the last quantity and its price', async () => {
  const page = await openProduct(disc)
  const { discountBands } = findProduct(disc)!
  const taps = Array.from({ length: 6 }, () => page.moreProduct())
  expect([page.quantity, page.points]).toEqual([7, 7 * page.product!.points])
  await Promise.all([...taps, page.lessProduct()])
  expect(page).toMatchObject({ quantity: 6, pricedQuantity: 6, product: { value: discountBands[1]!.cashPrice } })
})

test('a price that can not be had leaves quantity and price as they were', async () => {
  const page = await openProduct(disc)
  const { product } = page
  sandbox.drop('product.sandbox')
  await page.moreProduct()
  expect(page).toMatchObject({ quantity: 1, product, isPricing: false })
  expect(notices).toEqual(['✗ Sem conexão com internet'])
})

test('the quantity stays between one and what the store allows', async () => {
  const page = await openProduct(1022)
  await page.lessProduct()
  expect(page.quantity).toBe(1)
  await page.changeQuantity(3)
  void page.moreProduct()
  expect((await opened()).params).toMatchObject({ title: 'Limite do produto excedido' })
  expect(page.quantity).toBe(3)

  page.product!.stockAllowedSale = 0
  expect(page.allowedQuantity).toBe(1)
})

test('an answer that comes after a newer one, or after the page was closed, changes nothing', async () => {
  const page = await openProduct(disc)
  sandbox.delay('qtd=2', 30)
  const late = page.fetchProduct({ load: false, qtd: 2 })
  await page.fetchProduct({ load: false, qtd: 12 })
  const { product } = page
  await late
  expect(page.product).toBe(product)

  const closed = new ProductDetailController({ productId: disc })
  closed.dispose()
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(closed.product).toBeUndefined()
})

test.each([
  ['a person', { tipoPessoa: 'F' }, '', '01310-100'],
  ['a company', { tipoPessoa: 'J' }, '', '13015-904'],
  ['who has asked for another place before', {}, '80020310', '80020-310'],
])('the postal code of %s stands in the field; what was typed stays', async (_, json, simulated, shown) => {
  const user = signIn(json)
  user.addresses = [{ isMain: true, zipCode: '01310100' }] as typeof user.addresses
  user.companies = [{ isMain: true, address: { zipCode: '13015904' } }] as typeof user.companies
  scope.checkoutController.zipCodeShippingSimulator = simulated
  const page = await openProduct(disc)
  expect(page.zipCode.value).toBe(shown)
  page.zipCode.value = '2'
  await page.init()
  expect(page.zipCode.value).toBe('2')
})

test('the postal code of a customer who comes after the product is there too, and leaves with them', async () => {
  const page = await openProduct(disc)
  expect(page.zipCode.value).toBe('')
  const user = signIn({})
  user.addresses = [{ isMain: true, zipCode: '01310100' }] as typeof user.addresses
  scope.userController.notifyListeners()
  expect(page.zipCode.value).toBe('01310-100')
  scope.userController.user = undefined
  scope.userController.notifyListeners()
  expect(page.zipCode.value).toBe('')
})

test('a link shares the exclusive price while it holds, and names the affiliate', async () => {
  const shared: string[] = []
  navigator.share = async ({ text } = {}) => void shared.push(text!)
  const page = await openProduct(disc)
  await page.shareProduct()
  const exclusive = await openProduct(0, { pplCode: 'TORVALE15' })
  Object.assign(signIn({ codParceiroAfiliado: 'ELISA10' }), { isAffiliate: true })
  await exclusive.shareProduct()
  const { categoryId, subCategoryId, slug } = page.product!
  expect(shared).toEqual([
    `https://www.torvale.sandbox/produto/${disc}/${categoryId}/${subCategoryId}/${slug}`,
    'https://www.torvale.sandbox/ppl/TORVALE15/ELISA10',
  ])
})

test.each([
  ['  ', '', 'Preencha os campos!'],
  ['', 'ana@torvale.com', 'Preencha o nome!'],
  ['Ana', '  ', 'Preencha o e-mail!'],
  ['Ana', 'ana@torvale', 'Informe um e-mail válido!'],
])('the alert for a sold-out product with "%s" and "%s" asks for more', async (name, email, message) => {
  const page = await openProduct(soldOut)
  Object.assign(page.alertName, { value: name })
  Object.assign(page.alertEmail, { value: email })
  await page.saveReceiveOffers()
  expect(page).toMatchObject({ alertErrorMessage: message, isSavingStockAlert: false })
})

test('the alert keeps what was typed until the store has taken it', async () => {
  const page = await openProduct(soldOut)
  page.alertName.value = ' Ana '
  page.alertEmail.value = 'ana@torvale.com'
  sandbox.drop('/aviseme')
  await page.saveReceiveOffers()
  expect([page.alertName.value, page.isBusy, notices]).toEqual([' Ana ', false, ['✗ Falha ao enviar. Tente novamente']])
  sandbox.heal()
  await page.saveReceiveOffers()
  expect([page.alertName.value, page.alertEmail.value]).toEqual(['', ''])
  expect(notices[1]).toMatch(/^✓ Assim que o produto estiver/)
})
