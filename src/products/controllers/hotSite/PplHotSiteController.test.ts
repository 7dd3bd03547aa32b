/*
 * Checks how a hot site loads, filters and sorts its products, and what a tap on one of them does.
 * The documents live in sandbox collections, one set per hot site, and the tests read them back to
 * see the recorded clicks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { getDocuments, setDocument } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { PplHotSiteController } from './PplHotSiteController'

beforeEach(() => {
  scope.userController = new UserController()
  // Vitest runs a function returned from `beforeEach` after the test, even a failed one, so a
  // dropped request can't disturb the next test.
  return () => sandbox.heal()
})

async function openHotSite(id: string) {
  const controller = new PplHotSiteController(id)
  // Loading also ends after a failure, so this helper serves both outcomes.
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test('the products are sorted by their order, without those that lack a code or a valid price', async () => {
  // A hot site of its own keeps these documents away from the other tests.
  const collection = 'hotsite_ppl/ordem/produtos'
  // Orders 10 and 9 show that numbers are compared: as text, "10" would come before "9".
  setDocument(collection, { ordem: 10, titulo: 'Dez', ppl: 'A', valorDe: '1234.56', valorPor: '1000.00' })
  setDocument(collection, { ordem: 9, titulo: 'Nove', ppl: 'B', valorPor: '5' })
  setDocument(collection, { ordem: 1, titulo: 'Sem código', valorPor: '5' })
  setDocument(collection, { ordem: 2, titulo: 'Sem preço', ppl: 'C', valorPor: 'grátis' })
  const controller = await openHotSite('ordem')
  // "Nove" has no `valorDe`, so its original price is 0.
  expect(controller.value!.map(product => [product.title, product.originalPrice])).toEqual([
    ['Nove', 0],
    ['Dez', 1234.56],
  ])
  controller.dispose()
})

test('products that can’t be loaded are a failure, not an empty hot site', async () => {
  sandbox.drop('hotsite_ppl')
  const controller = await openHotSite('ofertas-exclusivas')
  expect(controller.failure).toBeDefined()
  sandbox.heal()
  await controller.load()
  expect(controller.failure).toBeUndefined()
  expect(controller.value).not.toHaveLength(0)
  controller.dispose()
})

test('a tap opens the product by its price code, and is counted with the code of the customer, or 000 for a guest', async () => {
  const controller = await openHotSite('ofertas-exclusivas')
  const [product] = controller.value!
  controller.openProduct(product!)
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: 0, pplCode: product!.ppl } })
  scope.userController.user = UserModel.fromJson({ codCliente: 1001 })
  controller.openProduct(product!)
  const clicks = () => getDocuments('hotsite_ppl/ofertas-exclusivas/clicks').map(({ fields }) => fields.codCli)
  // Both sides are sorted, because the clicks may be stored in either order.
  await vi.waitFor(() => expect(clicks().toSorted()).toEqual(['000', 1001].toSorted()))
  controller.dispose()
})
