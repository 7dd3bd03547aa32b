import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { getAffiliates } from '#/checkout/repository/affiliates'
import { savedCartId } from '#/checkout/repository/phoneCart'
import { UserController } from '#/user/controllers/UserController'
import { findProduct } from '#sandbox/catalogue'
import { findCart } from '#sandbox/checkout/carts'
import { addEntry } from '#sandbox/favorites/entries'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { advanceClockUntilDone, ana, drill, grinder, hammer, line, signInAna, washer } from './fixtures'
import { incrementProduct, removeProduct } from './operations/lines'
import { updateProductsCartFinishOrder } from './operations/pastOrder'
import { getResumeOrder } from './operations/resume'

let checkout: CheckoutController

beforeEach(() => {
  localStorage.clear()
  checkout = new CheckoutController()
})
afterEach(() => vi.restoreAllMocks())

const held = () => checkout.cartProducts.map(each => [each.idProduct, each.quantity])
const entry = (product: number, quantity = 1) => ({
  codItem: addEntry(product, quantity).id,
  product: line(product, quantity),
  cashPrice: 0,
})
const onServer = () => findCart(checkout.checkoutId)!.lines.map(each => [each.product.code, each.quantity])
const loadCart = () => getResumeOrder(checkout, { clientId: 0, screen: 'carrinho', calculatesShipping: false, zipCode: '' })
const item = (product: number) => checkout.resumeOrderModel!.items.find(each => each.productId === product)!

describe('adding', () => {
  test('two quick first adds end in one cart with both products', async () => {
    sandbox.delay('/carrinho/persistir', 20)
    const added = await Promise.all([checkout.addProductToCart(line(drill)), checkout.addProductToCart(line(hammer, 2))])
    expect(added).toEqual([true, true])
    expect(onServer()).toEqual([
      [drill, 1],
      [hammer, 2],
    ])
    expect(checkout.totalQuantity).toBe(3)
  })

  test('a product that is there already gets the new quantity', async () => {
    await checkout.addProductToCart(line(drill, 2))
    await checkout.addProductToCart(line(drill, 5))
    expect(held()).toEqual([[drill, 5]])
    expect(onServer()).toEqual([[drill, 5]])
  })

  test.each([
    ['without a connection to open the cart', () => sandbox.drop('/carrinho/persistir'), drill],
    ['without a connection to add', () => sandbox.drop('POST https://checkout.sandbox/carrinho/produto'), drill],
    ['when the service fails', () => sandbox.answer('/carrinho/produto', 500), drill],
    ['when the product is sold out', () => {}, grinder],
  ])('%s the answer is no, and the next try works', async (_, fail, product) => {
    fail()
    expect(await checkout.addProductToCart(line(product))).toBe(false)
    sandbox.heal()
    expect(checkout.totalQuantity).toBe(0)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(held()).toEqual([[hammer, 1]])
  })

  test('a line whose answer was lost shows up with the next look at the cart', async () => {
    await checkout.addProductToCart(line(drill))
    sandbox.lose('/carrinho/produto')
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    sandbox.heal()
    await loadCart()
    expect(held()).toEqual([
      [drill, 1],
      [hammer, 1],
    ])
  })

  test('a list whose answer is lost is in the cart, and takes nothing off what lies there', async () => {
    await checkout.addProductToCart(line(drill, 3))
    sandbox.lose('/favoritos/listas/carrinho')
    expect(await checkout.addListProductsToCart(null, [entry(drill), entry(hammer)])).toBe(true)
    expect(held()).toEqual([
      [drill, 3],
      [hammer, 1],
    ])
  })

  test('a list goes into a new cart once the service has lost the old one, and a refused one leaves the cart', async () => {
    await checkout.addProductToCart(line(drill))
    const { checkoutId } = checkout
    sandbox.answer('/favoritos/listas/carrinho', 200, { response: false })
    expect(await checkout.addListProductsToCart(12, [entry(hammer)])).toBe(false)
    expect(checkout.checkoutId).toBe(checkoutId)
    sandbox.heal()
    checkout.checkoutId = 1
    expect(await checkout.addListProductsToCart(12, [entry(hammer)])).toBe(true)
    expect(held()).toEqual([[hammer, 1]])
  })

  test('a whole list joins what is in the cart', async () => {
    await checkout.addProductToCart(line(drill))
    expect(await checkout.addListProductsToCart(12, [entry(hammer, 3), entry(washer)])).toBe(true)
    expect(held()).toEqual([
      [drill, 1],
      [hammer, 3],
      [washer, 1],
    ])
  })
})

