/*
 * Runs the cart page's controller against a sandboxed service and checks that the rows on screen,
 * the lines the service stores and the notices agree after taps, failures and restarts. A typical
 * test fills the cart through the checkout controller, opens the page, makes the sandbox
 * misbehave, taps, waits for the saves and then compares both sides. The open page and the
 * collected notices live in module variables, and the helpers read them when called, so a test has
 * to open the cart before it uses them. Scope, storage, dialogs and notices are renewed before a
 * test starts.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ana, changeProduct, drill, hammer, line, loadScreen, washer } from '#/checkout/controllers/fixtures'
import { savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { AddressModel } from '#/core/models/AddressModel'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { pop, push, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { setCoupon } from '../operations/discounts'
import { getResumeOrder } from '../operations/resume'
import { CartController } from './CartController'
import { ExtendedWarrantyController } from './ExtendedWarrantyController'
// Load these modules first, because on a busy machine that takes longer than a test waits.
import '#/checkout/components/cart/QuantityLimitDialog'
import '../operations/savedCart'

let notices: string[]
/**
 * Assigned by `openCart`. The `test.each` tables are built before that, so they may touch it only
 * inside functions.
 */
let cart: CartController

beforeEach(() => {
  // The id of a cart outlives its controller in localStorage, so without this a test could restore
  // the cart of the one before.
  localStorage.clear()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  // Tests wait until exactly one dialog is open, and a leftover one would end that wait too early.
  dialogs.list = []
  notices = []
  // Records just the text, in the order of display. An exact comparison with `notices` therefore
  // also detects a notice that appears twice.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

/**
 * Adds the products one after another, so that the order of the lines matches the order of the
 * arguments; the tests compare quantities by position. The controller gets the id of the top page,
 * because it reloads and continues only while that page is on top. With an empty stack both ids
 * are undefined, which also counts as on top. Called without products, it opens the page on
 * whatever cart the checkout controller has or can restore.
 */
async function openCart(...products: [code: number, quantity?: number][]) {
  for (const [code, quantity] of products) await scope.checkoutController.addProductToCart(line(code, quantity))
  cart = new CartController(stack.top?.id)
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
}

/**
 * Searches again on each call, so a test sees the current row and not one from before a reload. If
 * a product has several rows, this returns the first one.
 */
const item = (code: number) => cart.items.find(row => row.productId === code)!
/**
 * One number per row, whereas `onServer` has one per stored line. A product in two deliveries can
 * be [3, 2] here and [5] there.
 */
const shown = () => cart.items.map(row => row.quantity)
const onServer = () => findCart(scope.checkoutController.checkoutId)!.lines.map(cartLine => cartLine.quantity)
/**
 * Includes the method, because adding a product sends a POST to the same address, and that must
 * keep working.
 */
const saving = 'PUT https://checkout.sandbox/carrinho/produto'

/** The service changes the cart, but answers without a yes or a no. */
function confirmSilently() {
  // Keeps the function from before the spy. Calling `sandbox.fetch` inside `answer` would call the
  // spy again without end.
  const { fetch } = sandbox
  const answer = async (request: Request) => {
    // Passes the request on first, so that the change is stored before its answer is thrown away.
    const response = await fetch(request)
    // `endsWith` leaves '/carrinho/produto/checkout' alone, so the cart can still be loaded to
    // find out what was stored.
    return request.url.endsWith('/carrinho/produto') ? new Response(null, { status: 204 }) : response
  }
  const spy = vi.spyOn(sandbox, 'fetch').mockImplementation(answer)
  onTestFinished(() => spy.mockRestore())
}

describe('a change of quantity', () => {
  test('is visible at once, and the last of several quick changes wins', async () => {
    await openCart([drill], [hammer, 5])
    // Keeps the first save under way while the later taps arrive.
    sandbox.delay(saving, 20)
    for (const quantity of [2, 3, 4]) {
      // Not awaited: the new quantity has to be visible as soon as the call returns, long before
      // the answer.
      void cart.incrementProduct(item(drill))
      expect(shown()).toEqual([quantity, 5])
    }
    cart.decrementProduct(item(hammer))
    const steps = vi.fn()
    // Records the rows at each notification while the saves finish. An answer to an earlier tap
    // must not bring back a 2 or 3 in between, so '4,4' is the only state allowed. The set ignores
    // how often it was seen.
    scope.checkoutController.addListener(() => steps(shown()))
    await cart.waitUntilSaved()
    expect(new Set(steps.mock.calls.map(String))).toEqual(new Set(['4,4']))
    expect(onServer()).toEqual([4, 4])
  })

  // The columns are the name, the failure, the quantity afterwards and the notice, if one is due.
  // The quantity goes from 1 to 2, so 2 means that the service stored the change. The last two
  // rows both answer 204 but end with 2 and 1: the status alone doesn't tell what happened, only
  // the service's cart does.
  test.each([
    ['is refused', () => sandbox.answer(saving, 422), 1, 'Não foi possível atualizar o carrinho'],
    ['never arrives', () => sandbox.drop(saving), 1, 'Não foi possível atualizar o carrinho'],
    ['has no connection', () => sandbox.drop(''), 1, 'Sem conexão com internet'],
    ['arrives, but whose answer gets lost', () => sandbox.lose(saving), 2, undefined],
    ['arrives, but gets no clear answer', confirmSilently, 2, undefined],
    ['changes nothing, and gets no clear answer', () => sandbox.answer(saving, 204), 1, 'Não foi possível atualizar o carrinho'],
  ])('whose request %s: afterwards the cart shows what the service has', async (_, fail, quantity, notice) => {
    await openCart([drill])
    // Comes after `openCart`, whose own requests have to succeed.
    fail()
    await cart.incrementProduct(item(drill))
    await cart.waitUntilSaved()
    expect([shown(), onServer()]).toEqual([[quantity], [quantity]])
    expect(notices).toEqual(notice ? [notice] : [])
  })

  test('above the limit: a dialog offers the limit, and nothing changes if the customer closes it', async () => {
    await openCart([drill, 2])
    const limit = item(drill).stockAllowedSale
    const type = async (text: string, answer?: true) => {
      // Not awaited, because the dialog that it opens is answered further down in this helper.
      void cart.setQuantity(item(drill), text)
      await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
      dialogs.list[0]!.close(answer)
      // Without this wait, the check that nothing has changed could pass merely because it ran
      // before a save.
      await vi.waitFor(() => expect(cart.isSaving).toBe(false))
    }
    await type('99999')
    expect(onServer()).toEqual([2])
    await type('99999', true)
    await vi.waitFor(() => expect(onServer()).toEqual([limit]))
  })

  // The columns are the rows, the limit and the quantity after one tap. With 5 units and a limit
  // of 2, one less would be 4, which is still too many, so 2 is requested. Rows of 3 and 2 count
  // together as 5 and shrink to a single row of 2. A limit of 0 counts as no limit, so 5 simply
  // becomes 4.
  test.each([
    ['only 2 are left', [5], 2, 2],
    ['only 2 are left, and the product comes in two deliveries', [3, 2], 2, 2],
    ['the service sends no limit', [5], 0, 4],
  ])('with "−" never asks for more than the limit: 5 are in the cart, and %s', async (_, rows, limit, quantity) => {
    await openCart([drill, 5])
    // Skipped for 0, so that the sandbox keeps its own stock and accepts the 4 units.
    if (limit) changeProduct(drill, { stock: limit })
    const itens = rows.map(units => ({ idProduct: drill, quantity: units, estoquePermitidoVenda: limit }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: itens.map(item => ({ itens: [item] })) } })
    await cart.load()
    // Ends the prepared answer, so that the save and the loading after it show what the service
    // really stored.
    sandbox.heal()
    cart.decrementProduct(cart.items[0]!)
    expect(shown()).toEqual([quantity])
    // The elements are evaluated from left to right, so `onServer` is read after the save has
    // finished.
    expect([await cart.waitUntilSaved(), onServer(), notices]).toEqual([true, [quantity], []])
  })

  test('keeps the freight for the customer’s address, but removes a coupon', async () => {
    const user = UserModel.fromJson({ codCliente: ana.idClient, tipoPessoa: 'F' })
    user.addresses = [AddressModel.fromJson({ cep: '01310100', bitPrincipal: true })]
    scope.userController.user = user
    await openCart([washer])
    const { checkoutController: checkout } = scope
    // The coupon is applied on top of the payment step's totals, as it would be if the customer
    // came back from there to the cart.
    await loadScreen(checkout, 'opcoes-pagamento')
    await setCoupon(checkout, 'TORVALE10')
    await cart.incrementProduct(item(washer))
    await cart.waitUntilSaved()
    expect(notices).toEqual(['O desconto foi retirado. Aplique-o de novo no pagamento.'])
    expect(checkout).toMatchObject({ appliedDiscountValue: 0, shippingSimulated: true })
    // Total equals products plus freight, so no discount is left in it. The next check ensures
    // that the freight isn't 0, which would make this one say little.
    expect(checkout.totalValue).toBeCloseTo(checkout.subTotalValue + checkout.shippingValue)
    expect(checkout.shippingValue).toBeGreaterThan(0)
  })
})

test('a tap on a row also counts the units that were added since the cart was last loaded', async () => {
  await openCart([drill], [hammer])
  const [warranty] = item(drill).guarantees
  const untouched = item(hammer)
  // The cart is loaded again, but that takes a while.
  sandbox.delay('/carrinho/produto/checkout', 100)
  // The line carries the new quantity and not an increase: 1 unit becomes 4, not 5.
  await scope.checkoutController.addProductToCart({ ...line(drill, 4), idWarranty: warranty!.idGarantia })
  expect(item(drill)).toMatchObject({ quantity: 4, warrantyId: warranty!.idGarantia, warrantyPeriod: warranty!.periodo })
  // `toBe` compares identity: a row that the addition doesn't concern stays the same object.
  expect(item(hammer)).toBe(untouched)
  // Must count from the 4 units just added. Counting from the 1 unit of the last load would save 2
  // instead of 5.
  void cart.incrementProduct(item(drill))
  await cart.waitUntilSaved()
  expect(findCart(scope.checkoutController.checkoutId)!.lines[0]).toMatchObject({
    quantity: 5,
    warrantyId: warranty!.idGarantia,
  })
})

describe('a product that comes in two deliveries has a row in each, 3 units and 1:', () => {
  // Functions, because `cart` doesn't exist yet here, and because a second tap must see the row
  // that the first one left.
  const [first, second] = [() => cart.items[0]!, () => cart.items[1]!]

  // The columns are the tap, the rows right after it and the units saved for the product. The
  // service stores one line per product, so a tap changes the sum, and the last row takes up the
  // difference. Typing 5 into the first row means 5 + 1 = 6 units, shown as 3 and 3. One less in
  // the first row leaves 3 units, which fill the first row, so the second disappears.
  test.each<[string, () => unknown, number[], number]>([
    ['one more in the second row', () => cart.incrementProduct(second()), [3, 2], 5],
    ['one less in the second row', () => cart.decrementProduct(second()), [3], 3],
    ['the second row is removed', () => cart.removeProduct(second()), [3], 3],
    ['both rows are removed', () => [cart.removeProduct(second()), cart.removeProduct(first())], [], 0],
    ['one more in the first row, twice', () => [cart.incrementProduct(first()), cart.incrementProduct(first())], [3, 3], 6],
    ['one less in the first row', () => cart.decrementProduct(first()), [3], 3],
    ['another quantity in the first row', () => cart.setQuantity(first(), '5'), [3, 3], 6],
  ])('%s', async (_, tap, rows, units) => {
    // The prepared answer below leaves out the hammer, so the page doesn't show it, but the
    // service keeps it as the trailing 1 in `onServer`.
    await openCart([drill, 4], [hammer])
    const itens = [3, 1].map(quantity => ({ idProduct: drill, quantity, estoquePermitidoVenda: 9 }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: itens.map(item => ({ itens: [item] })) } })
    await cart.load()
    expect(shown()).toEqual([3, 1])
    // Some taps return an array, and `await` doesn't wait for promises inside an array. The saves
    // are awaited after the rows have been checked.
    await tap()
    expect(shown()).toEqual(rows)
    await cart.waitUntilSaved()
    expect(onServer()).toEqual(units ? [units, 1] : [1])
  })

  test('the customer adds a unit on the product’s page, and can’t exceed the limit in the cart', async () => {
    await openCart([drill, 4])
    const itens = [3, 1].map(quantity => ({ idProduct: drill, quantity, estoquePermitidoVenda: 5 }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: [{ itens }] } })
    await cart.load()
    const { checkoutController: checkout } = scope
    expect([checkout.areTotalsFresh, checkout.totalQuantity]).toEqual([true, 4])
    // The callback receives the product's line with the units of both rows, so this asks for 4 + 1
    // = 5, exactly the limit.
    await checkout.addProductToCart(([cartLine]) => line(drill, cartLine!.quantity + 1))
    expect(onServer()).toEqual([5])
    // 3 is below the limit of 5, but together with the 3 units of the first row it makes 6, so the
    // dialog has to open.
    void cart.setQuantity(second(), '3')
    await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  })
})

