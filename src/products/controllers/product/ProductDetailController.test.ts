/*
 * Tests the state behind a product's page together with the functions that load it, change its
 * quantity, handle "Compre junto" and share its link. Each test opens a page against a simulated
 * store, often changes what that store answers with `drop`, `answer` or `hold`, and then checks
 * the fields of the page. The app and the collected notices are reset before each test. The tests
 * on overlapping requests start calls without awaiting them, so the order of their lines matters.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ProductController } from '#/home/controllers/ProductController'
import { receivedRecords } from '#sandbox/analytics/records'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { changeBuyTogether } from './buyTogether'
import { lessProduct, moreProduct, setQuantityAndLoadPrice } from './changeQuantity'
import { createControllerAndLoadProduct, fetchProduct, reloadProductOrGetError } from './fetchProduct'
import { loadProductPage, resetAppAndCollectNotices, signIn, waitForDialog } from './fixtures'
import { shareProduct } from './shareProduct'

const disc = 1009 // cheaper from 6 and from 12 units
const soldOut = 1003

let notices: string[]

beforeEach(() => {
  notices = resetAppAndCollectNotices()
})

const similar = (count: number) => ({ results: Array.from({ length: count }, (_, i) => ({ id: i + 1 })) })

// The last column is the expected reason of the failure. A product that doesn't exist (404) isn't
// a failure: the page then has neither a product nor a reason.
test.each([
  ['no network', () => sandbox.drop(''), 'offline'],
  ['a failing service', () => sandbox.answer('product.sandbox', 500), 'failing'],
  ['an unreadable answer', () => sandbox.answer('product.sandbox', 200, '<html>'), 'failing'],
  ['no such product', () => sandbox.answer('product.sandbox', 404), undefined],
])('%s ends the loading, and a retry loads the product', async (_, fail, reason) => {
  fail()
  const page = await loadProductPage(disc)
  expect([page.product, page.failure?.reason]).toEqual([undefined, reason])
  sandbox.heal()
  await fetchProduct(page)
  expect(page).toMatchObject({ product: { productId: disc }, failure: undefined, isLoading: false })
})

test('the product is shown even if "Compre junto" and the specialists can’t be loaded', async () => {
  sandbox.drop('comprejunto')
  sandbox.drop('schedules.sandbox')
  const page = await loadProductPage(disc)
  expect(page).toMatchObject({ product: { productId: disc }, buyTogetherItems: [], showAttendant: false })
})

test('"Compre junto" and the specialist stay as they are if they can’t be loaded again', async () => {
  const page = await loadProductPage(1010)
  await vi.waitFor(() => expect(page).toMatchObject({ buyTogetherCount: 3, showAttendant: true }))
  // Unticking the second of three items leaves 2, so a reload that reset the offer would show up
  // as 3 or 0.
  changeBuyTogether(page, page.buyTogetherItems[1]!.productId, false)
  const shownIds = page.buyTogetherItems.map(({ productId }) => productId)
  sandbox.answer('comprejunto', 500)
  sandbox.answer('/showlink', 500)
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  await moreProduct(page)
  const getRequests = () => fetch.mock.calls.filter(([{ url }]) => /comprejunto|showlink/.test(url))
  // Without this wait the checks below could pass before the two failing requests have even been
  // sent.
  await vi.waitFor(() => expect(getRequests()).toHaveLength(2))
  // give the page time to handle both answers
  for (let i = 0; i < 5; i++) await new Promise(setImmediate)
  expect(page.buyTogetherItems.map(({ productId }) => productId)).toEqual(shownIds)
  expect(page).toMatchObject({ buyTogetherCount: 2, showAttendant: true })
})

// Five similar products are enough to set `unavailable`: id 1 becomes the main suggestion and ids
// 2 to 5 the others. With four it stays undefined, and so does the product.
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
])('a product that the store no longer sells, with %i similar ones', async (count, unavailable) => {
  sandbox.answer('/similares', 200, similar(count))
  const page = await loadProductPage(1008)
  expect(page.product).toBeUndefined()
  if (unavailable) expect(page.unavailable).toMatchObject(unavailable)
  else expect(page.unavailable).toBeUndefined()
})

// The numbers after the code are the similar products in the answer, the id of the expected main
// suggestion and the expected count of others. A sold-out product takes the first similar one as
// its suggestion, so 8 leave 7. The successor 1005 isn't taken from that list, so all 8 remain.
test.each([
  ['sold out', soldOut, 8, 1, 7],
  ['sold out, with too few similar ones', soldOut, 4, undefined, 0],
  ['discontinued, with a successor', 1004, 8, 1005, 8],
])('the page offers other products instead of one that is %s', async (_, code, count, firstId, otherCount) => {
  sandbox.answer('/similares', 200, similar(count))
  const page = await loadProductPage(code)
  await vi.waitFor(() => expect(page.product?.similarProducts).toHaveLength(otherCount))
  expect(page.product?.outOfLineSimilar?.id).toBe(firstId)
})

test('a product is found by the code of its exclusive price, and has no "Compre junto" then', async () => {
  const page = await loadProductPage(0, { pplCode: 'TORVALE15' })
  const { cashPrice } = findProduct(1011)!.exclusivePrice!
  expect(page).toMatchObject({ productId: 1011, pplCode: 'TORVALE15', product: { value: cashPrice }, allowedQuantity: 2 })
  // This reaches the allowed 2 units, and the exclusive price must stay the same.
  await moreProduct(page)
  expect(page).toMatchObject({ quantity: 2, product: { value: cashPrice }, buyTogetherItems: [] })
})

test('the store learns which partner has shared the link to an exclusive price', async () => {
  // mockClear empties the recorded calls, so that `calls[0]` is the first request of this page.
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  await loadProductPage(0, { pplCode: 'TORVALE15', partner: 'ELISA6' })
  expect(fetch.mock.calls[0]![0].url).toContain('ppl=TORVALE15&parceiro=ELISA6')
})

test('if an exclusive price has ended, a notice says so and the page shows the regular price', async () => {
  const page = await loadProductPage(0, { pplCode: 'VENCEU10' })
  expect(page).toMatchObject({ pplCode: null, product: { value: findProduct(1012)!.cashPrice } })
  expect(notices).toEqual(['✗ Este preço exclusivo não está mais disponível.'])
})

test('each view of a product, and of its price for another quantity, is reported to four services', async () => {
  const stopListening = new ProductController().startReportingProductViews()
  // Emptied in place, because an imported binding can't be assigned a new array.
  receivedRecords.length = 0
  const page = await loadProductPage(1014)
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(4))
  // Keyed by service, so the order in which the four records arrive doesn't matter.
  const reports = Object.fromEntries(receivedRecords.map(({ service, record }) => [service, record]))
  const { value, title, categoryName, images, marketplace } = page.product!
  expect(reports).toMatchObject({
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
  // Four records for the first view plus four for the price of 2 units.
  await vi.waitFor(() => expect(receivedRecords).toHaveLength(8))
  stopListening()
})

test('after quick taps the page shows the last quantity and the price for it', async () => {
  const page = await loadProductPage(disc)
  const { discountBands } = findProduct(disc)!
  // The six taps start without waiting for each other: 1 + 6 gives 7 at once, and the points
  // follow before any new price has arrived.
  const taps = Array.from({ length: 6 }, () => moreProduct(page))
  expect([page.quantity, page.points]).toEqual([7, 7 * page.product!.points])
  // One step back ends at 6 units, which must get the price of the band at index 1.
  await Promise.all([...taps, lessProduct(page)])
  expect(page).toMatchObject({ quantity: 6, pricedQuantity: 6, product: { value: discountBands[1]!.cashPrice } })
})

test('if the price for a new quantity can’t be loaded, the old quantity and price come back', async () => {
  const page = await loadProductPage(disc)
  const { product } = page
  sandbox.drop('')
  await moreProduct(page)
  expect(page).toMatchObject({ quantity: 1, product, isLoadingPrice: false })
  expect(notices).toEqual(['✗ Sem conexão com internet'])
})

test('if a price can’t be loaded after the quantity has changed again, the newer quantity stays', async () => {
  const page = await loadProductPage(disc)
  // Only the price for 2 units fails. By then the quantity is 3, so the failure must neither
  // restore 1 nor show a notice.
  sandbox.answer('qtd=2', 500)
  await Promise.all([moreProduct(page), moreProduct(page)])
  expect(page).toMatchObject({ quantity: 3, pricedQuantity: 3 })
  expect(notices).toEqual([])
})

test('the quantity stays between one and what the store allows', async () => {
  const page = await loadProductPage(1022)
  await lessProduct(page)
  expect(page.quantity).toBe(1)
  // Three is the limit of this product, so the next tap must open the dialog and leave the
  // quantity alone.
  await setQuantityAndLoadPrice(page, 3)
  void moreProduct(page)
  expect((await waitForDialog()).params).toMatchObject({ title: 'Limite do produto excedido' })
  expect(page.quantity).toBe(3)

  // Even if the store allows 0, Math.max in `allowedQuantity` keeps the limit at 1.
  page.product!.stockAllowedSale = 0
  expect(page.allowedQuantity).toBe(1)
})

test('an answer is ignored if a newer one has arrived, or if the page has been closed', async () => {
  const page = await loadProductPage(disc)
  // Holds back the answer for 2 units until the one for 12 has been applied.
  const release = sandbox.hold('qtd=2')
  page.quantity = 2
  const slowLoad = reloadProductOrGetError(page)
  page.quantity = 12
  await reloadProductOrGetError(page)
  const { product } = page
  await release()
  // Awaited so that the old answer has been handled before the check; `toBe` then demands the very
  // same object, not an equal one.
  await slowLoad
  expect(page.product).toBe(product)

  const releaseProduct = sandbox.hold(`/produto/${disc}`)
  // Returns the controller while its product is still held back, so the page can be closed before
  // the answer.
  const closedPage = createControllerAndLoadProduct({ productId: disc })
  closedPage.dispose()
  await releaseProduct()
  expect(closedPage.product).toBeUndefined()
})

test('a shared link contains the code of a valid exclusive price, and that of an affiliate', async () => {
  const links: string[] = []
  navigator.share = async ({ text } = {}) => void links.push(text!)
  const page = await loadProductPage(disc)
  await shareProduct(page)
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  // Signing in comes after the first share, so the plain link is made without an account; the
  // exclusive one ends with the affiliate's code.
  Object.assign(signIn({ codParceiroAfiliado: 'ELISA10' }), { isAffiliate: true })
  await shareProduct(exclusive)
  const { categoryId, subCategoryId, slug } = page.product!
  expect(links).toEqual([
    `https://www.torvale.sandbox/produto/${disc}/${categoryId}/${subCategoryId}/${slug}`,
    'https://www.torvale.sandbox/ppl/TORVALE15/ELISA10',
  ])
})