describe('changing', () => {
  beforeEach(async () => {
    await checkout.addProductToCart(line(drill, 3))
    await checkout.addProductToCart(line(hammer))
    await loadCart()
  })

  test('a refused quantity leaves the old one, here and in the next add', async () => {
    expect(await incrementProduct(checkout, { ...item(drill), quantity: 500 })).toBe(false)
    expect(held()[0]).toEqual([drill, 3])
    expect(item(drill).quantity).toBe(3)
  })

  test('without a connection the error goes to the caller and nothing changes', async () => {
    sandbox.drop('PUT https://checkout.sandbox/carrinho/produto')
    await expect(incrementProduct(checkout, { ...item(drill), quantity: 2 })).rejects.toThrow()
    expect([held()[0], item(drill).quantity]).toEqual([[drill, 3], 3])
  })

  test('one less, a warranty, and a product less', async () => {
    await incrementProduct(checkout, { ...item(drill), quantity: 2 })
    const [warranty] = item(drill).guarantees
    await incrementProduct(checkout, { ...item(drill), warrantyId: warranty!.idGarantia })
    await removeProduct(checkout, item(hammer))
    expect(checkout.cartProducts).toMatchObject([{ idProduct: drill, quantity: 2, idWarranty: warranty!.idGarantia }])
    expect(checkout).toMatchObject({
      warrantyItemsQuantity: 2,
      totalGuaranteeValue: findProduct(drill)!.warranties[0]!.price * 2,
    })
    await removeProduct(checkout, item(drill))
    expect(checkout).toMatchObject({ totalQuantity: 0, totalValue: 0 })
  })

  test('a product that is added while the cart loads stays', async () => {
    const release = sandbox.hold('/carrinho/produto/checkout')
    const load = loadCart()
    await checkout.addProductToCart(line(washer))
    await release()
    await load
    expect(checkout.totalQuantity).toBe(5)
  })
})