test('a product appears again if the service hasn’t removed it', async () => {
  await openCart([drill], [hammer])
  sandbox.drop('/carrinho/excluirproduto')
  cart.removeProduct(item(drill))
  expect(shown()).toHaveLength(1)
  await cart.waitUntilSaved()
  expect(shown()).toHaveLength(2)
  sandbox.heal()
  cart.removeProduct(item(drill))
  await cart.waitUntilSaved()
  expect(onServer()).toHaveLength(1)
})

test('a removal counts as done if the service refuses it because the product was removed elsewhere', async () => {
  await openCart([drill], [hammer])
  // Removes the drill behind the page's back, so the page still shows a row for it.
  findCart(scope.checkoutController.checkoutId)!.lines.shift()
  const refusal = { response: false, message: 'O produto não está no carrinho' }
  sandbox.answer('/carrinho/excluirproduto', 400, { results: refusal })
  cart.removeProduct(item(drill))
  expect(await cart.waitUntilSaved()).toBe(true)
  expect([shown(), notices]).toEqual([[1], []])
  // A product that the service still has comes back.
  cart.removeProduct(item(hammer))
  // The same refusal as before now counts as a failure, because the service still has the hammer.
  // What it has decides, not its message.
  expect(await cart.waitUntilSaved()).toBe(false)
  expect([shown(), notices]).toEqual([[1], ['O produto não está no carrinho']])
})

