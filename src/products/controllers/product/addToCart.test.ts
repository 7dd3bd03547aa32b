/*
 * Runs the ways into the cart (product page, a tap before loading has ended, a card, "Compre
 * junto", a recommended product) against simulated services. Most tests load a page controller,
 * disturb the sandbox or the page stack, tap, and then compare the cart, the notices and the open
 * dialogs. The cart, the stack and `dialogs.list` are shared by the whole app, so they are reset
 * before each test. Within a test, a dialog that has been checked must be closed or cleared before
 * the next one is awaited.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { dialogs } from '#/routes/dialogs'
import { pop, push, stack } from '#/routes/stack'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { addCartShowcase } from './addCartShowcase'
import { addToCart, verifyVolts } from './addToCart'
import { addToCartWhenLoaded } from './addToCartWhenLoaded'
import { addToCartBuyTogether, changeBuyTogether } from './buyTogether'
import { moreProduct, setQuantityAndLoadPrice } from './changeQuantity'
import { fetchAndAddToCart } from './fetchAndAddToCart'
import { createControllerAndLoadProduct } from './fetchProduct'
import { getCartQuantities, loadProductPage, resetAppAndCollectNotices, waitForDialog } from './fixtures'
import { selectWarranty } from './selectWarranty'

const drill = 1001 // comes in two voltages
const disc = 1009 // cheaper from 6 and from 12 units
/**
 * Has no voltage to confirm, so `verifyVolts` adds it without opening a dialog.
 */
const hammer = 1015
const level = 1022 // three left, three for each customer
const washer = 1010
/** The price on a card. It needn't be the current one here. */
const cardPrice = 9.9

/**
 * The controllers pass the text without the mark. The collected notices carry ✗ for an error and ✓
 * for a success, so a test also checks which kind was shown.
 */
const failure = '✗ Falha ao adicionar produto no carrinho'

const openCart = () => void push('CartPage')

let notices: string[]

beforeEach(() => {
  notices = resetAppAndCollectNotices()
})

test('a double tap adds one unit, and the sheet confirms it before the recommendations are loaded', async () => {
  const page = await loadProductPage(hammer)
  // Far longer than the test may take, so the sheet can only appear in time if it doesn't wait for
  // this answer.
  sandbox.delay('/recomendacoes', 60_000)
  // Both calls start before either has finished. The second must end at `isBusy` in `verifyVolts`
  // or at the flag in `addToCart`; otherwise the cart would contain 2 units.
  await Promise.all([verifyVolts(page), verifyVolts(page)])
  expect(getCartQuantities()).toEqual([[hammer, 1]])
  const sheet = await waitForDialog()
  // `addToCart` passes no count to the sheet, so `qtdProducts` is undefined here. "Compre junto"
  // does pass one.
  expect(sheet).toMatchObject({ kind: 'sheet', params: { product: { productId: hammer }, qtdProducts: undefined } })
  expect(page).toMatchObject({ isAddingToCart: false, isCartSheetOpen: true })
  sheet.close()
  await vi.waitFor(() => expect(page.isCartSheetOpen).toBe(false))
})

// Each row has a way to make adding fail and the notice for it. The refusal has status 200 and its
// own message, which replaces the default text; the other rows give no reason, so the default is
// shown.
test.each([
  ['no connection', () => sandbox.drop('checkout.sandbox'), failure],
  ['no cart', () => sandbox.answer('/carrinho/persistir', 500), failure],
  [
    'a refusal',
    () => sandbox.answer('POST https://checkout.sandbox/carrinho/produto', 200, { results: { message: 'Sem estoque' } }),
    '✗ Sem estoque',
  ],
  ['an unreadable answer', () => sandbox.answer('/carrinho/produto', 200, '<html>'), failure],
])('after %s the customer sees a notice, and can try again', async (_, fail, notice) => {
  // The page is loaded before the disturbance starts, so that the adding fails and not the
  // loading.
  const page = await loadProductPage(hammer)
  fail()
  expect(await addToCart(page)).toBe(false)
  expect(notices).toEqual([notice])
  expect(page.isBusy).toBe(false)
  expect(getCartQuantities()).toEqual([])
  // The second attempt uses the same page. It would return false without a request if the first
  // failure had left the page flagged as adding.
  sandbox.heal()
  expect(await addToCart(page)).toBe(true)
  expect(getCartQuantities()).toEqual([[hammer, 1]])
})

