import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ana, drill, hammer, line, loadScreen, washer } from '#/checkout/controllers/fixtures'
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
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/checkout/components/cart/QuantityLimitDialog'
import '../operations/savedCart'

let notices: string[]
let cart: CartController

beforeEach(() => {
  localStorage.clear()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  dialogs.list = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

async function openCart(...products: [code: number, quantity?: number][]) {
  for (const [code, quantity] of products) await scope.checkoutController.addProductToCart(line(code, quantity))
  cart = new CartController(stack.top?.id)
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
}

const item = (code: number) => cart.items.find(each => each.productId === code)!
const shown = () => cart.items.map(each => each.quantity)
const onServer = () => findCart(scope.checkoutController.checkoutId)!.lines.map(each => each.quantity)
const saving = 'PUT https://checkout.sandbox/carrinho/produto'

describe('a change of quantity', () => {
  test('shows at once, and of several quick ones the last counts', async () => {
    await openCart([drill], [hammer, 5])
    sandbox.delay(saving, 20)
    for (const quantity of [2, 3, 4]) {
      void cart.incrementProduct(item(drill))
      expect(shown()).toEqual([quantity, 5])
    }
    cart.decrementProduct(item(hammer))
    const steps = vi.fn()
    scope.checkoutController.addListener(() => steps(shown()))
    await cart.waitUntilSaved()
    expect(new Set(steps.mock.calls.map(String))).toEqual(new Set(['4,4']))
    expect(onServer()).toEqual([4, 4])
  })

  test.each([
    ['refused', () => sandbox.answer(saving, 422), 1, 'Não foi possível atualizar o carrinho'],
    ['never sent', () => sandbox.drop(saving), 1, 'Não foi possível atualizar o carrinho'],
    ['without a connection', () => sandbox.drop(''), 1, 'Sem conexão com internet'],
    ['taken, though its reply is lost', () => sandbox.lose(saving), 2, undefined],
  ])('that is %s ends in what the server has', async (_, befall, quantity, notice) => {
    await openCart([drill])
    befall()
    await cart.incrementProduct(item(drill))
    await cart.waitUntilSaved()
    expect([shown(), onServer()]).toEqual([[quantity], [quantity]])
    expect(notices).toEqual(notice ? [notice] : [])
  })

  test('above the limit is offered as the limit, and forgotten when the dialog is left', async () => {
    await openCart([drill, 2])
    const limit = item(drill).stockAllowedSale
    const type = async (text: string, answer?: true) => {
      void cart.setQuantity(item(drill), text)
      await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
      dialogs.list[0]!.close(answer)
      await vi.waitFor(() => expect(cart.isSaving).toBe(false))
    }
    await type('99999')
    expect(onServer()).toEqual([2])
    await type('99999', true)
    await vi.waitFor(() => expect(onServer()).toEqual([limit]))
  })

  test('keeps the freight of the customer’s own address, but not a coupon', async () => {
    const user = UserModel.fromJson({ codCliente: ana.idClient, tipoPessoa: 'F' })
    user.addresses = [AddressModel.fromJson({ cep: '01310100', bitPrincipal: true })]
    scope.userController.user = user
    await openCart([washer])
    const { checkoutController: checkout } = scope
    await loadScreen(checkout, 'opcoes-pagamento')
    await setCoupon(checkout, 'TORVALE10')
    await cart.incrementProduct(item(washer))
    await cart.waitUntilSaved()
    expect(notices).toEqual(['O desconto foi retirado. Aplique-o de novo no pagamento.'])
    expect(checkout).toMatchObject({ appliedDiscountValue: 0, shippingSimulated: true })
    expect(checkout.totalValue).toBeCloseTo(checkout.subTotalValue + checkout.shippingValue)
    expect(checkout.shippingValue).toBeGreaterThan(0)
  })
})

test('what was put in after the last look at the cart counts with the next tap on its line', async () => {
  await openCart([drill], [hammer])
  const [warranty] = item(drill).guarantees
  const untouched = item(hammer)
  // the next look takes its time
  sandbox.delay('/carrinho/produto/checkout', 100)
  await scope.checkoutController.addProductToCart({ ...line(drill, 4), idWarranty: warranty!.idGarantia })
  expect(item(drill)).toMatchObject({ quantity: 4, warrantyId: warranty!.idGarantia, warrantyPeriod: warranty!.periodo })
  expect(item(hammer)).toBe(untouched)
  void cart.incrementProduct(item(drill))
  await cart.waitUntilSaved()
  expect(findCart(scope.checkoutController.checkoutId)!.lines[0]).toMatchObject({
    quantity: 5,
    warrantyId: warranty!.idGarantia,
  })
})

describe('a product that comes in two deliveries has a row in each, 3 units and 1:', () => {
  const [first, second] = [() => cart.items[0]!, () => cart.items[1]!]

  test.each<[string, () => unknown, number[], number]>([
    ['one more in the second row', () => cart.incrementProduct(second()), [3, 2], 5],
    ['one less there', () => cart.decrementProduct(second()), [3], 3],
    ['the second row is taken out', () => cart.removeProduct(second()), [3], 3],
    ['both are taken out', () => [cart.removeProduct(second()), cart.removeProduct(first())], [], 0],
    ['one more in the first row, twice', () => [cart.incrementProduct(first()), cart.incrementProduct(first())], [3, 3], 6],
    ['one less in the first row', () => cart.decrementProduct(first()), [3], 3],
    ['another quantity in the first row', () => cart.setQuantity(first(), '5'), [3, 3], 6],
  ])('%s', async (_, tap, rows, units) => {
    await openCart([drill, 4], [hammer])
    const itens = [3, 1].map(quantity => ({ idProduct: drill, quantity, estoquePermitidoVenda: 9 }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: itens.map(item => ({ itens: [item] })) } })
    await cart.load()
    expect(shown()).toEqual([3, 1])
    await tap()
    expect(shown()).toEqual(rows)
    await cart.waitUntilSaved()
    expect(onServer()).toEqual(units ? [units, 1] : [1])
  })

  test('more of it from its own page, and no more than the limit', async () => {
    await openCart([drill, 4])
    const itens = [3, 1].map(quantity => ({ idProduct: drill, quantity, estoquePermitidoVenda: 5 }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: [{ itens }] } })
    await cart.load()
    const { checkoutController: checkout } = scope
    expect([checkout.isResumeCurrent, checkout.totalQuantity]).toEqual([true, 4])
    await checkout.addProductToCart(([held]) => line(drill, held!.quantity + 1))
    expect(onServer()).toEqual([5])
    void cart.setQuantity(second(), '3')
    await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  })
})

