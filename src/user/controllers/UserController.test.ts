/*
 * Checks how a customer is signed in, kept signed in and signed out, against a sandbox that plays
 * the services. Most tests sign in, let the sandbox delay, drop or change an answer, and then look
 * at the controller, the storage or the service's list of phones. A second controller plays the
 * next start of the app: it finds what the first one left in local storage and in the database.
 * Because tests share this storage, it is emptied before each of them, and afterwards the
 * controllers are signed out and open requests are awaited.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { waitForIdleNetwork } from '#/core/repository/http'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { durableStorage } from '#/platform/durableStorage'
import * as waiting from '#/platform/wait'
import * as ClientRepository from '#/user/repository/ClientRepository'
import * as DeviceRepository from '#/user/repository/devices'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { importedFavorites } from '#sandbox/client/favorites'
import { sandbox } from '#sandbox/index'
import { getAddress, getCompany, getNotifications, updateCards, updateProfileImage } from './customerLoaders'
import { registerDeviceOrSignOut, signOutElsewhere, unregisterDevice } from './devices'
import { clearPhoneFavorites } from './favorites/guestFavorites'
import { hasFlag, setFlag } from './signInFlags'
import { UserController as OriginalController } from './UserController'
import { UserSqliteController } from './UserSqliteController'

/**
 * Customers of the sandbox: a person with two addresses and two cards, a buyer with a company
 * instead of addresses, and an affiliate who has accepted the prize draw.
 */
const ana = 1001
const companyBuyer = 1002
const affiliate = 1006

/**
 * Reads the favourites that are stored on the phone. Those that have reached an account are in
 * `importedFavorites`.
 */
const guestFavorites = () => FavoriteSqlite.open().getFavorites()

/** The controllers of the running test. */
const controllers = new Set<OriginalController>()

/**
 * Takes the place of the imported controller in this file, so that each one built here is
 * remembered and signed out after its test.
 */
class UserController extends OriginalController {
  constructor() {
    super()
    controllers.add(this)
  }
}

// With `shouldAdvanceTime` the fake clock follows the real one, so timeouts still end in tests
// that never move it themselves.
beforeEach(async () => {
  // a controller's timers end with its test, because `afterEach` removes the fake ones
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  // A sign-in left by the previous test would otherwise be restored by a controller of this one.
  // The favourites in `Data` are in memory, so emptying the storage doesn't remove them.
  localStorage.clear()
  await LoginSqlite.remove()
  await clearPhoneFavorites()
  Data.favorites = []
})

// Otherwise a controller could still load its customer, or add the phone to their list, during the next test.
afterEach(async () => {
  // Some tests use a clock that moves only by hand. A timeout in the steps below could then wait
  // forever, so the real timers come back first. The services are healed before the sign-outs for
  // the same reason: their requests should get through.
  vi.useRealTimers()
  sandbox.heal()
  for (const controller of controllers) await controller.signOut()
  controllers.clear()
  await unregisterDevice() // this waits for the other changes of the list
  await waitForIdleNetwork()
})

/**
 * Signs in with a new controller and puts it in `scope`, for functions such as `getAddress` that
 * are called without one. `isWhole` also becomes true if some of the later parts have failed, so
 * this works with dropped services too.
 */
async function signIn(code = ana) {
  const controller = new UserController()
  scope.userController = controller
  expect(await controller.signIn(code)).toBe(true)
  // the cards and notifications may arrive later
  await vi.waitFor(() => expect(controller.user?.isWhole).toBe(true))
  return controller
}

/**
 * Lets the phone end the app before local storage is on disk: only `entriesOnDisk` are left there. The next start finds the texts
 * of `durableStorage` in IndexedDB.
 */
function endAppAndLoseLocalStorage(entriesOnDisk: Record<string, string> = {}) {
  // Copied before the clear, because the durable texts are picked from what was there when the app
  // ended.
  const latestEntries = { ...localStorage }
  // A durable text is known by its second entry, which has the same key plus 'Version'. Of the
  // keys `a`, `aVersion` and `b`, the first two are kept and `b` is lost.
  const durableEntries = Object.entries(latestEntries).filter(
    ([key]) => key.endsWith('Version') || `${key}Version` in latestEntries,
  )
  localStorage.clear()
  Object.assign(localStorage, entriesOnDisk)
  // Replaces one call only. It writes the durable texts over the older ones from `entriesOnDisk`;
  // later calls run the real function.
  vi.spyOn(durableStorage, 'restore').mockImplementationOnce(async () => {
    Object.assign(localStorage, Object.fromEntries(durableEntries))
  })
}

/**
 * A sign-in may return before its login is in the database. A test that goes on to restart or sign
 * out has to wait for that write, or its result depends on timing.
 */
const waitForSavedLogin = () => vi.waitFor(async () => expect(await LoginSqlite.readCustomerCode()).toBe(ana))

/**
 * Asks the service and not the phone's own flag. If there is no list, the phone counts as not
 * listed.
 */
const isPhoneListed = async (code: number) => !!(await ClientRepository.getDeviceKeys(code))?.includes(DeviceInfo.deviceKey)
/**
 * The list is changed in the background after a sign-in or sign-out, so these two ask again until
 * the change has arrived.
 */
