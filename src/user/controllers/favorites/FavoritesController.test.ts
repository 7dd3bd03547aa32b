/*
 * Checks how `FavoritesController` keeps lists and ticks in step with the signed-in customer,
 * against a sandbox that stands in for the service. Tests switch the customer through the shared
 * `scope`, delay or fail single requests by path, then compare the controller's state and return
 * values with the sandbox's own catalogue and lists.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { ana, drill } from '#/checkout/controllers/fixtures'
import { UserController } from '#/user/controllers/UserController'
import { findProduct } from '#sandbox/catalogue'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { FavoritesController, getFavoritesController } from './FavoritesController'

/** This customer has several lists. */
const elisa = { ...ana, idClient: 1006 }

function setUser(user: UserController['user']) {
  scope.userController.user = user
  // Assigning `user` alone doesn't call the listener that clears an earlier customer's lists.
  scope.userController.notifyListeners()
}

beforeEach(() => {
  // The order matters: the constructor of `FavoritesController` subscribes to whatever
  // `scope.userController` is at that moment, so the user controller must be replaced first.
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  setUser(ana)
})

test('the lists stay if the same customer is loaded again, and are removed when they sign out', async () => {
  const favorites = getFavoritesController()
  expect(await favorites.getFavoriteListCart()).toBeGreaterThan(0)
  // A new object with the same `idClient`: the owner is compared by id, so nothing is cleared.
  setUser({ ...ana })
  expect(favorites.listsCount).toBeGreaterThan(0)
  expect(favorites.checkListIds).not.toEqual([])
  setUser(undefined)
  expect(favorites).toMatchObject({ productLists: [], checkListIds: [] })
})

test('lists that arrive after the customer has changed are ignored', async () => {
  sandbox.delay('/favoritos/listas/cliente/', 50)
  const answer = getFavoritesController().getFavoriteListCart()
  setUser({ ...ana, idClient: 1002 })
  expect(await answer).toBe(0)
  expect(getFavoritesController().productLists).toEqual([])
})

test('a late answer for one product does not change the ticks for the next product, but still returns the number of lists', async () => {
  const [, drills] = getFavoriteLists(elisa.idClient).map(({ code }) => code)
  const favorites = getFavoritesController()
  setUser(elisa)
  const release = sandbox.hold('/produto/1003')
  const late = favorites.getFavoritesListProduct(1003)
  const count = await favorites.getFavoritesListProduct(1011)
  expect(favorites.checkListIds).toEqual([drills])
  // The answer for 1003 comes after the one for 1011. It is no longer the newest request and lists
  // are already shown, so it only returns its count.
  await release()
  expect(await late).toBe(count)
  expect(favorites.checkListIds).toEqual([drills])
})

test.each([
  ['a lost reply', () => sandbox.lose('/adicao-generica'), false],
  ['a request that never arrives', () => sandbox.drop('/adicao-generica'), true],
])('after %s the products of the cart count as added only if the lists contain them', async (_, fail, isError) => {
  const favorites = getFavoritesController()
  await favorites.getFavoriteListCart()
  // Were the product already in a list, the check after a dropped request would find it and report
  // success.
  for (const list of getFavoriteLists(ana.idClient)) list.entries = []
  const { code, sku } = findProduct(drill)!
  fail()
  const product = { productId: code, idSku: sku, listPrice: 300, sellingPrice: 250, value: 230 }
  expect(await favorites.addProductsCartFavorites([product])).toMatchObject({ isError })
  // Without ticked lists the check must fail explicitly, because `every` on an empty array is
  // true.
  favorites.checkListIds = []
  expect(await favorites.addProductsCartFavorites([product])).toMatchObject({ isError: true })
})

test('the products of the cart become favourites with their list price, their price in instalments and their cash price', async () => {
  const favorites = getFavoritesController()
  await favorites.getFavoriteListCart()
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  const { code, sku } = findProduct(drill)!
  await favorites.addProductsCartFavorites([{ productId: code, idSku: sku, listPrice: 300, sellingPrice: 250, value: 230 }])
  // Clearing the spy first makes call 0 the request that adds the products. A request body can be
  // read only once, hence the clone.
  const { produtos } = await fetch.mock.calls[0]![0].clone().json()
  expect(produtos).toEqual([{ codProduto: sku, precoTabela: 300, precoVenda: 250, precoBoleto: 230 }])
})

test('a new list is ticked, and the product stays in the lists that have it', async () => {
  const newList = { idList: 999, nameList: 'Nova', public: true, defaultList: false }
  const [, drills] = getFavoriteLists(elisa.idClient).map(({ code }) => code)
  const favorites = getFavoritesController()
  setUser(elisa)
  await favorites.getFavoritesListProduct(1011)
  favorites.addNewListFavorite(newList)
  // Only the new list joins the ticks because elisa has at least two lists. With exactly one, that
  // one would be ticked too.
  expect(favorites.checkListIds).toEqual([drills, newList.idList])
})
