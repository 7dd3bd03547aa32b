/*
 * Checks that a customer hears about a price that has risen since they saw it, whichever way they
 * buy. Each scenario in `waysToBuy` shows a price, changes the sandbox catalogue and then adds the
 * product. Loading the cart afterwards brings up the notice, which lands in `notices`. The order
 * matters: a price raised before it is shown leaves nothing to compare. The remaining tests cover
 * prices that need no notice, several rises at once, and a cart that changes during loading.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CartLines } from '#/checkout/controllers/cart/CartLines'
import { loadCart } from '#/checkout/controllers/cart/loadCart'
import { saveSeenPrice } from '#/checkout/controllers/cart/seenPrices'
import { FinishOrderController } from '#/checkout/controllers/finishOrder/FinishOrderController'
import { changeProduct, line } from '#/checkout/controllers/fixtures'
import { buyAgain } from '#/checkout/controllers/orders/buyAgain'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { formatMoney } from '#/core/utils/money'
import { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import { productsListFavorite } from '#/user/repository/favorites'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { findProduct } from '#sandbox/catalogue'
import { findOrder } from '#sandbox/checkout/orders'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { BusinessPageController } from './business/BusinessPageController'
import { addToCartOrOpenProduct } from './card/addToCartOrOpenProduct'
import { addListToCart } from './favorites/addListToCart'
import { addCartShowcase } from './product/addCartShowcase'
import { addToCart } from './product/addToCart'
import { addToCartWhenLoaded } from './product/addToCartWhenLoaded'
import { addToCartBuyTogether } from './product/buyTogether'
import { createControllerAndLoadProduct } from './product/fetchProduct'
import { loadProductPage, resetAppAndCollectNotices } from './product/fixtures'

const drill = 1001 // in a kit, and in Elisa's favourite list
const hammer = 1015
const exclusive = 1011
const orderId = '9104216'
/**
 * The 1001 here is a customer's id, like `idClient` below, and only happens to equal the product
 * code in `drill`.
 */
const ordered = findOrder(orderId, 1001)!.lines[0]!.product

let notices: string[]

beforeEach(() => {
  notices = resetAppAndCollectNotices()
})

/**
 * Read once, before any test raises the price, so `card` keeps the old price in every scenario.
 */
const shownPrice = findProduct(hammer)!.cashPrice
const card = ProductCardModel.create({ code: hammer, billetPrice: shownPrice })

type RaisePrice = () => void

/** All ways to buy: each function shows the customer a price, raises it, and adds the product to the cart. */
const waysToBuy: [string, number, (raisePrice: RaisePrice) => Promise<unknown>][] = [
  [
    'its page',
    hammer,
    async raisePrice => {
      const page = await loadProductPage(hammer)
      raisePrice()
      await addToCart(page)
    },
  ],
  [
    'its page, at an exclusive price that ends',
    exclusive,
    async () => {
      const page = await loadProductPage(0, { pplCode: 'TORVALE15' })
      // Ignores `raisePrice`: the price rises because the exclusive one ends. The regular cash
      // price stays as it was, so the notice must name that one, not the price plus 10.
      changeProduct(exclusive, { exclusivePrice: undefined })
      await addToCart(page)
    },
  ],
  [
    'a card',
    hammer,
    raisePrice => {
      raisePrice()
      return addToCartOrOpenProduct(card)
    },
  ],
  [
    'a card, bought on its page before the product is loaded',
    hammer,
    raisePrice => {
      raisePrice()
      // The page loads after the rise and so gets the new price. Only the second argument still
      // carries the price that the customer saw on the card.
      return addToCartWhenLoaded(createControllerAndLoadProduct({ productId: hammer }), card.billetPrice)
    },
  ],
  [
    '"Compre junto"',
    hammer,
    async raisePrice => {
      const page = await loadProductPage(hammer)
      // The offers may arrive later than the product. Without this wait, they could load after the
      // rise and already have the new price.
      await vi.waitFor(() => expect(page.buyTogetherCount).toBe(3))
      raisePrice()
      await addToCartBuyTogether(page)
    },
  ],
  [
    '"Aproveite e leve também"',
    hammer,
    raisePrice => {
      raisePrice()
      // For `buyTogether`, the model reads its price from `preco`, so this product still has the
      // old price.
      return addCartShowcase(ProductsCartAnimationModel.fromJson('buyTogether', { id: hammer, preco: shownPrice }))
    },
  ],
  [
    'a kit',
    drill,
    async raisePrice => {
      const kit = new BusinessPageController(3)
      await vi.waitFor(() => expect(kit.price).toBeDefined())
      raisePrice()
      await kit.addCart()
    },
  ],
  [
    'a favourite list',
    drill,
    async raisePrice => {
      const { value } = await productsListFavorite(getFavoriteLists(1006)[0]!.code, 1, 20)
      raisePrice()
      await addListToCart(value!.products)
    },
  ],
  [
    'an order that is bought again',
    ordered.code,
    async raisePrice => {
      const { value } = await getMyOrdersDetail(1001, orderId)
      raisePrice()
      await buyAgain(value!)
    },
  ],
  [
    'an unpaid order that is placed again',
    ordered.code,
    async raisePrice => {
      const orderInfoClient = { idClient: 1001 }
      const listProducts = [{ productId: ordered.code, value: ordered.cashPrice }]
      raisePrice()
      // The cast lets the scenario pass just these three fields. `value` holds the price from the
      // order, which is the one the customer saw.
      const result = new FinishOrderController({ orderId, orderInfoClient, listProducts } as FinishOrderModel)
      await result.remakeOrder()
      result.dispose()
    },
  ],
  [
    'the cart, with one unit more',
    hammer,
    async raisePrice => {
      await scope.checkoutController.addProductToCart(line(hammer))
      // This load shows the old price and gives `CartLines` the line to increment.
      await loadCart()
      raisePrice()
      const cart = new CartLines()
      await cart.incrementProduct(cart.items[0]!)
      // Without this wait, the test could load the cart before the extra unit is saved.
      await cart.waitUntilSaved()
    },
  ],
]