const waitUntilListed = (code: number) => vi.waitFor(async () => expect(await isPhoneListed(code)).toBe(true))
const waitUntilUnlisted = (code: number) => vi.waitFor(async () => expect(await isPhoneListed(code)).toBe(false))

test('a sign-in loads the record, addresses or companies, cards, notifications and consents', async () => {
  const { user, isLoading } = await signIn()
  expect(isLoading).toBe(false)
  expect(user).toMatchObject({ idClient: ana, firstName: 'Ana', isAffiliate: false, unreadNotifications: 2 })
  // The main address comes first in the list.
  expect(user!.addresses.map(({ isMain }) => isMain)).toEqual([true, false])
  expect(user!.mainAddress?.city).toBe('São Paulo')
  expect(user!.cards.map(({ cardNumber }) => cardNumber)).toEqual(['4111111111111111', '5555555555554444'])

  const company = (await signIn(companyBuyer)).user
  expect(company).toMatchObject({ firstName: 'Marcos', addresses: [], mainCompany: { cnpjMasked: '18.276.450/0001-77' } })
  expect((await signIn(affiliate)).user).toMatchObject({ isAffiliate: true, isPrizeDrawAccepted: true })
})

test('if the cards, addresses, notifications and consents fail, the sign-in still works and a reload keeps the old ones', async () => {
  const controller = await signIn()
  // The record itself still loads, so the reload succeeds and has to carry over the parts that
  // failed.
  for (const path of ['/mkt/ccx', '/enderecos', '/privacidade', '/notifications']) sandbox.drop(path)
  await controller.updateUser(ana)
  // `[{}, {}]` checks just the number of entries: `toMatchObject` compares the length of arrays,
  // and an empty object matches any entry.
  expect(controller.user).toMatchObject({ unreadNotifications: 2, cards: [{}, {}], addresses: [{}, {}] })
  // another customer never sees the old ones
  expect((await signIn(affiliate)).user).toMatchObject({ unreadNotifications: -1, cards: [], addresses: [] })
  // This controller still holds Ana's parts, unlike the new one above, so it must drop them when
  // the customer changes. -1 stands for an unknown number of notifications.
  await controller.signIn(affiliate)
  expect(controller.user).toMatchObject({ unreadNotifications: -1, cards: [], addresses: [] })
})

test('slow services do not delay the sign-in: their data is added later, unless the customer has signed out', async () => {
  const [controller, other] = [new UserController(), new UserController()]
  // From here the clock moves only when the test moves it, so the delays of 9 s can't end early on
  // a slow computer.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const path of ['/enderecos', '/mkt/ccx', '/privacidade', '/notifications', '/login']) sandbox.delay(path, 9000)
  const signIns = [controller.signIn(ana), other.signIn(ana)]
  // After 2.5 s the delayed services still have 6.5 s to go, so both sign-ins must have finished
  // without them.
  await vi.advanceTimersByTimeAsync(2500)
  expect(await Promise.all(signIns)).toEqual([true, true])
  expect(controller.user).toMatchObject({ firstName: 'Ana', addresses: [], cards: [] })
  // The second controller signs out while its parts are still on their way. The listener is added
  // afterwards, so it hears nothing of the sign-out itself, only what late answers would cause.
  await other.signOut()
  const notices = vi.fn()
  other.addListener(notices)
  sandbox.heal()
  await vi.advanceTimersByTimeAsync(9000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(controller.user).toMatchObject({ unreadNotifications: 2, cards: [{}, {}], addresses: [{}, {}] }))
  expect(other.user).toBeUndefined()
  expect(notices).not.toHaveBeenCalled()
})

// Each row names the part of the customer, whether an empty answer replaces it, the service's
// path, a customer who has such entries, the function that loads the part alone, and the service's
// way of saying that there are none.
test.each([
  // nobody can remove their only address, or a company
  ['addresses', 'never', '/enderecos', ana, getAddress, { results: { response: true, value: [] } }],
  ['companies', 'never', '/filiais', companyBuyer, getCompany, { results: { response: false } }],
  ['cards', 'always', '/mkt/ccx', ana, updateCards, { results: null }],
] as const)(
  'the %s stay after a failure; an answer that there are none is %s believed',
  async (part, isBelieved, path, code, load, emptyAnswer) => {
    const controller = await signIn(code)
    const before = controller.user![part]
    // If the list were empty from the start, the comparisons below would pass without anything
    // having been kept.
    expect(before).not.toEqual([])
    // No answer, an error status, and a success whose text can't be read must all count as
    // failures. Each is tried with the part's own function and with a reload of the whole
    // customer, since both write the same list.
    for (const fail of [() => sandbox.drop(path), () => sandbox.answer(path, 500), () => sandbox.answer(path, 200, '<html>')]) {
      fail()
      expect((await load()).failure).toBeDefined()
      await controller.updateUser(code)
      expect(controller.user![part]).toEqual(before)
      sandbox.heal()
    }
    const expected = isBelieved === 'always' ? [] : before
    // The service can say "none" in its usual envelope or with a bare empty array. Neither is a
    // failure, even for addresses and companies, where the old list stays.
    for (const answer of [emptyAnswer, []]) {
      sandbox.answer(path, 200, answer)
      expect((await load()).failure).toBeUndefined()
      expect(controller.user).toMatchObject({ [part]: expected })
      await controller.updateUser(code)
      expect(controller.user).toMatchObject({ [part]: expected })
    }
  },
)

