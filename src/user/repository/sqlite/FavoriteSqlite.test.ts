import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
import { FavoriteSqlite } from './FavoriteSqlite'
import { LoginModelFavorite } from './LoginModelFavorite'

const controller = new UserSqliteController()
const drill = LoginModelFavorite.of(10, 199.9, 180, 171)
const item = (idSku: number | undefined) => ({ idSku, listPrice: 1, sellingPrice: 2, value: 3.5 })

const stored = async () => {
  await controller.getFavoriteSqLite()
  return Data.favorites.map(favorite => favorite.codProduto)
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
  await FavoriteSqlite.open().deleteAllFavorite()
})

test('a favourite comes back with its prices, once, until it is deleted', async () => {
  expect(drill.favorite).toBe('199.9;180.0;171.0')
  expect(await Promise.all([controller.saveFavoriteSqLite(drill), controller.saveFavoriteSqLite(drill)])).toEqual([true, true])
  await controller.getFavoriteSqLite()
  expect(Data.favorites).toEqual([{ codProduto: 10, precoTabela: 199.9, precoVenda: 180, precoBoleto: 171 }])
  expect(await controller.deleteFavoriteSqLite(10)).toBe(true)
  expect(await stored()).toEqual([])
})

test.each([
  ['new products are added, those without a code left out', [10, 20, undefined, 30, 20], true, [10, 20, 30]],
  ['all stored already', [10], true, [10]],
  ['an empty cart', [], false, [10]],
  ['no product with a code', [undefined], false, [10]],
])('saving a cart: %s', async (_, codes, succeeds, expected) => {
  await controller.saveFavoriteSqLite(drill)
  expect(await controller.saveFavoriteCartSqLite(codes.map(item))).toBe(succeeds)
  expect(await stored()).toEqual(expected)
})

test('a row that does not read costs only itself', async () => {
  await controller.saveFavoriteSqLite({ productId: 'null', favorite: '1;2;3' })
  await controller.saveFavoriteSqLite({ productId: '5', favorite: '1;;3' })
  await controller.saveFavoriteSqLite(drill)
  expect(await stored()).toEqual([10])
})

test('a failure is reported, and the copy stays as it was', async () => {
  await controller.saveFavoriteSqLite(drill)
  await controller.getFavoriteSqLite()
  vi.spyOn(FavoriteSqlite, 'open').mockRejectedValue(new Error('no storage'))
  expect(await controller.saveFavoriteSqLite(drill)).toBe(false)
  expect(await controller.deleteFavoriteSqLite(10)).toBe(false)
  expect(await controller.saveFavoriteCartSqLite([item(20)])).toBe(false)
  expect(await stored()).toEqual([10])
  vi.restoreAllMocks()
})
