import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { dialogs } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { addCartShowcase } from './addCartShowcase'
import { addToCart, verifyVolts } from './addToCart'
import { addToCartBuyTogether, changeBuyTogether } from './buyTogether'
import { changeQuantity, moreProduct } from './changeQuantity'
import { fetchAndAddToCart } from './fetchAndAddToCart'
import { getCartQuantities, loadProductPage, startVisit, waitForDialog } from './fixtures'
import { selectWarranty } from './selectWarranty'

const drill = 1001 // comes in two voltages
const disc = 1009 // cheaper from 6 and from 12 units
const hammer = 1015
const level = 1022 // three left, three for each customer
const washer = 1010
/** Of a card: whether it still holds doesn't matter here. */
const price = 9.9

const failure = '✗ Falha ao adicionar produto no carrinho'

let notices: string[]

beforeEach(() => {
  notices = startVisit()
})

test('a double tap adds once, and the sheet confirms it at once', async () => {
  const page = await loadProductPage(hammer)
  sandbox.delay('/recomendacoes', 60_000)
  await Promise.all([verifyVolts(page), verifyVolts(page)])
  expect(getCartQuantities()).toEqual([[hammer, 1]])
  const sheet = await waitForDialog()
  expect(sheet).toMatchObject({ kind: 'sheet', params: { product: { productId: hammer }, qtdProducts: undefined } })
  expect(page).toMatchObject({ isAddingToCart: false, isCartSheetOpen: true })
  sheet.close()
  await vi.waitFor(() => expect(page.isCartSheetOpen).toBe(false))
})

test.each([
  ['no connection', () => sandbox.drop('checkout.sandbox')],
  ['no cart', () => sandbox.answer('/carrinho/persistir', 500)],
  [
    'a refusal',
    () => sandbox.answer('POST https://checkout.sandbox/carrinho/produto', 200, { results: { message: 'Sem estoque' } }),
  ],
  ['an unreadable answer', () => sandbox.answer('/carrinho/produto', 200, '<html>')],
])('%s is told, and the next tap may try again', async (_, fail) => {
  const page = await loadProductPage(hammer)
  fail()
  expect(await addToCart(page)).toBe(false)
  expect(notices).toEqual([failure])
  expect(page.isBusy).toBe(false)
  expect(getCartQuantities()).toEqual([])
  sandbox.heal()
  expect(await addToCart(page)).toBe(true)
  expect(getCartQuantities()).toEqual([[hammer, 1]])
})

test('a machine of two voltages is bought only after a yes', async () => {
  const page = await loadProductPage(drill)
  void verifyVolts(page)
  void verifyVolts(page)
  const question = await waitForDialog()
  expect(question.params).toEqual({ voltage: '110' })
  question.close()
  await vi.waitFor(() => expect(page.isBusy).toBe(false))
  expect(getCartQuantities()).toEqual([])

  const bought = verifyVolts(page)
  ;(await waitForDialog()).close(true)
  await bought
  expect(getCartQuantities()).toEqual([[drill, 1]])
})

test('warranty and exclusive price go into the cart with the product', async () => {
  const page = await loadProductPage(washer)
  const [, twoYears] = page.product!.guarantees
  selectWarranty(page, twoYears!.idGarantia)
  await addToCart(page)
  expect(scope.checkoutController).toMatchObject({
    warrantyOfferAnswered: true,
    cartProducts: [{ idProduct: washer, idWarranty: twoYears!.idGarantia, ppl: null }],
  })
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(exclusive)
  expect(scope.checkoutController.cartProducts[1]).toMatchObject({ idProduct: 1011, ppl: 'TORVALE15' })
})

test('one more unit keeps the price code and the warranty of the line, until another warranty is ticked, or none', async () => {
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(exclusive)
  const { productId } = exclusive
  await addToCart(await loadProductPage(productId))
  expect(scope.checkoutController.cartProducts).toMatchObject([{ idProduct: productId, quantity: 2, ppl: 'TORVALE15' }])

  const page = await loadProductPage(washer)
  const [oneYear, twoYears] = page.product!.guarantees
  const line = () => scope.checkoutController.cartProducts[1]
  selectWarranty(page, twoYears!.idGarantia)
  await addToCart(page)
  await addToCart(await loadProductPage(washer))
  expect(line()).toMatchObject({ quantity: 2, idWarranty: twoYears!.idGarantia })
  selectWarranty(page, oneYear!.idGarantia)
  await addToCart(page)
  expect(line()).toMatchObject({ quantity: 3, idWarranty: oneYear!.idGarantia })
  selectWarranty(page, 0)
  await addToCart(page)
  expect(line()).toMatchObject({ quantity: 4, idWarranty: 0 })
})

test('who holds the most of an exclusive price learns that it is the limit, on whatever page, and when the price is over may have more', async () => {
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  const { productId } = exclusive
  await changeQuantity(exclusive, 2)
  await addToCart(exclusive)
  ;(await waitForDialog()).close()
  const ordinary = await loadProductPage(productId)
  expect(await addToCart(ordinary)).toBe(false)
  expect((await waitForDialog()).params).toMatchObject({ text: expect.stringMatching(/^Limite do produto excedido/) })
  expect(getCartQuantities()).toEqual([[productId, 2]])
  dialogs.list = []

  const { exclusivePrice } = findProduct(productId)!
  const { hoursLeft } = exclusivePrice!
  exclusivePrice!.hoursLeft = -1
  await changeQuantity(ordinary, 1)
  await addToCart(ordinary)
  exclusivePrice!.hoursLeft = hoursLeft
  expect(scope.checkoutController.cartProducts).toMatchObject([{ quantity: 3, ppl: null }])
})