describe('the cart that was left on this phone', () => {
  const nextRun = () => {
    checkout = new CheckoutController()
    return checkout
  }
  const onRecord = () => vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
  const leaveCart = async (customer: number | null = null) => {
    await checkout.addProductToCart(line(drill, 2))
    await checkout.addProductToCart(line(washer))
    findCart(checkout.checkoutId)!.customer = customer
    await loadCart()
    await onRecord()
    return checkout.checkoutId
  }

  test('comes back for a guest, without what has sold out', async () => {
    const id = await leaveCart()
    const { product } = findCart(id)!.lines[1]!
    const { stock } = product
    product.stock = 0
    await nextRun().recoverCart(undefined)
    await vi.waitFor(() => expect(held()).toEqual([[drill, 2]]))
    product.stock = stock
    expect(checkout.checkoutId).toBe(id)
    expect(onServer()).toEqual([[drill, 2]])
  })

  test('belongs to whoever is there now, though the service has it for another', async () => {
    await leaveCart(1003)
    await nextRun().recoverCart(ana)
    expect(checkout.totalQuantity).toBe(3)
  })

  test('stays when a new start hears that its customer’s session was ended elsewhere', async () => {
    const { userController } = scope
    onTestFinished(() => void Object.assign(scope, { userController }))
    signInAna()
    const id = await leaveCart()
    nextRun()
    scope.userController.user = undefined
    scope.userController.notifyListeners()
    await checkout.recoverCart(undefined)
    expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 3 })
  })

  test.each(['aux.sandbox', '/carrinho/produto/checkout'])('takes up the next product, though %s is silent', async place => {
    const id = await leaveCart()
    sandbox.drop(place)
    expect(await nextRun().addProductToCart(line(hammer))).toBe(true)
    expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 4 })
    expect(onServer()).toHaveLength(3)
  })

  test('is known to the phone though its record fails, and the record is repeated until it stands', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    sandbox.answer('POST https://aux.sandbox/carts', 500)
    await advanceClockUntilDone(checkout.addProductToCart(line(drill)))
    await advanceClockUntilDone(nextRun().recoverCart(undefined))
    expect(held()).toEqual([[drill, 1]])
    expect(savedCartId.get()).toBeNull()
    sandbox.heal()
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 10_000)))
    expect(savedCartId.get()).toBe(checkout.checkoutId)
    vi.useRealTimers()
  })

  test('is there though the first answer was lost', async () => {
    sandbox.lose('POST https://checkout.sandbox/carrinho/produto')
    expect(await checkout.addProductToCart(line(drill))).toBe(false)
    sandbox.heal()
    await nextRun().recoverCart(undefined)
    await vi.waitFor(() => expect(held()).toEqual([[drill, 1]]))
  })

  test('keeps a product whose stock isn’t told', async () => {
    const id = await leaveCart()
    const entregas = [{ itens: [{ idProduct: drill, quantity: 2 }] }]
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas } })
    await nextRun().recoverCart(undefined)
    await vi.waitFor(() => expect(held()).toEqual([[drill, 2]]))
    expect(findCart(id)!.lines).toHaveLength(2)
  })

  test('is not taken for empty when its products can’t be read', async () => {
    await leaveCart()
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: [{ itens: [{ idProduct: {} }] }] } })
    await expect(updateProductsCartFinishOrder(checkout, false)).rejects.toThrow()
    await expect(loadCart()).rejects.toThrow()
    expect(held()).toHaveLength(2)
    expect(checkout.resumeOrderModel!.items).toHaveLength(2)
  })

  test.each<[string, () => unknown]>([
    ['a look at it', () => loadCart().catch(() => undefined)],
    ['a start', () => nextRun().recoverCart(undefined)],
    ['another product', () => checkout.addProductToCart(line(hammer))],
    ['a refused order', () => updateProductsCartFinishOrder(checkout, false).catch(() => undefined)],
    [
      'the record of an earlier installation',
      () => {
        for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
        return nextRun()
          .recoverCart(undefined)
          .catch(() => undefined)
      },
    ],
  ])('stays while a gateway says that there is nothing at all, whoever asks: %s', async (_, ask) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    const id = await advanceClockUntilDone(leaveCart())
    sandbox.answer('https://checkout.sandbox/', 404, { message: 'no Route matched with those values' })
    await advanceClockUntilDone(Promise.resolve(ask()))
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 15_000)))
    sandbox.heal()
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 15_000)))
    await advanceClockUntilDone(checkout.recoverCart(undefined))
    expect([checkout.checkoutId, checkout.totalQuantity]).toEqual([id, 3])
  })

  test('stays when the service is back just after a gateway has said so', async () => {
    const id = await leaveCart()
    sandbox.answer('screen=carrinho', 404, { message: 'no Route matched with those values' })
    const asked = vi.spyOn(sandbox, 'fetch')
    const release = sandbox.hold('/carrinho/persistir')
    const looking = loadCart().catch(() => undefined)
    await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('/carrinho/persistir'))).toBe(true))
    await release()
    await looking
    expect([checkout.checkoutId, checkout.totalQuantity]).toEqual([id, 3])
  })

  test('gives way to a new one once the service has none of that number', async () => {
    await leaveCart()
    checkout.checkoutId = 1
    expect(await nextRun().addProductToCart(line(hammer))).toBe(true)
    expect([checkout.checkoutId === 1, onServer()]).toEqual([false, [[hammer, 1]]])
  })

  describe('when only the saved-cart service remembers it', () => {
    beforeEach(async () => {
      await leaveCart()
      for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    })

    const company = { ...ana, idClient: 1002, typePerson: 'J', isPerson: false }
    test.each([
      ['its owner', ana, 1001, true],
      ['another customer', ana, 1003, false],
      ['a customer when it is nobody’s', ana, null, true],
      ['a company’s buyer, whoever left it', company, 1001, true],
    ])('%s: comes back %#', async (_, customer, owner, comesBack) => {
      findCart(checkout.checkoutId)!.customer = owner
      await nextRun().recoverCart(customer)
      expect(checkout.totalQuantity).toBe(comesBack ? 3 : 0)
    })

    test.each([500, 429])('comes back, and isn’t given up while the service can’t tell: %i', async status => {
      const id = checkout.checkoutId
      sandbox.answer('GET https://aux.sandbox/carts/', status)
      await expect(nextRun().recoverCart(undefined)).rejects.toThrow()
      sandbox.heal()
      await checkout.addProductToCart(line(hammer))
      expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 4 })
    })

    test('holds a first product up for 2 s at most; its own products follow', async () => {
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
      sandbox.delay('GET https://aux.sandbox/carts/', 9000)
      const start = Date.now()
      expect(await advanceClockUntilDone(nextRun().addProductToCart(line(hammer)))).toBe(true)
      expect(Date.now() - start).toBeLessThan(4000)
      expect(held()).toEqual([[hammer, 1]])
      await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 30_000)))
      expect(onServer()).toEqual([
        [hammer, 1],
        [drill, 2],
        [washer, 1],
      ])
      expect([held(), savedCartId.get()]).toEqual([onServer(), checkout.checkoutId])
      vi.useRealTimers()
    })
  })

  test('is forgotten after a reset, but the next one is not', async () => {
    await leaveCart()
    const release = sandbox.hold('DELETE https://aux.sandbox/carts')
    checkout.reseteAll()
    await checkout.addProductToCart(line(hammer))
    await release()
    await onRecord()
    await nextRun().recoverCart(undefined)
    expect(held()).toEqual([[hammer, 1]])
  })
})