test.each([
  ['no connection', () => sandbox.drop('/cliente/v2'), ana],
  ['a failing service', () => sandbox.answer('/cliente/v2', 500), ana],
  ['an unreadable answer', () => sandbox.answer('/cliente/v2', 200, '<html>'), ana],
  ['an answer without a record', () => sandbox.answer('/cliente/v2', 200, {}), ana],
  ['an empty record', () => sandbox.answer('/cliente/v2', 200, { results: { response: true, value: {} } }), ana],
  [
    'the answer that there is no such customer',
    () => sandbox.answer('/cliente/v2', 200, { results: { response: false } }),
    undefined,
  ],
])('after %s nobody can sign in, but only a deleted account signs the customer out', async (_, fail, expectedCode) => {
  const controller = await signIn()
  // Without this wait the login could reach the database after the check below, which would then
  // say nothing about the sign-out.
  await waitForSavedLogin()
  // Product 10 with its list price, its sale price and its boleto price, in this order.
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  fail()
  await controller.updateUser(ana)
  // The code tells who is signed in even while the record can't be loaded, so it is checked here
  // instead of `user`.
  expect(controller.code).toBe(expectedCode)
  await vi.waitFor(async () => expect(await LoginSqlite.readCustomerCode()).toBe(expectedCode))
  // The favourite stays on the phone in every case, also when the account no longer exists.
  expect(await guestFavorites()).toHaveLength(1)
  const guest = new UserController()
  expect(await guest.signIn(ana)).toBe(false)
  expect(guest).toMatchObject({ user: undefined, isLoading: false })
  // otherwise it would send another request during the next test
  await controller.signOut()
})

test.each([
  ['updateUser', (controller: UserController) => controller.updateUser(ana)],
  ['getAddress', getAddress],
  ['updateCards', updateCards],
  ['getNotifications', getNotifications],
  ['updateProfileImage', () => updateProfileImage(new File(['photo'], 'foto.jpg'), ana)],
  ['a second sign-in', (controller: UserController) => controller.signIn(ana)],
])('the answer to %s that arrives after a sign-out changes nothing', async (_, load) => {
  const controller = await signIn()
  sandbox.delay('', 30)
  // Not awaited: the request has to be on its way when the customer signs out. The delay keeps its
  // answer back for 30 ms.
  const answer = load(controller)
  await controller.signOut()
  await answer
  expect(controller.user).toBeUndefined()
})

test('if two reloads overlap, the newer one counts', async () => {
  const controller = await signIn()
  // Holds back the first request only. The second reload gets its answer at once, so the older
  // answer arrives last.
  const release = sandbox.hold('/cliente/v2')
  const older = controller.updateUser(ana)
  await controller.updateUser(ana)
  const { user } = controller
  await release()
  await older
  // `toBe` compares the object itself. A record built from the older answer would have the same
  // contents, but would not pass.
  expect(controller.user).toBe(user)
})

test.each([
  ['the addresses', '/enderecos', getAddress],
  ['the record', '/cliente/v2', (controller: UserController) => controller.updateUser(ana)],
])('if two requests for %s fail, only the newer one is repeated', async (_, path, load) => {
  const controller = await signIn()
  // The spy may already exist with calls from before, such as those of the sign-in, so its count
  // starts again here.
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  const countRequests = () => fetch.mock.calls.filter(([{ url }]) => url.includes(path)).length
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  sandbox.answer(path, 500)
  await load(controller)
  await load(controller)
  sandbox.heal()
  // One request for each call, and no repeat yet, because the clock hasn't moved.
  expect(countRequests()).toBe(2)
  await vi.advanceTimersByTimeAsync(10_000)
  // If each failure had its own timer, there would be four requests now: two failed ones and two
  // repeats.
  expect(countRequests()).toBe(3)
  // The repeat has succeeded, so nothing may be left that sends another request in the next 30 s.
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(countRequests()).toBe(3)
})

test('a late list of addresses from the sign-in does not replace one that was loaded after it', async () => {
  const controller = new UserController()
  // `getAddress` is called without a controller below, so this one must be in `scope`. The helper
  // `signIn` can't be used, because it waits until the addresses have arrived.
  scope.userController = controller
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const release = sandbox.hold('/enderecos')
  const signingIn = controller.signIn(ana)
  // The sign-in stops waiting for the addresses within 2.5 s and goes on without them. Their
  // request is still open when `getAddress` sends a newer one.
  await vi.advanceTimersByTimeAsync(2500)
  vi.useRealTimers()
  await signingIn
  await getAddress()
  const { addresses } = controller.user!
  expect(addresses).toHaveLength(2)
  await release()
  await vi.waitFor(() => expect(controller.user?.isWhole).toBe(true))
  // Both answers have the same contents, so only the identity of the list shows which of them was
  // kept.
  expect(controller.user!.addresses).toBe(addresses)
})

