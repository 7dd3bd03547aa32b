import { beforeEach, expect, test, vi } from 'vitest'
import { getCartQuantities, startVisit } from '#/products/controllers/product/fixtures'
import { sandbox } from '#sandbox/index'
import { BusinessPageController } from './BusinessPageController'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/checkout/controllers/operations/lines'

const workshop = 3
const essential = 12
/** Stands in two categories of the kit. */
const drill = 1001
const withoutLimit = 1025

let notices: string[]
beforeEach(() => {
  notices = startVisit()
})

async function openKit(kit?: number) {
  const controller = new BusinessPageController(workshop, kit)
  await vi.waitFor(() => expect(controller.price).toBeDefined())
  return controller
}

const products = ({ listProducts }: BusinessPageController) => listProducts.flatMap(({ products }) => products)
const product = (controller: BusinessPageController, code: number) =>
  products(controller).find(({ idProduct }) => idProduct === code)!
const quantities = (controller: BusinessPageController, code: number) =>
  products(controller)
    .filter(({ idProduct }) => idProduct === code)
    .map(({ qtdSelected }) => qtdSelected)

test('a product has one quantity wherever it stands in the kit, at least 1 and no more than may be bought', async () => {
  const controller = await openKit()
  const before = controller.price!.cash
  controller.setQuantity(product(controller, drill), 3)
  expect(quantities(controller, drill)).toEqual([3, 3])
  await vi.waitFor(() => expect(controller.price?.cash).toBeGreaterThan(before))

  const { limit } = product(controller, drill)
  controller.setQuantity(product(controller, drill), 99_999)
  expect(quantities(controller, drill)).toEqual([limit, limit])
  expect(notices).toEqual([`✗ Quantidade disponível: ${limit}`])
  controller.setQuantity(product(controller, withoutLimit), 2)
  controller.setQuantity(product(controller, drill), 0)
  expect([...quantities(controller, drill), ...quantities(controller, withoutLimit)]).toEqual([1, 1, 1])

  controller.removeProduct(product(controller, drill))
  expect(quantities(controller, drill)).toEqual([])
})

test('a category goes with its last product', async () => {
  const controller = await openKit(13)
  const [bench] = controller.listProducts.at(-1)!.products
  controller.removeProduct(bench!)
  expect(controller.listProducts).toHaveLength(1)
})

test('only the price of the latest quantities is shown', async () => {
  const controller = await openKit()
  const release = sandbox.hold('/preco')
  controller.setQuantity(product(controller, drill), 5)
  controller.setQuantity(product(controller, drill), 1)
  await vi.waitFor(() => expect(controller.price).toBeDefined())
  const { price } = controller
  await release()
  expect(controller.price).toBe(price)
})

test('a price that can’t be had leaves no older one', async () => {
  const controller = await openKit()
  sandbox.drop('/preco')
  controller.setQuantity(product(controller, drill), 1)
  await vi.waitFor(() => expect(controller.isLoadingPrice).toBe(false))
  expect(controller.price).toBeUndefined()
})

test.each([
  ['in order', () => undefined, '✓ Lista adicionada', 5],
  ['with the answer lost', () => sandbox.lose('/favoritos/listas/carrinho'), '✓ Lista adicionada', 5],
  ['never sent', () => sandbox.drop('/favoritos/listas/carrinho'), '✗ Falha ao adicionar os produtos no carrinho', 0],
])('a kit goes into the cart without what is sold out: %s', async (_, meet, notice, lines) => {
  const controller = await openKit(essential)
  meet()
  await Promise.all([controller.addCart(), controller.addCart()])
  expect(notices).toEqual([notice])
  expect(getCartQuantities()).toHaveLength(lines)
})