test('a product with two voltages is added only after the customer has confirmed the voltage', async () => {
  const page = await loadProductPage(drill)
  // Not awaited, because `verifyVolts` waits for an answer to the dialog, which is given further
  // down. Awaiting it here would block the test.
  void verifyVolts(page)
  void verifyVolts(page)
  const dialog = await waitForDialog()
  expect(dialog.params).toEqual({ voltage: '110' })
  // Closing without a value counts as "not confirmed", so `verifyVolts` returns before it reaches
  // `addToCart`.
  dialog.close()
  await vi.waitFor(() => expect(page.isBusy).toBe(false))
  expect(getCartQuantities()).toEqual([])

  // The promise is kept and awaited after `close(true)`, since the purchase can't end before the
  // dialog has its answer.
  const purchase = verifyVolts(page)
  ;(await waitForDialog()).close(true)
  await purchase
  expect(getCartQuantities()).toEqual([[drill, 1]])
})

test('a product is added with its extended warranty and its exclusive price', async () => {
  const page = await loadProductPage(washer)
  const [, twoYears] = page.product!.guarantees
  selectWarranty(page, twoYears!.idGarantia)
  await addToCart(page)
  expect(scope.checkoutController).toMatchObject({
    warrantyOfferAnswered: true,
    cartProducts: [{ idProduct: washer, idWarranty: twoYears!.idGarantia, ppl: null }],
  })
  // The product code is 0 here: the price code alone leads to the product, which turns out to be
  // 1011 in the cart.
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(exclusive)
  expect(scope.checkoutController.cartProducts[1]).toMatchObject({ idProduct: 1011, ppl: 'TORVALE15' })
})

test('more units keep the price code and the warranty in the cart, unless the customer selects another warranty', async () => {
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(exclusive)
  const { productId } = exclusive
  // This page has no price code, so `addUnitsToCart` takes the code from the existing cart line: 1
  // + 1 = 2 units, still with TORVALE15.
  await addToCart(await loadProductPage(productId))
  expect(scope.checkoutController.cartProducts).toMatchObject([{ idProduct: productId, quantity: 2, ppl: 'TORVALE15' }])

  const page = await loadProductPage(washer)
  const [oneYear, twoYears] = page.product!.guarantees
  // A function, so that each check reads the cart as it is then. Index 1 is the washer, because
  // the exclusive product was added first.
  const line = () => scope.checkoutController.cartProducts[1]
  selectWarranty(page, twoYears!.idGarantia)
  await addToCart(page)
  // A newly loaded page has no selected warranty. It passes undefined, and the line keeps the two
  // years that it already has.
  await addToCart(await loadProductPage(washer))
  expect(line()).toMatchObject({ quantity: 2, idWarranty: twoYears!.idGarantia })
  selectWarranty(page, oneYear!.idGarantia)
  await addToCart(page)
  expect(line()).toMatchObject({ quantity: 3, idWarranty: oneYear!.idGarantia })
  // 0 is a real selection, meaning no warranty. `addUnitsToCart` uses `??`, which lets 0 through;
  // with `||` the old warranty would come back.
  selectWarranty(page, 0)
  await addToCart(page)
  expect(line()).toMatchObject({ quantity: 4, idWarranty: 0 })
})

test('an exclusive price in the cart limits the quantity on all pages, until that price has ended', async () => {
  const exclusive = await loadProductPage(0, { pplCode: 'TORVALE15' })
  const { productId } = exclusive
  await setQuantityAndLoadPrice(exclusive, 2)
  await addToCart(exclusive)
  ;(await waitForDialog()).close()
  const ordinary = await loadProductPage(productId)
  // The cart has 2 units at the exclusive price, whose limit is 2. The ordinary page asks for 1
  // more, and 3 > 2, so the cart stays at 2 and the call returns false.
  expect(await addToCart(ordinary)).toBe(false)
  expect((await waitForDialog()).params).toMatchObject({ text: expect.stringMatching(/^Limite do produto excedido/) })
  expect(getCartQuantities()).toEqual([[productId, 2]])
  dialogs.list = []

  const { exclusivePrice } = findProduct(productId)!
  const { hoursLeft } = exclusivePrice!
  // Makes the offer end while its code is still in the cart. The catalogue is shared with other
  // tests, so the old value is put back below.
  exclusivePrice!.hoursLeft = -1
  // The refused attempt has set the page's quantity to the 2 units in the cart. Without this step,
  // 2 more would be added instead of 1.
  await setQuantityAndLoadPrice(ordinary, 1)
  await addToCart(ordinary)
  exclusivePrice!.hoursLeft = hoursLeft
  // The ended offer no longer limits anything, so 2 + 1 = 3 units fit, and the line loses its
  // price code.
  expect(scope.checkoutController.cartProducts).toMatchObject([{ quantity: 3, ppl: null }])
})