test('after a restart the customer is still signed in, unless they have signed out', async () => {
  await signIn()
  await waitForSavedLogin()
  const next = new UserController()
  // Not awaited, because the next check is about the state right after the call, before anything
  // has loaded.
  void next.restoreSignIn()
  // no page may take them for a guest, not even for a moment
  expect(next).toMatchObject({ user: undefined, isLoading: true })
  expect(await next.waitForCustomer()).toMatchObject({ idClient: ana })

  await next.signOut()
  const nextAfterSignOut = new UserController()
  await nextAfterSignOut.restoreSignIn()
  expect(nextAfterSignOut).toMatchObject({ user: undefined, isLoading: false })
})

test('after a restart the phone knows an affiliate before their consents have loaded, unless they have signed out', async () => {
  const controller = await signIn(affiliate)
  sandbox.delay('/privacidade', 9000)
  const next = new UserController()
  void next.restoreSignIn()
  // Read before the record can have arrived: what the phone knows about the affiliate must come
  // from its own storage.
  expect([next.user, next.isAffiliate]).toEqual([undefined, true])
  await next.waitForCustomer()
  expect(next.isAffiliate).toBe(true)
  await controller.signOut()
  // This controller restores nothing, so it would show a note about the affiliate that the
  // sign-out had left behind.
  expect(new UserController().isAffiliate).toBe(false)
})

// In the first case the login stays in the database, and the next start finishes the sign-out,
// which removes the favourites too. In the second case nothing is left to finish, so the favourite
// that was added afterwards remains.
test.each([
  [
    'during it, before the database was emptied',
    () => vi.spyOn(LoginSqlite, 'remove').mockRejectedValueOnce(new Error('closed')),
    0,
  ],
  ['after it: then the favourites belong to a guest', () => undefined, 1],
])('a sign-out stays in effect if the app was closed %s', async (_, closeApp, favorites) => {
  const controller = await signIn()
  await waitForSavedLogin()
  closeApp()
  await controller.signOut()
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const next = new UserController()
  await next.restoreSignIn()
  // Runs at once whatever the start has put off until later, so the checks needn't wait for it in
  // real time.
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(Data.favorites).toHaveLength(favorites))
  await vi.waitFor(async () => expect(await LoginSqlite.readEncryptedCode()).toBeUndefined())
  expect(await guestFavorites()).toHaveLength(favorites)
  expect(next).toMatchObject({ user: undefined, isLoading: false })
})

// The method names the request that is lost: DELETE takes the phone off the list of the customer
// who signs out, and POST adds it to the list of the one who signs in.
test.each([
  ['nobody is signed in', 'DELETE', async () => undefined, undefined],
  ['somebody else has signed in since', 'POST', (controller: UserController) => controller.signIn(affiliate), affiliate],
  ['the same customer has signed in again', 'POST', (controller: UserController) => controller.signIn(ana), ana],
])(
  'if the phone ends the app right after a sign-out, the next start knows that %s',
  async (_, lostMethod, signInAgain, expected) => {
    const controller = await signIn()
    // The flag has to be in the copy of local storage that is taken below, as it would be on disk
    // by then.
    await vi.waitFor(() => expect(localStorage.getItem('isDeviceListed')).toBe('yes'))
    // the next customer has a list of sign-ins, but this phone isn't on it
    await ClientRepository.deleteAllDevicesLogin(affiliate)
    // Taken while Ana is still signed in. Later this older state is put back, as if the phone had
    // never written the sign-out to disk.
    const entriesOnDisk = { ...localStorage }
    sandbox.drop(`${lostMethod} https://aux.sandbox/login`)
    await controller.signOut()
    await signInAgain(controller)
    // this waits for the other changes of the list
    await unregisterDevice()
    sandbox.heal()

    endAppAndLoseLocalStorage(entriesOnDisk)
    const next = new UserController()
    // Collects the code at every notice, because Ana could come back for a moment and be gone
    // again before the last check.
    const seenCodes = new Set<number | undefined>()
    next.addListener(() => seenCodes.add(next.code))
    await next.restoreSignIn()
    expect((await next.waitForCustomer())?.idClient).toBe(expected)
    await next.syncDeviceWithService()
    if (expected) await waitUntilListed(expected)
    // Ana's entry has to disappear unless she is the one signed in, in the first case even though
    // the original request was lost.
    if (expected !== ana) await waitUntilUnlisted(ana)
    // `undefined` is left out, since a start may report that nobody is known yet.
    expect([...seenCodes].filter(Boolean)).toEqual(expected ? [expected] : [])
    expect(next.code).toBe(expected)
  },
)

test('a failed sign-in during a start does not show the favourites of the saved customer', async () => {
  await LoginSqlite.save(ana)
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  sandbox.drop('/cliente/v2')
  const controller = new UserController()
  // Lets the other sign-in fail exactly while the start is reading the saved code. The start then
  // goes on with Ana's code, although the state has changed in the meantime.
  vi.spyOn(LoginSqlite, 'readCustomerCode').mockImplementationOnce(async () => {
    await controller.signIn(affiliate)
    return ana
  })
  await controller.restoreSignIn()
  expect(Data.favorites).toEqual([])
})