test('a product comes back if the service answers its removal with neither yes nor no, and still has it', async () => {
  await openCart([drill])
  // A successful status without the `response` field must not pass for a confirmation.
  sandbox.answer('/carrinho/excluirproduto', 200, {})
  cart.removeProduct(item(drill))
  expect(await cart.waitUntilSaved()).toBe(false)
  expect([shown(), notices]).toEqual([[1], ['Não foi possível atualizar o carrinho']])
})

test.each([
  ['a removal', () => cart.removeProduct(item(drill)), [1]],
  ['a new warranty', () => cart.chooseWarranty(item(drill), item(drill).guarantees[0]), [2, 1]],
])('%s counts as done if the service accepts it, even if the totals can’t be loaded', async (_, change, quantities) => {
  await openCart([drill, 2], [hammer])
  // Only loading the totals fails. `waitUntilSaved` reports on the change itself, so it still
  // returns true.
  sandbox.answer('/carrinho/produto/checkout', 500)
  change()
  expect(await cart.waitUntilSaved()).toBe(true)
  expect([shown(), notices]).toEqual([quantities, []])
  // The old total is still visible, so the customer is told.
  await vi.waitFor(() => expect(notices).toEqual(['Não foi possível atualizar o carrinho']))
  expect(scope.checkoutController.areTotalsFresh).toBe(false)
})