test('an exclusive price whose limit the service no longer tells is no limit of 0', async () => {
  const { productId } = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(await loadProductPage(0, { pplCode: 'TORVALE15' }))
  const ordinary = await loadProductPage(productId)
  sandbox.answer('ppl=TORVALE15', 200, { results: { id: productId, precoPorLink: { ativo: true } } })
  expect(await addToCart(ordinary)).toBe(true)
  expect(getCartQuantities()).toEqual([[productId, 2]])
})

test('what is in the cart already is topped up, as far as the store allows', async () => {
  const page = await loadProductPage(level)
  await moreProduct(page)
  await addToCart(page)
  ;(await waitForDialog()).close()
  expect(getCartQuantities()).toEqual([[level, 2]])

  expect(await addToCart(page)).toBe(false)
  expect(getCartQuantities()).toEqual([[level, 3]])
  expect(page.quantity).toBe(3)
  expect((await waitForDialog()).params).toEqual({
    text: 'Limite do produto excedido, a maior quantidade possível para compra foi definida no seu carrinho.',
  })
  dialogs.list = []

  sandbox.drop('/carrinho/produto')
  await addToCart(page)
  expect(notices).toEqual([failure])
  expect(dialogs.list).toEqual([])
})

test('who has left the page meanwhile gets a short notice', async () => {
  void push('ProductDetailPage', { productId: hammer })
  const page = await loadProductPage(hammer)
  sandbox.delay('/carrinho/produto', 20)
  const added = addToCart(page)
  void push('CartPage')
  expect(await added).toBe(true)
  expect(notices).toEqual(['✓ Adicionado ao carrinho'])
  expect(dialogs.list).toEqual([])
})

test('a card adds one unit and says how it went', async () => {
  const top = stack.top
  expect(await fetchAndAddToCart(hammer, price)).toBe(true)
  expect(await fetchAndAddToCart(hammer, price)).toBe(true)
  expect(getCartQuantities()).toEqual([[hammer, 2]])
  expect([stack.top, dialogs.list, notices]).toEqual([top, [], []])
})

test.each([
  ['the product is gone', 1007, () => undefined],
  ['the product can not be asked for', hammer, () => sandbox.drop('product.sandbox')],
  ['the cart refuses it', hammer, () => sandbox.answer('/carrinho/produto', 500)],
])('a card says so when %s, and stays where it is', async (_, code, fail) => {
  const top = stack.top
  fail()
  expect(await fetchAndAddToCart(code, price)).toBe(false)
  expect(notices).toEqual([failure])
  expect([stack.top, getCartQuantities()]).toEqual([top, []])
})

test('a card leaves the choice of a voltage to the product page', async () => {
  expect(await fetchAndAddToCart(drill, price)).toBe(false)
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: drill } })
  expect(getCartQuantities()).toEqual([])
})

test('it calls nobody back who has gone on meanwhile', async () => {
  const isAdded = fetchAndAddToCart(drill, price)
  void push('CartPage')
  expect(await isAdded).toBe(false)
  expect(stack.top?.name).toBe('CartPage')
  expect(notices).toEqual([failure])
})

test('bought together comes one unit of each, at the price of one, whatever quantity the page shows', async () => {
  const page = await loadProductPage(disc)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(3))
  const [, first, second] = page.buyTogetherItems
  expect(page.buyTogetherTotal).toBeCloseTo(page.product!.value + first!.value + second!.value)
  changeBuyTogether(page, second!.productId, false)
  expect([page.buyTogetherCount, page.buyTogetherTotal]).toEqual([2, page.product!.value + first!.value])

  const { buyTogetherTotal } = page
  await changeQuantity(page, 12)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(2))
  expect(page.buyTogetherTotal).toBe(buyTogetherTotal)
  await addToCartBuyTogether(page)
  expect(getCartQuantities()).toEqual([
    [disc, 1],
    [first!.productId, 1],
  ])
  expect((await waitForDialog()).params).toMatchObject({ qtdProducts: 2 })
})

test('of companions that are not to be had the customer learns how many', async () => {
  const page = await loadProductPage(hammer)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(3))
  const companion = findProduct(page.buyTogetherItems[1]!.productId)!
  const { stock } = companion
  companion.stock = 0
  await addToCartBuyTogether(page)
  companion.stock = stock
  expect((await waitForDialog()).params).toEqual({ text: '1 produto não foi adicionado no carrinho' })
  dialogs.list = []

  sandbox.drop('checkout.sandbox')
  await addToCartBuyTogether(page)
  expect(notices).toEqual(['✗ Falha ao adicionar produtos no carrinho'])
  expect(page.isBusy).toBe(false)
})

test('a recommended product that the cart refuses can be tapped again', async () => {
  const product = {
    id: hammer,
    name: 'Martelo',
    image: '',
    price: 1,
    volts: '',
    category: '',
    subCategory: '',
    brand: '',
    sellingPrice: 1,
  }
  sandbox.answer('/carrinho/produto', 500)
  expect(await addCartShowcase(product)).toBe(false)
  expect(notices).toEqual([failure])
  sandbox.heal()
  expect([await addCartShowcase(product), await addCartShowcase(product)]).toEqual([true, true])
  expect(getCartQuantities()).toEqual([[hammer, 2]])
})