test('if the phone has lost its local storage, a start finds the signed-in customer in the database', async () => {
  await signIn()
  await waitForSavedLogin()
  localStorage.clear()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const next = new UserController()
  await next.restoreSignIn()
  // Moves the clock in steps of one second. `setImmediate` isn't faked, so between two steps the
  // database and the sandbox get a turn, and timers that they set are reached by the next step. A
  // single jump of 10 s could miss those.
  for (let seconds = 0; seconds < 10; seconds++) {
    await vi.advanceTimersByTimeAsync(1000)
    await new Promise(resolve => setImmediate(resolve))
  }
  vi.useRealTimers()
  await vi.waitFor(() => expect(next.user?.idClient).toBe(ana))
})

test('if the phone deletes its local storage while the record is missing, no sign-out is reported', async () => {
  await signIn()
  await waitUntilListed(ana)
  vi.useFakeTimers({ toFake: ['setTimeout'] }) // so that the record isn't loaded again during a later test
  sandbox.drop('/cliente/v2')
  const next = new UserController()
  await next.restoreSignIn()
  // The code is known now and the record isn't. This is the state in which a missing login could
  // be mistaken for a sign-out.
  await vi.waitFor(() => expect(next.hasLoadFailed).toBe(true))
  vi.useRealTimers()
  localStorage.clear()
  // if local storage was full, this flag is only in memory, so it outlasts the deletion
  setFlag('mustUnregisterDevice', true)
  await next.syncDeviceWithService()
  // The left-over flag alone must neither sign Ana out nor take the phone off her list.
  expect([next.code, await isPhoneListed(ana)]).toEqual([ana, true])
})

test('if local storage is full, a customer who has signed out does not come back', async () => {
  const controller = await signIn()
  await waitForSavedLogin()
  // Only writing fails; entries can still be read and removed. So the sign-out can't count on
  // storing a note about itself.
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await controller.signOut()
  await controller.signIn(affiliate)
  await controller.syncDeviceWithService()
  expect(controller.code).toBe(affiliate)
  // Ends before the cleanup, which signs out again and should be able to write.
  full.mockRestore()
})

test.each([
  ['without network', () => sandbox.drop('/cliente/v2')],
  ['with a failing service', () => sandbox.answer('/cliente/v2', 500)],
])('a start %s does not wait for the customer, but loads them as soon as the service answers', async (_, fail) => {
  await signIn()
  await waitForSavedLogin()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  fail()
  const controller = new UserController()
  await controller.restoreSignIn()
  // The start gives up waiting after the first failure, so the app can show its pages without the
  // record.
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(controller).toMatchObject({ user: undefined, hasLoadFailed: true })
  sandbox.heal()
  // The next attempt waits on a fake timer. It runs only after the service has been healed, so it
  // is the one that succeeds.
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(controller.user?.idClient).toBe(ana))
})

test("a sign-in sends a guest's favourites to the account; if the service refuses them, they stay on the phone", async () => {
  const guest = new UserSqliteController()
  await guest.saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  await guest.getFavoriteSqLite()
  // A refusal comes with status 200 and is told by `response` alone, so the status doesn't prove
  // that the favourites have arrived.
  sandbox.answer('/adicao-em-massa', 200, { results: { response: false } })
  await signIn()
  await waitForSavedLogin()
  // The favourites are deleted from the phone only when the account has them. Until then both the
  // database and the list in memory keep them.
  expect(await guestFavorites()).toHaveLength(1)
  expect(Data.favorites).toHaveLength(1)

  // the next start sends them again
  sandbox.heal()
  await new UserController().restoreSignIn()
  await vi.waitFor(async () => expect(await guestFavorites()).toEqual([]))
  expect(Data.favorites).toEqual([])
  // The service gets the prices under its own names: 199.9 as `precoTabela`, 180 as `precoVenda`
  // and 171 as `precoBoleto`.
  expect(importedFavorites.get(ana)).toEqual([{ codProduto: 10, precoTabela: 199.9, precoVenda: 180, precoBoleto: 171 }])
})

test.each([
  ['while the account can’t be reached', () => sandbox.drop('/cliente/v2'), ana],
  ['by a guest whose sign-in is interrupted by the end of the app', () => undefined, undefined],
])('a favourite that was added %s is in the account after the next start', async (_, fail, customer) => {
  if (customer) await LoginSqlite.save(customer)
  fail()
  const controller = new UserController()
  await controller.restoreSignIn()
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(20, 3, 2, 1))
  sandbox.heal()
  // For the guest, this is what an interrupted sign-in leaves behind: the login is saved, but the
  // favourites haven't been sent.
  await LoginSqlite.save(ana)

  endAppAndLoseLocalStorage()
  scope.userController = new UserController()
  await scope.userController.restoreSignIn()
  await vi.waitFor(async () => expect(await guestFavorites()).toEqual([]))
  // Other tests may have sent favourites to the same account, so only the last one is compared.
  expect(importedFavorites.get(ana)?.at(-1)?.codProduto).toBe(20)
})