test('a product that is removed and added again at once is in the cart afterwards', async () => {
  await openCart([drill], [hammer])
  // Keeps the removals under way when the drill is added again. If the addition overtook them, the
  // late removal would delete the new line.
  sandbox.delay('/carrinho/excluirproduto', 50)
  cart.removeProduct(item(hammer))
  cart.removeProduct(item(drill))
  expect(await scope.checkoutController.addProductToCart(line(drill))).toBe(true)
  expect(onServer()).toEqual([1])
  await vi.waitFor(() => expect(cart.items).toMatchObject([{ productId: drill }]))
})

test('the open cart shows a product that is added, and is empty once the service has no products', async () => {
  await openCart([drill])
  sandbox.delay('POST https://checkout.sandbox/carrinho/produto', 30)
  await scope.checkoutController.addProductToCart(line(hammer))
  await vi.waitFor(() => expect(shown()).toEqual([1, 1]))

  sandbox.heal()
  // Empties the cart in the service only, so the page learns of it through the next load.
  findCart(scope.checkoutController.checkoutId)!.lines = []
  await cart.load()
  expect([shown(), scope.checkoutController.totalQuantity]).toEqual([[], 0])
})

test('a cart with a product never appears as empty, even if another page’s request replaces its own', async () => {
  const { checkoutController: checkout } = scope
  await openCart()
  const seen = new Set<string>()
  // Classifies what the customer would see at each notification. 'empty' means that there are
  // neither placeholders nor rows, which must not occur once a product has been added.
  const look = () => void seen.add(cart.isShowingPlaceholders ? 'waiting' : cart.items.length ? 'products' : 'empty')
  checkout.addListener(look)
  cart.addListener(look)
  await checkout.addProductToCart(line(drill))
  // A slower request of another page replaces that of the cart.
  const release = sandbox.hold('screen=ship')
  const otherRequest = getResumeOrder(checkout, {
    clientId: 0,
    screen: 'ship',
    calculatesShipping: false,
    zipCode: '',
  })
  await release()
  await otherRequest
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(seen).toEqual(new Set(['waiting', 'products']))
})