test('if the service sends no limit for an exclusive price, the quantity isn’t limited to 0', async () => {
  const { productId } = await loadProductPage(0, { pplCode: 'TORVALE15' })
  await addToCart(await loadProductPage(0, { pplCode: 'TORVALE15' }))
  const ordinary = await loadProductPage(productId)
  // Set after both pages have loaded, so it answers the request that `addUnitsToCart` makes for
  // the offer in the cart. Without a usable limit there, `||` falls back to the limit of the page.
  sandbox.answer('ppl=TORVALE15', 200, { results: { id: productId, precoPorLink: { ativo: true } } })
  expect(await addToCart(ordinary)).toBe(true)
  expect(getCartQuantities()).toEqual([[productId, 2]])
})

test('units are added to those in the cart, up to the limit of the store', async () => {
  const page = await loadProductPage(level)
  await moreProduct(page)
  await addToCart(page)
  ;(await waitForDialog()).close()
  expect(getCartQuantities()).toEqual([[level, 2]])

  // The page still has quantity 2, so 2 + 2 = 4 exceeds the limit of 3. The cart is set to 3, and
  // the page then takes over that quantity.
  expect(await addToCart(page)).toBe(false)
  expect(getCartQuantities()).toEqual([[level, 3]])
  expect(page.quantity).toBe(3)
  expect((await waitForDialog()).params).toEqual({
    text: 'Limite do produto excedido, a maior quantidade possível para compra foi definida no seu carrinho.',
  })
  dialogs.list = []

  // This attempt exceeds the limit again, but the request fails too. A failure is handled before
  // the limit, so the customer gets the notice and not the dialog.
  sandbox.drop('/carrinho/produto')
  await addToCart(page)
  expect(notices).toEqual([failure])
  expect(dialogs.list).toEqual([])
})

test('a customer who leaves the page while the product is being added gets a short notice instead of the sheet', async () => {
  void push('ProductDetailPage', { productId: hammer })
  const page = await loadProductPage(hammer)
  // Keeps the request open long enough for the customer to leave during it.
  sandbox.delay('/carrinho/produto', 20)
  // The id of the open page is read at this call, before the cart is pushed. The later comparison
  // with the top of the stack reveals that the customer has left.
  const isAdded = addToCart(page)
  void push('CartPage')
  expect(await isAdded).toBe(true)
  expect(notices).toEqual(['✓ Adicionado ao carrinho'])
  expect(dialogs.list).toEqual([])
})

// Opening the cart leaves the product page in the stack, so the purchase goes on, unless a voltage
// question would have to appear on the wrong page. Going back removes the page from the stack,
// which ends the waiting with nothing added.
test.each([
  ['opened the cart is added with a short notice', hammer, openCart, '✓ Adicionado ao carrinho', [[hammer, 1]]],
  ['opened the cart isn’t added if its voltage must be confirmed', drill, openCart, failure, []],
  ['went back isn’t added, and they learn that', hammer, pop, failure, []],
])('a product that was loading when the customer bought it and %s', async (_, productId, leave, notice, expected) => {
  void push('HomePage')
  void push('ProductDetailPage', { productId })
  // Holds the product's answer, so that the customer leaves while the page is still loading.
  const release = sandbox.hold(`product.sandbox/produto/${productId}`)
  const purchase = addToCartWhenLoaded(createControllerAndLoadProduct({ productId }))
  leave()
  await release()
  await purchase
  expect([notices, getCartQuantities(), dialogs.list]).toEqual([[notice], expected, []])
})

