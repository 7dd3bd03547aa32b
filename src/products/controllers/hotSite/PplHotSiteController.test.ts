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
  return () => sandbox.heal()
})

async function opened(id: string) {
  const controller = new PplHotSiteController(id)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test('products stand in their order; one without a code or with a price that is none is left out', async () => {
  const site = 'hotsite_ppl/ordem/produtos'
  setDocument(site, { ordem: 10, titulo: 'Dez', ppl: 'A', valorDe: '1234.56', valorPor: '1000.00' })
  setDocument(site, { ordem: 9, titulo: 'Nove', ppl: 'B', valorPor: '5' })
  setDocument(site, { ordem: 1, titulo: 'Sem código', valorPor: '5' })
  setDocument(site, { ordem: 2, titulo: 'Sem preço', ppl: 'C', valorPor: 'grátis' })
  const controller = await opened('ordem')
  expect(controller.value!.map(product => [product.title, product.originalPrice])).toEqual([
    ['Nove', 0],
    ['Dez', 1234.56],
  ])
  controller.dispose()
})

test('a failure is no empty hot site', async () => {
  sandbox.drop('hotsite_ppl')
  const controller = await opened('ofertas-exclusivas')
  expect(controller.failure).toBeDefined()
  sandbox.heal()
  await controller.load()
  expect(controller.failure).toBeUndefined()
  expect(controller.value).not.toHaveLength(0)
  controller.dispose()
})

test('a tap opens the product by the code of its price and is counted, that of a guest without a name', async () => {
  const controller = await opened('ofertas-exclusivas')
  const [product] = controller.value!
  controller.openProduct(product!)
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: 0, pplCode: product!.ppl } })
  scope.userController.user = UserModel.fromJson({ codCliente: 1001 })
  controller.openProduct(product!)
  const clicks = () => getDocuments('hotsite_ppl/ofertas-exclusivas/clicks').map(({ fields }) => fields.codCli)
  await vi.waitFor(() => expect(clicks().toSorted()).toEqual(['000', 1001].toSorted()))
  controller.dispose()
})
