/*
 * Tests how loading the home works together with the sign-in, the cart and the change of day,
 * using the real controllers against a sandbox of the services. The tests hold, drop or replace
 * answers to fix the order of events, and fake only the clocks they need, so that promises go on
 * as usual. The running load is shared by the whole module, so a test has to wait for its load
 * before the next one starts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { GenericConfigModel } from '#/appConfig/GenericConfigModel'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { saveAffiliates } from '#/checkout/repository/affiliates'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { sandbox } from '#sandbox/index'
import { HomeController } from './HomeController'
import { ProductController } from './ProductController'
import { refreshHomeAtMidnight } from './refreshHomeAtMidnight'

/**
 * One instance is enough for all tests: it keeps no state and reads the controllers from `scope`
 * at each call, so it sees the new ones made below.
 */
const home = new HomeController()

beforeEach(() => {
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
})

test('the saved cart is restored once the customer is loaded; without network it is tried again', async () => {
  // Only `setTimeout` is faked, because the loop below needs a real `setImmediate`. The retry is
  // due after 10 seconds, which the test doesn't have to sit through.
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
  // Each `setImmediate` lets the pending promises finish, so once the rejection is visible, the
  // `catch` in `loadCartSaved` has set its timer too.
  while (recoverCart.mock.settledResults[0]?.type !== 'rejected') await new Promise(setImmediate)
  // The network has to be back before the timer runs, or the second try would fail as well.
  sandbox.heal()
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(recoverCart).toHaveBeenCalledTimes(2))
  expect(recoverCart).toHaveBeenLastCalledWith(userController.user)
})

test('the partner whose link a customer has followed earlier still earns on their purchases', async () => {
  await saveAffiliates('OFICINAJA', 1001)
  await scope.userController.signIn(1001)
  home.restoreSession()
  // `restoreSession` returns nothing to wait for, so the result is polled.
  await vi.waitFor(() => expect(scope.checkoutController.partnerLink[0]).toBe('OFICINAJA'))
})

test('personal shelves are requested while the customer’s record is loading, and shown once it has arrived', async () => {
  Data.genericConfig = GenericConfigModel.fromJson({ utilizarVitrineChaordicHome: true })
  const { productController } = scope
  await LoginSqlite.save(1001)
  scope.userController = new UserController()
  // Both answers are held, so the test decides their order: first the shelves, then the customer's
  // record.
  const releaseRecord = sandbox.hold('/cliente/v2')
  const releaseShelves = sandbox.hold('/recomendacoes')
  await scope.userController.restoreSignIn()
  const load = home.startOrJoinLoad()
  await releaseShelves()
  // The shelves have arrived, but it isn't confirmed yet whose they are.
  expect(productController.listYouBought).toEqual([])
  await releaseRecord()
  await load
  expect(productController.listYouBought).not.toEqual([])
  // The configuration is static and would otherwise stay switched on for the following tests.
  Data.genericConfig = GenericConfigModel.fromJson({})
})

test('if the home loads while the start of the app is loading it already, both share one load', async () => {
  const getAdminBanners = vi.spyOn(scope.productController, 'getAdminBanners')
  // Two instances are used on purpose: the load is shared through a variable of the module, not
  // through a field.
  await Promise.all([home.startOrJoinLoad(), new HomeController().startOrJoinLoad()])
  expect(getAdminBanners).toHaveBeenCalledOnce()
  expect(scope.productController.isLoading).toBe(false)
  // The finished load has been cleared, so a refresh starts a second one instead of joining it.
  await home.refresh()
  expect(getAdminBanners).toHaveBeenCalledTimes(2)
})

test('after midnight an open home loads the new offers of the day, and tries again until it has them', async () => {
  const { productController } = scope
  await home.startOrJoinLoad()
  const oldOffers = productController.listOffersOfTheDay
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  const stop = refreshHomeAtMidnight()
  // Moves the clock to the next check, then joins the load which that check has started. If none
  // is running, this starts one, which leaves shelves that are already loaded as they are.
  const waitForNextCheck = async () => {
    vi.advanceTimersByTime(10_000)
    await home.startOrJoinLoad()
  }
  await waitForNextCheck()
  expect(productController.listOffersOfTheDay).toBe(oldOffers)

  // 24 × 3,600,000 ms is one day, so the date changes whatever the time of the test run.
  vi.setSystemTime(Date.now() + 24 * 3_600_000)
  sandbox.drop('product.sandbox')
  await waitForNextCheck()
  expect(productController.listOffersOfTheDay).toBe(oldOffers)
  sandbox.heal()
  await waitForNextCheck()
  const newOffers = productController.listOffersOfTheDay
  expect(newOffers).not.toBe(oldOffers)
  // Another check must keep the very same array, which shows that the tries stop after a success.
  await waitForNextCheck()
  expect(productController.listOffersOfTheDay).toBe(newOffers)
  stop()
  vi.useRealTimers()
})

test('if only the new offers of the day fail after midnight, the old ones disappear, and the new ones are tried less and less often', async () => {
  const { productController } = scope
  await home.startOrJoinLoad()
  // The spies are set after the first load, so they count only what happens after midnight.
  const getAdminBanners = vi.spyOn(productController, 'getAdminBanners')
  const loadMissingOffers = vi.spyOn(productController, 'loadMissingOffersOfTheDay')
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date', 'performance'] })
  const stop = refreshHomeAtMidnight()
  vi.setSystemTime(Date.now() + 48 * 3_600_000) // the test before has already loaded tomorrow's offers
  sandbox.answer('/produto/ofertasdodia', 204) // perhaps the store has no offers today
  vi.advanceTimersByTime(10_000)
  await vi.waitFor(() => expect(productController.listOffersOfTheDay).toEqual([]))
  expect(productController.listBestSellers).not.toEqual([])
  // 600,000 ms hold 60 checks of 10 seconds. Fewer than 10 requests in that time prove that the
  // waits grow.
  vi.advanceTimersByTime(600_000)
  expect(loadMissingOffers.mock.calls.length).toBeLessThan(10)
  sandbox.heal()
  vi.advanceTimersByTime(600_000)
  await vi.waitFor(() => expect(productController.listOffersOfTheDay).not.toEqual([]))
  expect(getAdminBanners).toHaveBeenCalledOnce() // the rest of the home isn't loaded again
  stop()
  vi.useRealTimers()
})