test('a product that can’t be taken out comes back', async () => {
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

test('a product that is taken out and bought again at once is there in the end', async () => {
  await openCart([drill], [hammer])
  sandbox.delay('/carrinho/excluirproduto', 50)
  cart.removeProduct(item(hammer))
  cart.removeProduct(item(drill))
  expect(await scope.checkoutController.addProductToCart(line(drill))).toBe(true)
  expect(onServer()).toEqual([1])
  await vi.waitFor(() => expect(cart.items).toMatchObject([{ productId: drill }]))
})

test('a product that is added while the cart is open appears there; a last one that has gone isn’t counted', async () => {
  await openCart([drill])
  sandbox.delay('POST https://checkout.sandbox/carrinho/produto', 30)
  await scope.checkoutController.addProductToCart(line(hammer))
  await vi.waitFor(() => expect(shown()).toEqual([1, 1]))

  sandbox.heal()
  findCart(scope.checkoutController.checkoutId)!.lines = []
  await cart.load()
  expect([shown(), scope.checkoutController.totalQuantity]).toEqual([[], 0])
})

test('a cart with a product in it is never called empty, whoever asks for it', async () => {
  const { checkoutController: checkout } = scope
  await openCart()
  const seen = new Set<string>()
  const look = () => void seen.add(cart.isWaiting ? 'waiting' : cart.items.length ? 'products' : 'empty')
  checkout.addListener(look)
  cart.addListener(look)
  await checkout.addProductToCart(line(drill))
  // the page's own question is overtaken by another, which takes longer
  const release = sandbox.hold('screen=ship')
  const other = getResumeOrder(checkout, {
    clientId: 0,
    screen: 'ship',
    calculatesShipping: false,
    zipCode: '',
  })
  await release()
  await other
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(seen).toEqual(new Set(['waiting', 'products']))
})

describe('opened without a cart', () => {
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
    ['the customer’s own', 1001, 1],
    ['somebody else’s', 1003, 0],
  ])('the one that only the service remembers comes back if it is %s', async (_, owner, count) => {
    await leaveCart(owner)
    for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    scope.userController.user = ana
    await openCart()
    expect(cart.items).toHaveLength(count)
    expect(cart.failure).toBeUndefined()
  })

  test('without a connection it is not called empty, and a retry brings it', async () => {
    await leaveCart(1001)
    // an older version of the app kept it on the service only
    for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    sandbox.drop('')
    await openCart()
    expect(cart.failure).toEqual({ reason: 'offline' })
    sandbox.heal()
    await cart.load()
    expect(cart).toMatchObject({ failure: undefined, items: [{ productId: drill }] })
  })
})

test.each([
  ['the service has no such cart any more', 'checkoutId=', undefined, 0],
  ['something else answers for the service', 'https://checkout.sandbox/', { reason: 'failing' }, 1],
])('%s: the page calls the cart empty, or out of reach until it is back', async (_, place, failure, left) => {
  await scope.checkoutController.addProductToCart(line(drill))
  sandbox.answer(place, 404, { message: 'no Route matched with those values' })
  await openCart()
  expect(cart).toMatchObject({ failure, items: [] })
  sandbox.heal()
  await cart.load()
  expect(cart).toMatchObject({ failure: undefined, items: { length: left } })
})