describe('if the phone has no cart', () => {
  // Leaves a cart that belongs to `owner` behind, then replaces the checkout controller as a
  // restart of the app would: its memory is gone, but localStorage remains. The wait before that
  // ensures that the cart's id has been saved.
  const leaveCart = async (owner: number) => {
    await scope.checkoutController.addProductToCart(line(drill))
    const { checkoutId } = scope.checkoutController
    findCart(checkoutId)!.customer = owner
    await getResumeOrder(scope.checkoutController, {
      clientId: owner,
      screen: 'opcoes-entrega',
      calculatesShipping: false,
      zipCode: '',
    })
    await vi.waitFor(() => expect(savedCartId.get()).toBe(checkoutId))
    scope.checkoutController = new CheckoutController()
  }

  test.each([
    ['the customer’s own cart', 1001, 1],
    ['not the cart of somebody else', 1003, 0],
  ])('the page restores the one that the service remembers: %s', async (_, owner, count) => {
    await leaveCart(owner)
    // Without these keys, the cart can be found only through the customer who is signed in.
    for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    scope.userController.user = ana
    await openCart()
    expect(cart.items).toHaveLength(count)
    // Somebody else's cart leads to an ordinary empty page, not to an error.
    expect(cart.failure).toBeUndefined()
  })

  test('a missing connection is shown as a failure and not as an empty cart, and a retry restores the cart', async () => {
    await leaveCart(1001)
    // As after a new installation: only the service remembers the cart.
    for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    sandbox.drop('')
    await openCart()
    expect(cart.failure).toEqual({ reason: 'offline' })
    sandbox.heal()
    // The customer's retry. `#retryFailedLoad` does nothing as long as no cart has been loaded.
    await cart.load()
    expect(cart).toMatchObject({ failure: undefined, items: [{ productId: drill }] })
  })
})

