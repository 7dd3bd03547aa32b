import { beforeEach, expect, test, vi } from 'vitest'
import { ProductController } from '#/home/controllers/ProductController'
import { receivedRecords } from '#sandbox/analytics/records'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { changeBuyTogether } from './buyTogether'
import { changeQuantity, lessProduct, moreProduct } from './changeQuantity'
import { createProductPage, fetchProduct, loadPrice } from './fetchProduct'
import { loadProductPage, signIn, startVisit, waitForDialog } from './fixtures'
import { shareProduct } from './shareProduct'

const disc = 1009 // cheaper from 6 and from 12 units
const soldOut = 1003

let notices: string[]

beforeEach(() => {
  notices = startVisit()
})

const similar = (count: number) => ({ results: Array.from({ length: count }, (_, i) => ({ id: i + 1 })) })

test.each([
  ['no connection', () => sandbox.drop(''), 'offline'],
  ['a service in trouble', () => sandbox.answer('product.sandbox', 500), 'failing'],
  ['an unreadable answer', () => sandbox.answer('product.sandbox', 200, '<html>'), 'failing'],
  ['no such product', () => sandbox.answer('product.sandbox', 404), undefined],
])('%s ends the loading, and a retry brings the product', async (_, fail, reason) => {
  fail()
  const page = await loadProductPage(disc)
  expect([page.product, page.failure?.reason]).toEqual([undefined, reason])
  sandbox.heal()
  await fetchProduct(page)
  expect(page).toMatchObject({ product: { productId: disc }, failure: undefined, isLoading: false })
})

test('what stands beside a product may fail without it', async () => {
  sandbox.drop('comprejunto')
  sandbox.drop('schedules.sandbox')
  const page = await loadProductPage(disc)
  expect(page).toMatchObject({ product: { productId: disc }, buyTogetherItems: [], showAttendant: false })
})

test('what goes with the product, and the specialist, stay as they are when they can’t be had anew', async () => {
  const page = await loadProductPage(1010)
  await vi.waitFor(() => expect(page).toMatchObject({ buyTogetherCount: 3, showAttendant: true }))
  changeBuyTogether(page, page.buyTogetherItems[1]!.productId, false)
  const shown = page.buyTogetherItems.map(({ productId }) => productId)
  sandbox.answer('comprejunto', 500)
  sandbox.answer('/showlink', 500)
  const asked = vi.spyOn(sandbox, 'fetch').mockClear()
  await moreProduct(page)
  const questions = () => asked.mock.calls.filter(([{ url }]) => /comprejunto|showlink/.test(url))
  await vi.waitFor(() => expect(questions()).toHaveLength(2))
  for (let turns = 0; turns < 5; turns++) await new Promise(setImmediate)
  expect(page.buyTogetherItems.map(({ productId }) => productId)).toEqual(shown)
  expect(page).toMatchObject({ buyTogetherCount: 2, showAttendant: true })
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
  const page = await loadProductPage(1008)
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
  const page = await loadProductPage(code)
  await vi.waitFor(() => expect(page.product?.similarProducts).toHaveLength(others))
  expect(page.product?.outOfLineSimilar?.id).toBe(above)
})

test('the code of an exclusive price finds its product, and the offer has no companions', async () => {
  const page = await loadProductPage(0, { pplCode: 'TORVALE15' })
  const { cashPrice } = findProduct(1011)!.exclusivePrice!
  expect(page).toMatchObject({ productId: 1011, pplCode: 'TORVALE15', product: { value: cashPrice }, allowedQuantity: 2 })
  await moreProduct(page)
  expect(page).toMatchObject({ quantity: 2, product: { value: cashPrice }, buyTogetherItems: [] })
})

test('an exclusive price that holds no more is told and dropped', async () => {
  const page = await loadProductPage(0, { pplCode: 'VENCEU10' })
  expect(page).toMatchObject({ pplCode: null, product: { value: findProduct(1012)!.cashPrice } })
  expect(notices).toEqual(['✗ Este preço exclusivo não está mais disponível.'])
})

test('each look at a product, and at its price for another quantity, is told to four services at once', async () => {
  const stopListening = new ProductController().listenToProductViews()
  receivedRecords.length = 0
  const page = await loadProductPage(1014)
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(4))
  const told = Object.fromEntries(receivedRecords.map(({ service, record }) => [service, record]))
  const { value, title, categoryName, images, marketplace } = page.product!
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
  await moreProduct(page)
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(8))
  stopListening()
})

test('quick taps end on the last quantity and its price', async () => {
  const page = await loadProductPage(disc)
  const { discountBands } = findProduct(disc)!
  const taps = Array.from({ length: 6 }, () => moreProduct(page))
  expect([page.quantity, page.points]).toEqual([7, 7 * page.product!.points])
  await Promise.all([...taps, lessProduct(page)])
  expect(page).toMatchObject({ quantity: 6, pricedQuantity: 6, product: { value: discountBands[1]!.cashPrice } })
})

test('a price that can not be had leaves quantity and price as they were', async () => {
  const page = await loadProductPage(disc)
  const { product } = page
  sandbox.drop('')
  await moreProduct(page)
  expect(page).toMatchObject({ quantity: 1, product, isLoadingPrice: false })
  expect(notices).toEqual(['✗ Sem conexão com internet'])
})

test('the quantity stays between one and what the store allows', async () => {
  const page = await loadProductPage(1022)
  await lessProduct(page)
  expect(page.quantity).toBe(1)
  await changeQuantity(page, 3)
  void moreProduct(page)
  expect((await waitForDialog()).params).toMatchObject({ title: 'Limite do produto excedido' })
  expect(page.quantity).toBe(3)

  page.product!.stockAllowedSale = 0
  expect(page.allowedQuantity).toBe(1)
})

test('an answer that comes after a newer one, or after the page was closed, changes nothing', async () => {
  const page = await loadProductPage(disc)
  const release = sandbox.hold('qtd=2')
  page.quantity = 2
  const late = loadPrice(page)
  page.quantity = 12
  await loadPrice(page)
  const { product } = page
  await release()
  await late
  expect(page.product).toBe(product)

  const releaseProduct = sandbox.hold(`/produto/${disc}`)
  const closed = createProductPage({ productId: disc })
  closed.dispose()
  await releaseProduct()
  expect(closed.product).toBeUndefined()
})

test('a link shares the exclusive price while it holds, and names the affiliate', async () => {
  const shared: string[] = []
  navigator.share = async ({ text } = {}) => void shared.push(text!)
  const page = await loadProductPage(disc)
  await shareProduct(page)
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  Object.assign(signIn({ codParceiroAfiliado: 'ELISA10' }), { isAffiliate: true })
  await shareProduct(exclusive)
  const { categoryId, subCategoryId, slug } = page.product!
  expect(shared).toEqual([
    `https://www.torvale.sandbox/produto/${disc}/${categoryId}/${subCategoryId}/${slug}`,
    'https://www.torvale.sandbox/ppl/TORVALE15/ELISA10',
  ])
})