test('while an order may still come its cart stays closed', async () => {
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
  }
  checkout.sentOrder = { ...order, checkoutId: checkout.checkoutId! }
  sandbox.drop('/pedido/listar')
  await cart.load()
  expect(checkout.isConfirmingOrder).toBe(true)

  sandbox.heal()
  await cart.load()
  expect(checkout.isConfirmingOrder).toBe(false)
  expect(shown()).toEqual([1])
})

test.each([
  ['placed', { orderId: '77' }, []],
  ['not placed', null, [1]],
])('an order that is found %s while the cart is open is no failure', async (_, found, left) => {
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
    checkoutId: checkoutId!,
  }
  scope.checkoutController.sentOrder = order
  sandbox.drop('/pedido/listar')
  scope.checkoutController = new CheckoutController()
  await openCart()
  expect(scope.checkoutController.isConfirmingOrder).toBe(true)

  sandbox.heal()
  scope.checkoutController.sentOrder = found && { ...order, ...found }
  scope.checkoutController.notifyListeners()
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(cart.failure).toBeUndefined()
  expect(shown()).toEqual(left)
})

test('a purchase that the phone dropped after its order leads to the order, not to an empty cart', async () => {
  scope.userController.user = ana
  const order = { customer: ana.idClient, clientId: ana.idClient, lines: [], totals: [1], sentAt: 1, mayComeUntil: 0 }
  sentOrder.set({ ...order, checkoutId: 1, orderId: '77' })
  void replaceAll('CartPage')
  await openCart()
  expect(stack.top).toMatchObject({ name: 'OrdersPage', params: { orderCode: '77' } })
})

describe('going on', () => {
  const top = () => stack.top?.name

  beforeEach(() => {
    void replaceAll('HomePage')
    void push('CartPage')
  })

  test('a guest signs in, which leads on to the delivery', async () => {
    await openCart([washer])
    await cart.funcContinue()
    expect(stack.top).toMatchObject({ name: 'LoginPage', params: { next: 'OrderSelectDeliveryPage' } })
  })

  test('a customer whose account is out of reach is no guest: the next page tells', async () => {
    await openCart([washer])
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
        cart.chooseWarranty(item(washer))
      },
    ],
    [
      'by going on without one',
      async () => {
        await new ExtendedWarrantyController().onContinue()
        expect(top()).toBe('OrderSelectDeliveryPage')
        pop()
      },
    ],
  ])('a customer is offered longer warranties until they have answered, %s', async (_, answer) => {
    scope.userController.user = ana
    await openCart([washer])
    await cart.funcContinue()
    expect(top()).toBe('ExtendedWarrantyPage')
    await answer()
    await cart.funcContinue()
    expect(top()).toBe('OrderSelectDeliveryPage')
  })

  test('a quantity above the limit is told before the way leads on', async () => {
    scope.userController.user = ana
    await openCart([drill, 2])
    scope.checkoutController.warrantyOfferAnswered = true
    const goOn = async (answer?: true) => {
      void cart.setQuantity(item(drill), '99999')
      const gone = cart.funcContinue()
      await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
      dialogs.list[0]!.close(answer)
      await gone
      return [top(), onServer()[0]]
    }
    const limit = item(drill).stockAllowedSale
    expect(await goOn()).toEqual(['CartPage', 2])
    expect(await goOn(true)).toEqual(['OrderSelectDeliveryPage', limit])
  })
})

test('below the result of its order the cart says nothing more', async () => {
  await openCart([drill])
  scope.userController.user = ana
  const { checkoutController: checkout } = scope
  const order = { customer: ana.idClient, clientId: ana.idClient, lines: [], totals: [1], sentAt: 1, mayComeUntil: 0 }
  checkout.sentOrder = { ...order, checkoutId: checkout.checkoutId!, orderId: '77' }
  findCart(checkout.checkoutId)!.lines = []
  void replaceAll('FinishOrderPage', { orderId: '77' })
  checkout.reseteAll()
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  expect(notices).toEqual([])
})

test('below a later step the cart leaves what that one has asked for, whatever is added meanwhile', async () => {
  await openCart([drill])
  void replaceAll('CartPage')
  cart = new CartController(stack.top!.id)
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  const { checkoutController: checkout } = scope
  void push('OrderSelectDeliveryPage')
  await loadScreen(checkout, 'opcoes-entrega')

  await checkout.addProductToCart(line(hammer))
  expect(checkout.cartProducts).toHaveLength(2)
  expect(cart.isLoading).toBe(false)
})
