/*
 * Drives `BusinessPageController` through a kit's life against the sandbox: opening it, changing
 * quantities, removing products and adding the rest to the cart. A change replaces `listProducts`
 * at once and then loads a price in the background, so the tests check quantities immediately but
 * wait for anything about the price. Notices and cart lines show what the customer would see in
 * the end.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getCartQuantities, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { sandbox } from '#sandbox/index'
import { BusinessPageController } from './BusinessPageController'
// Import this in advance: on a busy machine, loading it would take longer than a test waits.
import '#/checkout/controllers/operations/lines'

const workshop = 3
const essential = 12
/** It is in two categories of the kit. */
const drill = 1001
const withoutLimit = 1025

let notices: string[]
beforeEach(() => {
  notices = resetAppAndCollectNotices()
})

async function openKit(kit?: number) {
  const controller = new BusinessPageController(workshop, kit)
  // The price is loaded last, after the group and the kit's products, so once it is defined
  // `listProducts` is filled too. Without a `kit`, the group's first one is opened.
  await vi.waitFor(() => expect(controller.price).toBeDefined())
  return controller
}

const products = ({ listProducts }: BusinessPageController) => listProducts.flatMap(({ products }) => products)
/**
 * Look the product up again after each change. `setQuantity` puts copies into the list and
 * compares the request with the `qtdSelected` of the object it gets, so an old object could make
 * it skip a change.
 */
const product = (controller: BusinessPageController, code: number) =>
  products(controller).find(({ idProduct }) => idProduct === code)!
const quantities = (controller: BusinessPageController, code: number) =>
  products(controller)
    .filter(({ idProduct }) => idProduct === code)
    .map(({ qtdSelected }) => qtdSelected)

test('a product has the same quantity in all categories of the kit, from 1 to the most that may be bought', async () => {
  const controller = await openKit()
  const before = controller.price!.cash
  controller.setQuantity(product(controller, drill), 3)
  expect(quantities(controller, drill)).toEqual([3, 3])
  // The change clears the price at once, hence the `?.`; the wait goes on until the higher total
  // has arrived.
  await vi.waitFor(() => expect(controller.price?.cash).toBeGreaterThan(before))

  const { limit } = product(controller, drill)
  controller.setQuantity(product(controller, drill), 99_999)
  expect(quantities(controller, drill)).toEqual([limit, limit])
  expect(notices).toEqual([`✗ Quantidade disponível: ${limit}`])
  controller.setQuantity(product(controller, withoutLimit), 2)
  // 0 is raised to 1 without a notice; only `removeProduct` takes a product out of the kit.
  controller.setQuantity(product(controller, drill), 0)
  expect([...quantities(controller, drill), ...quantities(controller, withoutLimit)]).toEqual([1, 1, 2])

  controller.removeProduct(product(controller, drill))
  expect(quantities(controller, drill)).toEqual([])
})

test('a category disappears when its last product is removed', async () => {
  const controller = await openKit(13)
  const [bench] = controller.listProducts.at(-1)!.products
  controller.removeProduct(bench!)
  expect(controller.listProducts).toHaveLength(1)
})

test('after two quick changes of a quantity, the price for the first one is ignored', async () => {
  const controller = await openKit()
  // Holds back the price for quantity 5, while the one for quantity 1 can still arrive. Releasing
  // it later makes the answers come in the wrong order.
  const release = sandbox.hold('/preco')
  controller.setQuantity(product(controller, drill), 5)
  controller.setQuantity(product(controller, drill), 1)
  await vi.waitFor(() => expect(controller.price).toBeDefined())
  const { price } = controller
  await release()
  // Checks identity, since a late answer would have put another object here. It is dropped because
  // `listProducts` is no longer the array it was requested for.
  expect(controller.price).toBe(price)
})

test('if the new price can’t be loaded, the old one is no longer shown', async () => {
  const controller = await openKit()
  sandbox.drop('/preco')
  // The quantity must differ from the current one, otherwise `setQuantity` returns early and no
  // price is requested.
  controller.setQuantity(product(controller, drill), 1)
  // `isLoadingPrice` is already true when `setQuantity` returns, so this waits for the failed
  // request. Waiting for an undefined price would end at once, because the change itself clears
  // it.
  await vi.waitFor(() => expect(controller.isLoadingPrice).toBe(false))
  expect(controller.price).toBeUndefined()
})

test.each([
  ['the service answers', () => undefined, '✓ Lista adicionada', 5],
  ['the answer gets lost', () => sandbox.lose('/favoritos/listas/carrinho'), '✓ Lista adicionada', 5],
  ['the request gets lost', () => sandbox.drop('/favoritos/listas/carrinho'), '✗ Falha ao adicionar os produtos no carrinho', 0],
])('a kit is added to the cart without its sold-out products: %s', async (_, respond, notice, lines) => {
  const controller = await openKit(essential)
  respond()
  // The second call comes while the first is still running, and must add neither a notice nor
  // further lines.
  await Promise.all([controller.addCart(), controller.addCart()])
  expect(notices).toEqual([notice])
  expect(getCartQuantities()).toHaveLength(lines)
})

test('if only sold-out products are left in the kit, nothing is sent to the cart', async () => {
  const controller = await openKit(essential)
  // The loop runs over an array made before the first removal, so replacing `listProducts` inside
  // it skips no product.
  for (const entry of products(controller)) if (!entry.isSoldOut) controller.removeProduct(entry)
  // Makes sure that sold-out products remain; with an empty kit, the test would say nothing about
  // leaving them out.
  expect(products(controller)).not.toEqual([])
  await controller.addCart()
  expect(notices).toEqual(['✗ Não há produtos para adicionar no carrinho'])
  expect(getCartQuantities()).toEqual([])
})