test.each([
  ['the service no longer has the cart: the page shows an empty one', 'checkoutId=', undefined, 0],
  ['a gateway answers instead of the service: the cart comes back later', 'https://checkout.sandbox/', { reason: 'failing' }, 1],
])('%s', async (_, address, failure, count) => {
  await scope.checkoutController.addProductToCart(line(drill))
  // Both cases get the same 404 and differ only in which requests receive it. After `heal`, the
  // first cart stays gone, while the second must still be known and come back.
  sandbox.answer(address, 404, { message: 'no Route matched with those values' })
  await openCart()
  expect(cart).toMatchObject({ failure, items: [] })
  sandbox.heal()
  await cart.load()
  expect(cart).toMatchObject({ failure: undefined, items: { length: count } })
})

test('the cart can’t be used while it is unclear whether its order has arrived', async () => {
  await openCart([drill])
  scope.userController.user = ana
  const { checkoutController: checkout } = scope
  const order = {
    customer: ana.idClient,
    clientId: ana.idClient,
    lines: [],
    totals: [1],
    sentAt: Date.now(),
    mayComeUntil: 0,
    orderId: '',
    isToBePaid: true,
  }
  checkout.sentOrder = { ...order, checkoutId: checkout.checkoutId! }
  // Without the list of orders, the app can't find out whether the order has arrived, so it stays
  // unconfirmed.
  sandbox.drop('/pedido/listar')
  await cart.load()
  expect(checkout.isConfirmingOrder).toBe(true)

  sandbox.heal()
  await cart.load()
  // The list now loads and doesn't contain the order, so the customer gets the cart back.
  expect(checkout.isConfirmingOrder).toBe(false)
  expect(shown()).toEqual([1])
})

test.each([
  ['placed', { orderId: '77' }, []],
  ['not placed', null, [1]],
])('the open cart shows no failure when it turns out that its order was %s', async (_, outcome, quantities) => {
  await openCart([drill])
  scope.userController.user = ana
  const { checkoutId } = scope.checkoutController
  const order = {
    customer: ana.idClient,
    clientId: ana.idClient,
    lines: [],
    totals: [1],
    sentAt: Date.now(),
    mayComeUntil: 0,
    orderId: '',
    isToBePaid: true,
    checkoutId: checkoutId!,
  }
  scope.checkoutController.sentOrder = order
  sandbox.drop('/pedido/listar')
  // The new controller has to know the unconfirmed order from storage, as after a restart.
  scope.checkoutController = new CheckoutController()
  await openCart()
  expect(scope.checkoutController.isConfirmingOrder).toBe(true)

  sandbox.heal()
  // `null` stays `null`, which means that there is no order any more. Otherwise the order receives
  // its number.
  scope.checkoutController.sentOrder = outcome && { ...order, ...outcome }
  // Makes the open page look again. That works because a load during a pending order doesn't count
  // as a try with these products.
  scope.checkoutController.notifyListeners()
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(cart.failure).toBeUndefined()
  expect(shown()).toEqual(quantities)
})

test('if the phone ended the app after an order, the cart page opens the order instead of an empty cart', async () => {
  scope.userController.user = ana
  const order = { customer: ana.idClient, clientId: ana.idClient, lines: [], totals: [1], sentAt: 1, mayComeUntil: 0 }
  sentOrder.set({ ...order, checkoutId: 1, orderId: '77', isToBePaid: true })
  // The order is opened only if the top page is named 'CartPage', so this has to come before
  // `openCart`.
  void replaceAll('CartPage')
  await openCart()
  expect(stack.top).toMatchObject({ name: 'OrdersPage', params: { orderCode: '77' } })
})