test('a customer is signed out if another phone has ended this sign-in, but not if the phone was never on their list', async () => {
  // The service refuses to record the phone, so the app has no proof that it was ever on the list.
  sandbox.answer('POST https://aux.sandbox/login', 200, { response: false })
  const controller = await signIn()
  sandbox.heal()
  // the customer has a list of sign-ins, but this phone isn't on it
  await ClientRepository.deleteAllDevicesLogin(ana)
  // A phone that was never listed is added instead of being signed out. From now on its absence
  // does count.
  await controller.syncDeviceWithService()
  expect(controller.user?.idClient).toBe(ana)
  expect(await ClientRepository.getDeviceKeys(ana)).toContain(DeviceInfo.deviceKey)

  await ClientRepository.deleteAllDevicesLogin(ana)
  // The checks wait between two looks at the list. Here those waits end at once.
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  // None of these answers contains a list, so none can show that the phone is missing from it.
  for (const [status, body] of [[503], [404], [204], [200, {}], [200, { results: null }]] as const) {
    sandbox.answer('/devices', status, body)
    await controller.syncDeviceWithService()
    expect(controller.user?.idClient).toBe(ana)
  }
  // the list contains this phone only some seconds later, and writes its key in capitals
  sandbox.answer('/devices', 200, [])
  const listPhone = async () => void sandbox.answer('/devices', 200, [{ deviceKey: DeviceInfo.deviceKey.toUpperCase() }])
  // The first two waits change nothing and the third one adds the phone, so at least four looks at
  // the list are needed. A check that gave up earlier would sign the customer out.
  lag.mockResolvedValueOnce().mockResolvedValueOnce().mockImplementationOnce(listPhone)
  await controller.syncDeviceWithService()
  expect(controller.user?.idClient).toBe(ana)
  sandbox.heal()
  // The real list is back, and it has been empty since the deletion above.
  await controller.syncDeviceWithService()
  expect(controller.user).toBeUndefined()
  lag.mockRestore()
})

test.each([
  ['9 s after the sign-in', 9000, 4],
  ['later', 11_000, 2],
])('%s, a phone that is missing in the list is signed out, but only after looking again', async (_, age, checks) => {
  const controller = await signIn()
  await vi.waitFor(() => expect(hasFlag('isDeviceListed')).toBe(true))
  // Only the durable texts come back, so the time of the sign-in must be known without any other
  // entry of local storage.
  endAppAndLoseLocalStorage()
  await durableStorage.restore()
  await ClientRepository.deleteAllDevicesLogin(ana)
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + age)
  const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
  await controller.syncDeviceWithService()
  const listRequests = fetch.mock.calls.filter(([{ url }]) => url.endsWith('/devices'))
  // A new sign-in gets more patience because the list may lag behind: four looks at an age of 9 s,
  // but two at 11 s.
  expect([controller.code, listRequests.length]).toEqual([undefined, checks])
  clock.mockRestore()
  lag.mockRestore()
})

test.each([
  ['leaves the app', 60_000, 0],
  ['gets each answer only after 6 s', 0, 6000],
])('a customer who has just signed in, and %s while the list is still behind, stays signed in', async (_, pause, answerTime) => {
  const controller = await signIn()
  await vi.waitFor(() => expect(hasFlag('isDeviceListed')).toBe(true))
  const clock = vi.spyOn(Date, 'now')
  // `Date.now()` on the right already gives the mocked time, so the calls add up: two answers of 6
  // s move the clock by 12 s. Between the calls it stands still.
  const passTime = (milliseconds: number) => clock.mockReturnValue(Date.now() + milliseconds)
  let listedKeys: string[] = []
  const list = vi.spyOn(DeviceRepository, 'getDeviceKeys').mockImplementation(async () => {
    passTime(answerTime)
    return listedKeys
  })
  // Runs as the second wait. The time passes and the list catches up in the same step, so the next
  // look finds the phone, however late it is by the clock.
  const leaveAppUntilListIsUpdated = async () => {
    passTime(pause)
    listedKeys = [DeviceInfo.deviceKey]
  }
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValueOnce().mockImplementationOnce(leaveAppUntilListIsUpdated)
  // Registered before the checks, so that the mocks also end if one of them fails. A clock that
  // stands still would disturb the tests after this one.
  onTestFinished(() => {
    for (const mock of [clock, list, lag]) mock.mockRestore()
  })
  await controller.syncDeviceWithService()
  expect(controller.code).toBe(ana)
})

test('a sign-in on the store’s site has no key, and doesn’t keep another phone from ending the one on this phone', async () => {
  const controller = await signIn()
  await waitUntilListed(ana)
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  // an entry of the app without a key could be this phone
  sandbox.answer('/devices', 200, [{ channel: 'MOB' }, { channel: 'WEB' }])
  await controller.syncDeviceWithService()
  expect(controller.user?.idClient).toBe(ana)
  // Now the app's entry has a different key and the one without a key comes from the site, so
  // neither can be this phone.
  sandbox.answer('/devices', 200, [{ channel: 'MOB', deviceKey: 'other' }, { channel: 'WEB' }])
  await controller.syncDeviceWithService()
  expect(controller.user).toBeUndefined()
  lag.mockRestore()
})

