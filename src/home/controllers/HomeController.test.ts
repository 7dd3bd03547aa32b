import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { UserModel } from '#/core/models/UserModel'
import { ProductController } from '#/products/controllers/ProductController'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { HomeController } from './HomeController'

const home = new HomeController()

beforeEach(() => {
  Data.deviceToken = 'this-phone'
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
  while (!vi.getTimerCount()) await new Promise(setImmediate)
  sandbox.heal()
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(recoverCart).toHaveBeenCalledTimes(2))
  expect(recoverCart).toHaveBeenLastCalledWith(expect.any(String), userController.user)
})

test('the home that is drawn joins the load that the start began', async () => {
  const getAdminBanners = vi.spyOn(scope.productController, 'getAdminBanners')
  await Promise.all([home.loadShelves(), new HomeController().loadShelves()])
  expect(getAdminBanners).toHaveBeenCalledOnce()
  expect(scope.productController.isLoading).toBe(false)
  await home.refresh()
  expect(getAdminBanners).toHaveBeenCalledTimes(2)
})