test('a card adds one unit with each tap, without a notice, a dialog or another page', async () => {
  // Compared at the end, to show that the taps have opened no page.
  const openPage = stack.top
  expect(await fetchAndAddToCart(hammer, cardPrice)).toBe(true)
  expect(await fetchAndAddToCart(hammer, cardPrice)).toBe(true)
  expect(getCartQuantities()).toEqual([[hammer, 2]])
  expect([stack.top, dialogs.list, notices]).toEqual([openPage, [], []])
})

test.each([
  ['the store no longer sells the product', 1007, () => undefined],
  ['the product can’t be loaded', hammer, () => sandbox.drop('product.sandbox')],
  ['the cart refuses the product', hammer, () => sandbox.answer('/carrinho/produto', 500)],
])('a tap on a card shows a notice on the same page if %s', async (_, code, fail) => {
  const openPage = stack.top
  fail()
  expect(await fetchAndAddToCart(code, cardPrice)).toBe(false)
  expect(notices).toEqual([failure])
  expect([stack.top, getCartQuantities()]).toEqual([openPage, []])
})

test('a card opens the page of a product with several voltages, where the customer chooses one', async () => {
  // False means that nothing is in the cart yet. It isn't treated as a failure here, since the
  // customer goes on to choose on the opened page.
  expect(await fetchAndAddToCart(drill, cardPrice)).toBe(false)
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: drill } })
  expect(getCartQuantities()).toEqual([])
})

test('a card doesn’t open the page to choose a voltage if the customer has opened another one meanwhile', async () => {
  const isAdded = fetchAndAddToCart(drill, cardPrice)
  // Happens before the product has arrived, so the voltage page must not cover the cart that the
  // customer is looking at.
  void push('CartPage')
  expect(await isAdded).toBe(false)
  expect(stack.top?.name).toBe('CartPage')
  expect(notices).toEqual([failure])
})

test('"Compre junto" adds one unit of each ticked product at the price for one, whatever quantity the page shows', async () => {
  const page = await loadProductPage(disc)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(3))
  // The first item is the page's own product, followed by those offered with it.
  const [, first, second] = page.buyTogetherItems
  // Sums of three decimal prices may differ in the last digits, hence the tolerance.
  expect(page.buyTogetherTotal).toBeCloseTo(page.product!.value + first!.value + second!.value)
  changeBuyTogether(page, second!.productId, false)
  expect([page.buyTogetherCount, page.buyTogetherTotal]).toEqual([2, page.product!.value + first!.value])

  const { buyTogetherTotal } = page
  // 12 discs have a lower unit price on the page. The offer is built from the single-unit product,
  // so its total must stay the same, and the unticked product must stay unticked.
  await setQuantityAndLoadPrice(page, 12)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(2))
  expect(page.buyTogetherTotal).toBe(buyTogetherTotal)
  await addToCartBuyTogether(page)
  expect(getCartQuantities()).toEqual([
    [disc, 1],
    [first!.productId, 1],
  ])
  expect((await waitForDialog()).params).toMatchObject({ qtdProducts: 2 })
})

test('if "Compre junto" can’t add some products, the customer learns how many', async () => {
  const page = await loadProductPage(hammer)
  await vi.waitFor(() => expect(page.buyTogetherCount).toBe(3))
  const companion = findProduct(page.buyTogetherItems[1]!.productId)!
  const { stock } = companion
  // Sold out only after the offer has loaded, so it is still ticked when the customer taps. The
  // stock is restored before the check, so that a failed check can't affect other tests.
  companion.stock = 0
  await addToCartBuyTogether(page)
  companion.stock = stock
  // Three are ticked and two are added: 3 - 2 = 1, which selects the singular text.
  expect((await waitForDialog()).params).toEqual({ text: '1 produto não foi adicionado no carrinho' })
  dialogs.list = []

  // Now none can be added, so one notice replaces the dialog with the count.
  sandbox.drop('checkout.sandbox')
  await addToCartBuyTogether(page)
  expect(notices).toEqual(['✗ Falha ao adicionar produtos no carrinho'])
  expect(page.isBusy).toBe(false)
})

test('a recommended product that the cart has refused can be added with the next tap', async () => {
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
  // The array's elements are evaluated in order, so the second tap starts after the first has
  // ended and counts as a tap of its own: 2 units.
  expect([await addCartShowcase(product), await addCartShowcase(product)]).toEqual([true, true])
  expect(getCartQuantities()).toEqual([[hammer, 2]])
})