test('if the first sign-in of a customer wasn’t recorded, the service has no list for them, and the phone is added later', async () => {
  sandbox.answer('POST https://aux.sandbox/login', 500)
  const controller = await signIn()
  await unregisterDevice() // this waits for the other changes of the list
  sandbox.heal()
  sandbox.answer('/devices', 404, [])
  await controller.syncDeviceWithService()
  // Healed first, because the next line would otherwise read the prepared empty list and not the
  // real one.
  sandbox.heal()
  expect(await isPhoneListed(ana)).toBe(true)
})

test.each([
  ['stays signed in', async () => undefined, ana],
  ['is signed out if another phone has ended this sign-in', () => ClientRepository.deleteAllDevicesLogin(ana), undefined],
])('if the phone ends the app before the phone’s first key is on disk, the customer %s', async (_, change, expected) => {
  await signIn()
  await vi.waitFor(() => expect(hasFlag('isDeviceListed')).toBe(true))
  await change()
  endAppAndLoseLocalStorage()
  // The old key is lost with local storage, so the phone has a new one that the list doesn't know.
  // An absent key must not be taken for a sign-out by itself.
  const newKey = vi.spyOn(DeviceInfo, 'deviceKey', 'get').mockReturnValue('new-key')
  const next = new UserController()
  await next.restoreSignIn()
  await next.waitForCustomer()
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  await next.syncDeviceWithService()
  lag.mockRestore()
  expect(next.code).toBe(expected)
  // Looks for the new key, since the mock is still active. This is why it is restored only
  // afterwards.
  expect(await isPhoneListed(ana)).toBe(!!expected)
  newKey.mockRestore()
})

test('another phone can also end a sign-in if the app never got the answer that it was listed', async () => {
  // The service does record the phone, as the wait below shows, but its answer gets lost.
  sandbox.lose('POST https://aux.sandbox/login')
  const controller = await signIn()
  await waitUntilListed(ana)
  sandbox.heal()
  // This check finds the phone on the list and so makes up for the lost answer. Without it, the
  // deletion below would look like a phone that was never listed.
  await controller.syncDeviceWithService()
  await ClientRepository.deleteAllDevicesLogin(ana)
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  await controller.syncDeviceWithService()
  lag.mockRestore()
  expect(controller.user).toBeUndefined()
})

test('if the app closes while the sign-ins on all phones end, its next start doesn’t take that for a sign-out', async () => {
  const controller = await signIn()
  await waitUntilListed(ana)
  // Both answers are held so that the test decides their order: the check of the list ends first,
  // while the request to end the sign-ins is still open.
  const releaseList = sandbox.hold('/devices')
  const releaseEnd = sandbox.hold('/all')
  const checking = registerDeviceOrSignOut(controller)
  // Starts while the check is waiting for the list. The check could otherwise set the flag again
  // from an answer that is already out of date.
  const ending = signOutElsewhere(controller, ana)
  await releaseList()
  await checking
  // the service has already removed this phone from the list
  expect(hasFlag('isDeviceListed')).toBe(false)
  await releaseEnd()
  await ending
  // The phone is back on the list at the end, so a later absence means a sign-out again.
  expect(hasFlag('isDeviceListed')).toBe(true)
})

test('a customer who signs in while the sign-out of the last one is still being sent stays signed in', async () => {
  const controller = await signIn()
  await waitUntilListed(ana)
  // Keeps the removal of Ana's entry open while the next customer signs in.
  const release = sandbox.hold('DELETE https://aux.sandbox/login')
  await controller.signOut()
  await controller.signIn(affiliate)
  // if the app closes now, its next start must not take the missing entry in the list for a sign-out
  expect(hasFlag('isDeviceListed')).toBe(false)
  await release()
  await waitUntilUnlisted(ana)
  // Nothing was recorded for the affiliate while the flag was off, so this check may add the phone
  // but must not sign them out.
  await controller.syncDeviceWithService()
  expect(controller.user?.idClient).toBe(affiliate)
})

test('the phone is added to the customer’s list only when their sign-in is stored, because the app may close before', async () => {
  // The function inside the promise runs at once, so `finishWriting` has its real value before the
  // sign-in starts.
  let finishWriting = () => {}
  const writing = new Promise<void>(resolve => {
    finishWriting = resolve
  })
  vi.spyOn(durableStorage, 'waitUntilWritten').mockReturnValueOnce(writing)
  await signIn()
  // A request that was sent too early would have arrived by now, so the next check can't pass just
  // because it was quick.
  await waitForIdleNetwork()
  expect(await isPhoneListed(ana)).toBe(false)
  finishWriting()
  await waitUntilListed(ana)
})

