import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { GenericConfigModel } from '#/appConfig/GenericConfigModel'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { sandbox } from '#sandbox/index'
import { HomeController } from './HomeController'
import { ProductController } from './ProductController'
import { refreshDaily } from './refreshDaily'

const home = new HomeController()

beforeEach(() => {
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
})

test('the saved cart waits for its customer, and for the network', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const { userController, checkoutController } = scope
  const recoverCart = vi.spyOn(checkoutController, 'recoverCart')
  userController.setLoading(true)
  sandbox.drop('/carts/')
  void home.loadCartSaved()
  await Promise.resolve()
  expect(recoverCart).not.toHaveBeenCalled()

  userController.user = UserModel.fromJson({ codCliente: 7 })
  userController.setLoading(false)
  while (recoverCart.mock.settledResults[0]?.type !== 'rejected') await new Promise(setImmediate)
  sandbox.heal()
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(recoverCart).toHaveBeenCalledTimes(2))
  expect(recoverCart).toHaveBeenLastCalledWith(userController.user)
})

test('shelves are asked for beside the record of their customer, and drawn once that is there', async () => {
  Data.genericConfig = GenericConfigModel.fromJson({ utilizarVitrineChaordicHome: true })
  const { productController } = scope
  await LoginSqlite.save(1001)
  scope.userController = new UserController()
  const releaseRecord = sandbox.hold('/cliente/v2')
  const releaseShelves = sandbox.hold('/recomendacoes')
  await scope.userController.restore()
  const load = home.loadShelves()
  await releaseShelves()
  expect(productController.listYouBought).toEqual([])
  await releaseRecord()
  await load
  expect(productController.listYouBought).not.toEqual([])
  Data.genericConfig = GenericConfigModel.fromJson({})
})

test('the home that is drawn joins the load that the start began', async () => {
  const getAdminBanners = vi.spyOn(scope.productController, 'getAdminBanners')
  await Promise.all([home.loadShelves(), new HomeController().loadShelves()])
  expect(getAdminBanners).toHaveBeenCalledOnce()
  expect(scope.productController.isLoading).toBe(false)
  await home.refresh()
  expect(getAdminBanners).toHaveBeenCalledTimes(2)
})

test("a home that stays open over midnight asks for the new day's offers, until it has them", async () => {
  const { productController } = scope
  await home.loadShelves()
  const yesterdays = productController.listOffersOfTheDay
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  const stop = refreshDaily()
  const look = async () => {
    vi.advanceTimersByTime(10_000)
    await home.loadShelves()
  }
  await look()
  expect(productController.listOffersOfTheDay).toBe(yesterdays)

  vi.setSystemTime(Date.now() + 24 * 3_600_000)
  sandbox.drop('product.sandbox')
  await look()
  expect(productController.listOffersOfTheDay).toBe(yesterdays)
  sandbox.heal()
  await look()
  const todays = productController.listOffersOfTheDay
  expect(todays).not.toBe(yesterdays)
  await look()
  expect(productController.listOffersOfTheDay).toBe(todays)
  stop()
  vi.useRealTimers()
})
