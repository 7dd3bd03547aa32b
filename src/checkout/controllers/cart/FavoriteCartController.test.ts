import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { ana, drill, hammer, line } from '#/checkout/controllers/fixtures'
import { dialogs } from '#/routes/dialogs'
import { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { FavoriteCartController } from './FavoriteCartController'
import { loadCart } from './loadCart'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/user/components/favorites/AddProductToFavoristeList'
import '#/user/components/favorites/ConfirmationAddToListAlertDialog'
import '#/user/components/favorites/CreateNewListAlertDialog'
import '#/user/controllers/UserSqliteController'
import '#/core/components/WarningAlertDialog'

interface Params {
  title: string
  message: string
  name: string
  onName: (name: string) => void
  onConfirm: (name: string, isPublic: boolean) => Promise<boolean>
  onUpdate: () => Promise<boolean>
}

async function save(...products: number[]) {
  scope.checkoutController = new CheckoutController()
  for (const product of products) await scope.checkoutController.addProductToCart(line(product))
  await loadCart()
  void new FavoriteCartController().save(scope.checkoutController.resumeOrderModel!.items)
}

/** The newest dialog, once there are so many. */
async function opened(count = 1) {
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(count))
  const { params, close } = dialogs.list.at(-1)!
  return { ...(params as Params), close }
}

beforeEach(() => {
  localStorage.clear()
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  dialogs.set([])
})

test('a customer makes a list, in spite of a failure, and saves the whole cart in it and in the default one', async () => {
  scope.userController.user = ana
  await save(drill, hammer)
  ;(await opened()).close('create')

  const naming = await opened()
  naming.onName('Oficina')
  sandbox.drop('/favoritos/listas')
  const failure = naming.onConfirm('Oficina', true)
  const warning = await opened(2)
  expect(warning.title).toBe('Falha ao criar uma nova lista de desejo')
  warning.close()
  expect(await failure).toBe(false)
  naming.close()
  ;(await opened()).close('create')

  const again = await opened()
  expect(again.name).toBe('Oficina')
  sandbox.heal()
  expect(await again.onConfirm(again.name, true)).toBe(true)
  again.close()
  const choice = await opened()
  expect(await choice.onUpdate()).toBe(true)
  choice.close('update')
  await vi.waitFor(async () => expect((await opened()).message).toBe('Produtos adicionados aos favoritos.'))
  expect(getFavoriteLists(ana.idClient).map(list => list.entries.map(entry => entry.product))).toEqual([
    [drill, hammer],
    [drill, hammer],
  ])
})

test('a guest’s products stay on the phone', async () => {
  await save(drill, hammer)
  expect((await opened()).message).toBe('Produto adicionado aos favoritos.')
  expect(Data.favorites).toHaveLength(2)
})
