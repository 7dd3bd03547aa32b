import { beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { ana } from '#/checkout/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { FavoritesController, favoritesController } from './FavoritesController'

function change(user: UserController['user']) {
  scope.userController.user = user
  scope.userController.notifyListeners()
}

beforeEach(() => {
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  change(ana)
})

test('the next customer sees nothing of the one before, and a refresh of the same one loses nothing', async () => {
  const favorites = favoritesController()
  expect(await favorites.getFavoriteListCart()).toBeGreaterThan(0)
  change({ ...ana })
  expect(favorites.listsCount).toBeGreaterThan(0)
  expect(favorites.checkListIds).not.toEqual([])
  change(undefined)
  expect(favorites).toMatchObject({ productLists: [], checkListIds: [] })
})

test('lists that arrive after their customer has left are dropped', async () => {
  sandbox.delay('/favoritos/listas/cliente/', 50)
  const answer = favoritesController().getFavoriteListCart()
  change({ ...ana, idClient: 1002 })
  expect(await answer).toBe(0)
  expect(favoritesController().productLists).toEqual([])
})
