/*
 * Tests a guest's favourites through the controller and a real table. Loading copies the rows into
 * the shared `Data.favorites`, so the tests load before they look at it. The table is emptied
 * before each test, but `Data.favorites` keeps its content until the next successful load.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
import { FavoriteSqlite } from './FavoriteSqlite'
import { LoginModelFavorite } from './LoginModelFavorite'

const controller = new UserSqliteController()
const drill = LoginModelFavorite.of(10, 199.9, 180, 171)
const createCartItem = (idSku: number | undefined) => ({ idSku, listPrice: 1, sellingPrice: 2, value: 3.5 })

const loadStoredCodes = async () => {
  await controller.getFavoriteSqLite()
  return Data.favorites.map(favorite => favorite.codProduto)
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
  await FavoriteSqlite.open().deleteAllFavorite()
})

test('a favourite is stored only once, with its prices, until it is deleted', async () => {
  expect(drill.favorite).toBe('199.9;180.0;171.0')
  // Both saves start before either has finished. The check for existing products is part of the
  // insert statement, so the second one adds no row and still succeeds.
  expect(await Promise.all([controller.saveFavoriteSqLite(drill), controller.saveFavoriteSqLite(drill)])).toEqual([true, true])
  await controller.getFavoriteSqLite()
  expect(Data.favorites).toEqual([{ codProduto: 10, precoTabela: 199.9, precoVenda: 180, precoBoleto: 171 }])
  expect(await controller.deleteFavoriteSqLite(10)).toBe(true)
  expect(await loadStoredCodes()).toEqual([])
})

// Product 10 is stored before each case. In the first, `undefined` is filtered out, the second 20
// is merged with the first, and the insert skips 10, which leaves 10, 20, 30.
test.each([
  ['adds new products, but not those without a code', [10, 20, undefined, 30, 20], true, [10, 20, 30]],
  ['succeeds if all products are already stored', [10], true, [10]],
  ['fails if the cart is empty', [], false, [10]],
  ['fails if no product has a code', [undefined], false, [10]],
])('saving a cart: %s', async (_, codes, succeeds, expected) => {
  await controller.saveFavoriteSqLite(drill)
  expect(await controller.saveFavoriteCartSqLite(codes.map(createCartItem))).toBe(succeeds)
  expect(await loadStoredCodes()).toEqual(expected)
})

test('a row that can’t be read is left out, the others are loaded', async () => {
  await controller.saveFavoriteSqLite({ productId: 'null', favorite: '1;2;3' })
  // The sale price between the semicolons is missing, so the whole row is left out.
  await controller.saveFavoriteSqLite({ productId: '5', favorite: '1;;3' })
  await controller.saveFavoriteSqLite(drill)
  expect(await loadStoredCodes()).toEqual([10])
})

test('if the database fails, saving returns false and the loaded favourites stay', async () => {
  await controller.saveFavoriteSqLite(drill)
  await controller.getFavoriteSqLite()
  vi.spyOn(FavoriteSqlite, 'open').mockRejectedValue(new Error('no storage'))
  expect(await controller.saveFavoriteSqLite(drill)).toBe(false)
  expect(await controller.deleteFavoriteSqLite(10)).toBe(false)
  expect(await controller.saveFavoriteCartSqLite([createCartItem(20)])).toBe(false)
  // The database can't be opened here, so this 10 comes from the earlier load: a failed load must
  // not empty `Data.favorites`.
  expect(await loadStoredCodes()).toEqual([10])
  vi.restoreAllMocks()
})
