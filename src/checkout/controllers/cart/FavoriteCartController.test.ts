/*
 * Saves a cart as favourites against the sandbox and plays the customer by calling the callbacks
 * of the open dialogs. The saving runs in the background and stops at a dialog until the test
 * closes it, so each step waits for the next dialog before acting. Both tests share the
 * controllers in `scope`, the local storage and the dialog list, which are replaced or emptied
 * before each test.
 */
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
// Load these modules first, because on a busy machine that takes longer than a test waits.
import '#/user/components/favorites/AddProductToFavoristeList'
import '#/user/components/favorites/ConfirmationAddToListAlertDialog'
import '#/user/components/favorites/CreateNewListAlertDialog'
import '#/user/controllers/UserSqliteController'
import '#/core/components/WarningAlertDialog'

/**
 * Joins the fields of several dialogs. The cast in `getDialog` checks nothing, so read only those
 * that the open dialog has.
 */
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
  // Not awaited, because the promise stays pending while a dialog is open, and the test must go on
  // to close it.
  void new FavoriteCartController().saveAsFavorites(scope.checkoutController.resumeOrderModel!.items)
}

/** Waits until that many dialogs are open, and returns the newest one. */
async function getDialog(count = 1) {
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(count))
  const { params, close } = dialogs.list.at(-1)!
  return { ...(params as Params), close }
}

beforeEach(() => {
  localStorage.clear()
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  // The tests end with a dialog still open, which `getDialog` would count in the next one.
  dialogs.setOpenDialogs([])
})

test('a customer creates a list at the second try, and saves the whole cart in it and in the default list', async () => {
  scope.userController.user = ana
  await save(drill, hammer)
  ;(await getDialog()).close('create')

  const naming = await getDialog()
  naming.onName('Oficina')
  sandbox.drop('/favoritos/listas')
  // Awaited only after the warning is closed, because `onConfirm` doesn't answer before that.
  const failure = naming.onConfirm('Oficina', true)
  // Two, because the naming dialog stays open beneath the warning.
  const warning = await getDialog(2)
  expect(warning.title).toBe('Falha ao criar uma nova lista de desejo')
  warning.close()
  expect(await failure).toBe(false)
  naming.close()
  ;(await getDialog()).close('create')

  const again = await getDialog()
  // The name passed to `onName` must survive the failed attempt.
  expect(again.name).toBe('Oficina')
  sandbox.heal()
  expect(await again.onConfirm(again.name, true)).toBe(true)
  again.close()
  const choice = await getDialog()
  expect(await choice.onUpdate()).toBe(true)
  choice.close('saved')
  // Retries the whole check, because the confirmation only opens once the saving has gone on.
  await vi.waitFor(async () => expect((await getDialog()).message).toBe('Produtos adicionados aos favoritos.'))
  expect(getFavoriteLists(ana.idClient).map(list => list.entries.map(entry => entry.product))).toEqual([
    [drill, hammer],
    [drill, hammer],
  ])
})

// Without a user, `saveAsFavorites` takes the branch that needs no choice of lists, so the
// confirmation is the first dialog.
test('a guest’s favourites are saved on the phone', async () => {
  await save(drill, hammer)
  expect((await getDialog()).message).toBe('Produto adicionado aos favoritos.')
  expect(Data.favorites).toHaveLength(2)
})