test.each(waysToBuy)('a customer is told once that a price has risen since they saw it: %s', async (_, code, add) => {
  // Both values are taken before `add` runs, because the scenario changes this product in the
  // catalogue.
  const { name, cashPrice } = findProduct(code)!
  const higherPrice = cashPrice + 10
  await add(() => changeProduct(code, { cashPrice: higherPrice }))
  await loadCart()
  // The second load must not repeat the notice: the list below has exactly one entry.
  await loadCart()
  const changes = notices.filter(notice => notice.includes('O preço mudou'))
  const newPrice = code === exclusive ? cashPrice : higherPrice
  expect(changes).toEqual([`✗ O preço mudou: ${name} custa agora ${formatMoney(newPrice)}`])
})

test('no notice appears for a price that is unchanged, that was never shown, or that is higher for fewer units', async () => {
  const [disc, tape] = [1009, 1021]
  await addToCartOrOpenProduct(card)
  await addToCartOrOpenProduct(ProductCardModel.create({ code: tape }))
  // Six units get a lower unit price. Taking some away below raises it, but the product itself
  // hasn't become dearer.
  await scope.checkoutController.addProductToCart(line(disc, 6))
  await loadCart()
  const cart = new CartLines()
  cart.decrementProduct(cart.items.find(({ productId }) => productId === disc)!)
  await cart.waitUntilSaved()
  await loadCart()
  // Stricter than the test above: a notice of any kind fails it.
  expect(notices).toEqual([])
})

test('of many higher prices only two are named; one whose product isn’t in the cart yet is told when it is', async () => {
  const { cashPrice } = findProduct(hammer)!
  const codes = [drill, 1010, 1009, 1021]
  for (const code of codes) {
    // A seen price of 1 makes the real price count as a rise.
    saveSeenPrice(code, 1)
    await scope.checkoutController.addProductToCart(line(code))
  }
  // The hammer isn't in the cart yet, so the first load must neither mention it nor forget its
  // seen price. Of the four products in the cart, two are named and 4 - 2 = 2 are counted as
  // others.
  saveSeenPrice(hammer, 1)
  await loadCart()
  expect(notices).toEqual([
    expect.stringMatching(/^✗ O preço mudou: Furadeira.*, Lavadora.*\. Outros 2 produtos também custam mais$/),
  ])
  await scope.checkoutController.addProductToCart(line(hammer))
  await loadCart()
  expect(notices[1]).toContain(formatMoney(cashPrice))
})

test('the customer is told about a higher price also if the cart changes while it loads', async () => {
  const { checkoutController: checkout } = scope
  saveSeenPrice(hammer, 1)
  await checkout.addProductToCart(line(hammer))
  const release = sandbox.hold('/carrinho/produto/checkout')
  // Not awaited, because the answer is held until `release`. The hold must be in place before the
  // load starts, or the answer could arrive before the cart changes.
  const load = loadCart()
  // The action does nothing; taking the lock is enough to stand for a change during the load.
  await checkout.withCartLock(async () => undefined)
  await release()
  await load
  expect(notices).toEqual([expect.stringContaining('O preço mudou')])
})