describe('when the customer continues', () => {
  const top = () => stack.top?.name

  // Runs after the outer `beforeEach`. `openCart` then ties the controller to this cart page; if
  // another page were on top, `funcContinue` would return without opening anything.
  beforeEach(() => {
    void replaceAll('HomePage')
    void push('CartPage')
  })

  test('a guest signs in first, and then gets to the delivery step', async () => {
    await openCart([washer])
    await cart.funcContinue()
    expect(stack.top).toMatchObject({ name: 'LoginPage', params: { next: 'OrderSelectDeliveryPage' } })
  })

  test('a customer whose record can’t be loaded isn’t asked to sign in', async () => {
    await openCart([washer])
    // There is no user, but the failure shows that this isn't a guest.
    scope.userController.failure = { reason: 'failing' }
    await cart.funcContinue()
    expect(top()).toBe('OrderSelectDeliveryPage')
  })

  test.each([
    [
      'in the cart',
      () => {
        pop()
        cart.chooseWarranty(item(washer), item(washer).guarantees[0])
        // Takes the warranty away again. The cart then has none, so only the remembered answer
        // prevents a second offer.
        cart.chooseWarranty(item(washer))
      },
    ],
    [
      'by continuing without one',
      async () => {
        await new ExtendedWarrantyController().onContinue()
        expect(top()).toBe('OrderSelectDeliveryPage')
        // Leads back to the cart, from where the customer continues once more.
        pop()
      },
    ],
  ])('a customer is offered extended warranties until they have answered, %s', async (_, answer) => {
    scope.userController.user = ana
    await openCart([washer])
    await cart.funcContinue()
    expect(top()).toBe('ExtendedWarrantyPage')
    await answer()
    await cart.funcContinue()
    expect(top()).toBe('OrderSelectDeliveryPage')
  })

  test('a warranty that can’t be saved keeps them on its page', async () => {
    scope.userController.user = ana
    await openCart([washer])
    await cart.funcContinue()
    const offer = new ExtendedWarrantyController()
    sandbox.drop('/carrinho/produto')
    offer.chooseWarranty(item(washer), item(washer).guarantees[0])
    await offer.onContinue()
    // Exactly one notice: the cart page below is still alive, but must not report the same failure
    // again.
    expect([top(), notices]).toEqual(['ExtendedWarrantyPage', ['Não foi possível atualizar o carrinho']])
  })

  test('a quantity above the limit keeps them in the cart until they accept the limit', async () => {
    scope.userController.user = ana
    await openCart([drill, 2])
    // Otherwise the warranty offer could come before the delivery step.
    scope.checkoutController.warrantyOfferAnswered = true
    const continueAndAnswer = async (answer?: true) => {
      void cart.setQuantity(item(drill), '99999')
      // Not awaited yet, because continuing waits for the change of quantity, which in turn waits
      // for the dialog's answer.
      const continuing = cart.funcContinue()
      await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
      dialogs.list[0]!.close(answer)
      await continuing
      return [top(), onServer()[0]]
    }
    const limit = item(drill).stockAllowedSale
    expect(await continueAndAnswer()).toEqual(['CartPage', 2])
    expect(await continueAndAnswer(true)).toEqual(['OrderSelectDeliveryPage', limit])
  })
})

test('the cart page shows no notice while the result of its order is open above it', async () => {
  await openCart([drill])
  scope.userController.user = ana
  const { checkoutController: checkout } = scope
  const order = { customer: ana.idClient, clientId: ana.idClient, lines: [], totals: [1], sentAt: 1, mayComeUntil: 0 }
  checkout.sentOrder = { ...order, checkoutId: checkout.checkoutId!, orderId: '77', isToBePaid: true }
  findCart(checkout.checkoutId)!.lines = []
  // The cart's controller isn't disposed and keeps listening, but its page is no longer on top, so
  // the reset below must not make it load.
  void replaceAll('FinishOrderPage', { orderId: '77' })
  checkout.reseteAll()
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(notices).toEqual([])
})

test('the cart page loads nothing while a later step is open above it, even if a product is added', async () => {
  await openCart([drill])
  void replaceAll('CartPage')
  // Replaces the controller from `openCart`, which belongs to an earlier top page, with one for
  // the page just opened.
  cart = new CartController(stack.top!.id)
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  const { checkoutController: checkout } = scope
  void push('OrderSelectDeliveryPage')
  await loadScreen(checkout, 'opcoes-entrega')

  // Makes the totals outdated, which would cause a reload if the cart were on top. Here that could
  // overwrite the totals of the delivery step.
  await checkout.addProductToCart(line(hammer))
  expect(checkout.cartProducts).toHaveLength(2)
  expect(cart.isLoading).toBe(false)
})
