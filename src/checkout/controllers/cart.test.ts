import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { ana, drill, grinder, hammer, line, washer } from './fixtures'

let checkout: CheckoutController

beforeEach(() => {
  Data.deviceToken = crypto.randomUUID()
  checkout = new CheckoutController()
})
afterEach(() => vi.restoreAllMocks())

const held = () => checkout.cartProducts.map(each => [each.idProduct, each.quantity])
const onServer = () => findCart(checkout.checkoutId)!.lines.map(each => [each.product.code, each.quantity])
const loadCart = () => checkout.getResumeOrder(0, null, false, 'carrinho', false, false, '')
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

  test('a whole list joins what is in the cart', async () => {
    await checkout.addProductToCart(line(drill))
    expect(await checkout.addListProductsToCart(12, [line(hammer, 3), line(washer)])).toBe(true)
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
    expect(await checkout.incrementProduct({ ...item(drill), quantity: 500 })).toBe(false)
    expect(held()[0]).toEqual([drill, 3])
    expect(item(drill).quantity).toBe(3)
  })

  test('without a connection the error goes to the caller and nothing changes', async () => {
    sandbox.drop('PUT https://checkout.sandbox/carrinho/produto')
    await expect(checkout.decrementProduct(item(drill))).rejects.toThrow()
    expect([held()[0], item(drill).quantity]).toEqual([[drill, 3], 3])
  })

  test('one less, a warranty, and a product less', async () => {
    await checkout.decrementProduct(item(drill))
    const [warranty] = item(drill).guarantees
    await checkout.incrementProduct({ ...item(drill), warrantyId: warranty!.idGarantia })
    await checkout.removeProduct(item(hammer))
    expect(checkout.cartProducts).toMatchObject([{ idProduct: drill, quantity: 2, idWarranty: warranty!.idGarantia }])
    expect(checkout).toMatchObject({ warrantyItemsQuantity: 2, totalGuaranteeValue: warranty!.valorGarantia * 2 })
    await checkout.removeProduct(item(drill))
    expect(checkout).toMatchObject({ totalQuantity: 0, totalValue: 0 })
  })

  test('a product that is added while the cart loads stays', async () => {
    sandbox.delay('/carrinho/produto/checkout', 30)
    const load = loadCart()
    sandbox.heal()
    await checkout.addProductToCart(line(washer))
    await load
    expect(checkout.totalQuantity).toBe(5)
  })
})

describe('the cart that was left on this phone', () => {
  const nextRun = () => {
    checkout = new CheckoutController()
    return checkout
  }
  const leaveCart = async (customer: number | null = null) => {
    await checkout.addProductToCart(line(drill, 2))
    await checkout.addProductToCart(line(washer))
    findCart(checkout.checkoutId)!.customer = customer
    await vi.waitFor(() => expect(checkout.savedCartId).toBe(checkout.checkoutId))
    return checkout.checkoutId
  }

  test('comes back for a guest, without what has sold out', async () => {
    const id = await leaveCart()
    const { product } = findCart(id)!.lines[1]!
    const { stock } = product
    product.stock = 0
    await nextRun().recoverCart(Data.deviceToken, undefined)
    product.stock = stock
    expect(checkout.checkoutId).toBe(id)
    expect(held()).toEqual([[drill, 2]])
    expect(onServer()).toEqual([[drill, 2]])
  })

  const company = { ...ana, idClient: 1002, typePerson: 'J' }
  test.each([
    ['its owner', ana, 1001, true],
    ['another customer', ana, 1003, false],
    ['a customer when it is nobody’s', ana, null, true],
    ['a company’s buyer, whoever left it', company, 1001, true],
  ])('%s: comes back %#', async (_, customer, owner, comesBack) => {
    await leaveCart(owner)
    await nextRun().recoverCart(Data.deviceToken, customer)
    expect(checkout.totalQuantity).toBe(comesBack ? 3 : 0)
  })

  test('takes up a product that is added while it comes back', async () => {
    const id = await leaveCart()
    sandbox.delay('/carts/', 20)
    await Promise.all([nextRun().recoverCart(Data.deviceToken, undefined), checkout.addProductToCart(line(hammer))])
    expect(checkout.checkoutId).toBe(id)
    expect(checkout.totalQuantity).toBe(4)
  })

  test('takes up a product that is added before anyone asked for it', async () => {
    const id = await leaveCart()
    expect(await nextRun().addProductToCart(line(hammer))).toBe(true)
    expect(checkout.checkoutId).toBe(id)
    expect(checkout.totalQuantity).toBe(4)
  })

  test('is there though the first answer was lost', async () => {
    sandbox.lose('POST https://checkout.sandbox/carrinho/produto')
    expect(await checkout.addProductToCart(line(drill))).toBe(false)
    sandbox.heal()
    await vi.waitFor(() => expect(checkout.savedCartId).toBe(checkout.checkoutId))
    await nextRun().recoverCart(Data.deviceToken, undefined)
    expect(held()).toEqual([[drill, 1]])
  })

  test.each(['GET https://aux.sandbox/carts/', '/carrinho/produto/checkout'])('isn’t given up while %s fails', async place => {
    const id = await leaveCart()
    sandbox.answer(place, 500)
    await expect(nextRun().recoverCart(Data.deviceToken, undefined)).rejects.toThrow()
    sandbox.heal()
    await checkout.addProductToCart(line(hammer))
    expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 4 })
  })

  test('keeps a product whose stock isn’t told', async () => {
    const id = await leaveCart()
    const entregas = [{ itens: [{ idProduct: drill, quantity: 2 }] }]
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas } })
    await nextRun().recoverCart(Data.deviceToken, undefined)
    expect(held()).toEqual([[drill, 2]])
    expect(findCart(id)!.lines).toHaveLength(2)
  })

  test('is nobody’s without a token', async () => {
    Data.deviceToken = ''
    await checkout.addProductToCart(line(drill))
    await nextRun().recoverCart('', undefined)
    expect(checkout.checkoutId).toBeNull()
  })

  test('is forgotten after a reset, but the next one is not', async () => {
    await leaveCart()
    sandbox.delay('DELETE https://aux.sandbox/carts', 30)
    checkout.reseteAll()
    await checkout.addProductToCart(line(hammer))
    await vi.waitFor(() => expect(checkout.savedCartId).toBe(checkout.checkoutId))
    await nextRun().recoverCart(Data.deviceToken, undefined)
    expect(held()).toEqual([[hammer, 1]])
  })
})

test('the partner of a link is remembered for the customer', async () => {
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
})