test('who quickly asks for one more, and for one more again, gets both', async () => {
  const oneMore = () =>
    checkout.addProductToCart(lines => line(drill, (lines.find(({ idProduct }) => idProduct === drill)?.quantity ?? 0) + 1))
  await Promise.all([oneMore(), oneMore(), oneMore()])
  expect([onServer(), checkout.totalQuantity]).toEqual([[[drill, 3]], 3])
})

test('the service hears whose cart it is while the record of whoever signs in is still on its way', async () => {
  scope.userController = new UserController()
  checkout = new CheckoutController()
  await checkout.addProductToCart(line(drill))
  const release = sandbox.hold(`/cliente/v2/${ana.idClient}`)
  const isIn = scope.userController.signIn(ana.idClient, 'F')
  await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.customer).toBe(ana.idClient))
  expect(scope.userController.user).toBeUndefined()
  await release()
  expect(await isIn).toBe(true)
})

test('the partner of a link is remembered for the customer: no later start counts as a new click, nor is it the next one’s', async () => {
  signInAna()
  const clickedAt = '2026-05-10 15:30:00'
  Data.recoverProductId = ['Prod_Parceiro', '1001', 'OFICINAJA', clickedAt]
  checkout.validateDeepLinks()
  // a push message that is opened later has no partner
  Data.recoverProductId = ['Frente']
  checkout.validateDeepLinks()
  expect(checkout.partnerLink).toEqual(['OFICINAJA', clickedAt])
  await checkout.getDeeplinkSaved(ana)

  Data.recoverProductId = []
  const next = new CheckoutController()
  next.validateDeepLinks()
  await next.getDeeplinkSaved(ana)
  expect(next.partnerLink).toEqual(['OFICINAJA', expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)])

  const known = await getAffiliates(ana.idClient)
  await new Promise(resolve => setTimeout(resolve, 2))
  await next.getDeeplinkSaved(ana)
  expect(await getAffiliates(ana.idClient)).toEqual(known)
  scope.userController.user = undefined
  scope.userController.notifyListeners()
  expect(next.partnerLink).toEqual([])
})