test('if a customer signs out before the phone was added to their list, it is never added', async () => {
  const controller = await signIn()
  await waitUntilListed(ana)
  // Changes of the list are made one after the other. While this removal is held, adding the phone
  // for the affiliate has to wait, and they sign out before its turn comes.
  const release = sandbox.hold('DELETE https://aux.sandbox/login')
  await controller.signOut()
  await controller.signIn(affiliate)
  await controller.signOut()
  await release()
  // this waits for the other changes of the list
  await unregisterDevice()
  expect([await isPhoneListed(ana), await isPhoneListed(affiliate)]).toEqual([false, false])
})

describe.each([
  ['never arrives', () => sandbox.drop('DELETE https://aux.sandbox/login')],
  ['is refused', () => sandbox.answer('DELETE https://aux.sandbox/login', 503)],
])('a sign-out whose request %s', (_, fail) => {
  // Runs after the `beforeEach` of the whole file, so it starts from empty storage.
  beforeEach(async () => {
    const controller = await signIn()
    await waitUntilListed(ana)
    fail()
    // The calls so far are forgotten, so that the wait below can't be satisfied by an earlier
    // DELETE.
    const fetch = vi.spyOn(sandbox, 'fetch').mockClear()
    await controller.signOut()
    // `signOut` doesn't wait for this request. Healing the service before it was sent would let it
    // succeed.
    await vi.waitFor(() => expect(fetch.mock.calls.some(([{ method }]) => method === 'DELETE')).toBe(true))
  })

  test('is reported to the service at a later start', async () => {
    // Still fails, and the sign-out must stay noted for the attempt after it.
    await new UserController().syncDeviceWithService()
    expect(await isPhoneListed(ana)).toBe(true)
    sandbox.heal()
    await new UserController().syncDeviceWithService()
    expect(await isPhoneListed(ana)).toBe(false)
  })

  test('is not reported any more after the next sign-in, which it would end', async () => {
    const next = await signIn(affiliate)
    await waitUntilListed(affiliate)
    sandbox.heal()
    await next.syncDeviceWithService()
    // Also a later start must have nothing left to report, because the request would now remove
    // the affiliate's entry.
    await new UserController().syncDeviceWithService()
    expect([await isPhoneListed(affiliate), next.user?.idClient]).toEqual([true, affiliate])
  })
})

test('a late answer about the last customer’s phones does not sign out the next customer', async () => {
  const controller = await signIn()
  await waitUntilListed(ana)
  await ClientRepository.deleteAllDevicesLogin(ana)
  // Does nothing until the mocked wait puts the real function here. The answer can be held only
  // from that moment, since the first look at the list has to get through.
  let release = async () => {}
  const lag = vi.spyOn(waiting, 'wait').mockImplementationOnce(async () => {
    // the second check, after which the customer would be signed out
    release = sandbox.hold('/devices') as typeof release
  })
  const checking = controller.syncDeviceWithService()
  // The first look is over when the wait begins. Ana signs out before the second one has its
  // answer.
  await vi.waitFor(() => expect(lag).toHaveBeenCalled())
  lag.mockRestore()
  await controller.signOut()
  await controller.signIn(affiliate)
  // The answer says that the phone is missing from Ana's list, which is no reason to sign out the
  // affiliate.
  await release()
  await checking
  expect(controller.user?.idClient).toBe(affiliate)
})

test('somebody can sign in while the record of the signed-in customer can’t be loaded, and takes their place', async () => {
  await signIn()
  await waitForSavedLogin()
  await waitUntilListed(ana)
  // Only Ana's record is dropped, so that the affiliate can still sign in.
  sandbox.drop('/cliente/v2/1001')
  const controller = new UserController()
  await controller.restoreSignIn()
  await vi.waitFor(() => expect(controller).toMatchObject({ hasLoadFailed: true, code: ana }))
  // Ana is still the customer by her code, so this favourite is hers and not a guest's.
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(30, 3, 2, 1))
  scope.userController = controller
  // the database is slower than the service
  vi.spyOn(LoginSqlite, 'remove').mockReturnValueOnce(new Promise(() => {}))
  // The mocked removal never ends, so this returns only if the sign-in doesn't wait for it.
  await controller.signIn(affiliate)
  expect(controller).toMatchObject({ hasLoadFailed: false, code: affiliate })
  expect(await LoginSqlite.readCustomerCode()).toBe(affiliate)
  await waitUntilUnlisted(ana)
  // Ana's favourite is gone from the phone and wasn't sent to the affiliate's account. `undefined`
  // means that this account has never received any, so no test before this one may send favourites
  // to it.
  expect([await guestFavorites(), importedFavorites.get(affiliate)]).toEqual([[], undefined])
})

test.each([
  ['a person', 'to them', ana, 'F', ana],
  ['a buyer, who may order for several companies', 'to nobody yet', companyBuyer, 'J', undefined],
])('during the sign-in of %s, the cart belongs %s', async (_, __, code, typePerson, owner) => {
  const controller = new UserController()
  // Not awaited, because the owner of the cart is checked while the sign-in is running.
  const isDone = controller.signIn(code, typePerson)
  expect(controller.customerSigningIn).toBe(owner)
  expect(await isDone).toBe(true)
  // Once the sign-in is over, `user` tells who the customer is, and the temporary owner is
  // cleared.
  expect(controller.customerSigningIn).toBeUndefined()
})
