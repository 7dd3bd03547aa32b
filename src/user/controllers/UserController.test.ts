import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { durableStorage } from '#/platform/durableStorage'
import * as waiting from '#/platform/wait'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { importedFavorites } from '#sandbox/client/favorites'
import { sandbox } from '#sandbox/index'
import { getAddress, getCompany, getNotifications, updateCards, updateProfileImage } from './customerLoaders'
import { unregisterDevice } from './devices'
import { clearGuestFavorites } from './favorites/guestFavorites'
import { UserController } from './UserController'
import { UserSqliteController } from './UserSqliteController'

const ana = 1001
const companyBuyer = 1002
const affiliate = 1006

const guestFavorites = () => FavoriteSqlite.open().getFavorites()

beforeEach(async () => {
  localStorage.clear()
  await LoginSqlite.remove()
  await clearGuestFavorites()
  Data.favorites = []
})

async function signedIn(code = ana) {
  const controller = new UserController()
  scope.userController = controller
  expect(await controller.signIn(code)).toBe(true)
  // their cards and messages may come later
  await vi.waitFor(() => expect(controller.user?.isWhole).toBe(true))
  return controller
}

const isRemembered = () => vi.waitFor(async () => expect(await LoginSqlite.read()).toBe(ana))

const isListedFor = async (code: number) => !!(await ClientRepository.getDeviceKeys(code))?.includes(DeviceInfo.deviceKey)
const listed = (code: number, isTrue = true) => vi.waitFor(async () => expect(await isListedFor(code)).toBe(isTrue))

test('signing in brings all that the services keep of a customer', async () => {
  const { user, isLoading } = await signedIn()
  expect(isLoading).toBe(false)
  expect(user).toMatchObject({ idClient: ana, firstName: 'Ana', isAffiliate: false, unreadNotifications: 2 })
  expect(user!.addresses.map(({ isMain }) => isMain)).toEqual([true, false])
  expect(user!.mainAddress?.city).toBe('São Paulo')
  expect(user!.cards.map(({ cardNumber }) => cardNumber)).toEqual(['4111111111111111', '5555555555554444'])

  const company = (await signedIn(companyBuyer)).user
  expect(company).toMatchObject({ firstName: 'Marcos', addresses: [], mainCompany: { cnpjMasked: '18.276.450/0001-77' } })
  expect((await signedIn(affiliate)).user).toMatchObject({ isAffiliate: true, isPrizeDrawAccepted: true })
})

test('a part that can not be had costs nobody their sign-in, and a reload keeps what is known of it', async () => {
  const controller = await signedIn()
  for (const place of ['/mkt/ccx', '/enderecos', '/privacidade', '/notifications']) sandbox.drop(place)
  await controller.updateUser(ana)
  expect(controller.user).toMatchObject({ unreadNotifications: 2, cards: [{}, {}], addresses: [{}, {}] })
  // another customer never sees them
  expect((await signedIn(affiliate)).user).toMatchObject({ unreadNotifications: -1, cards: [], addresses: [] })
  await controller.signIn(affiliate)
  expect(controller.user).toMatchObject({ unreadNotifications: -1, cards: [], addresses: [] })
})

test('a silent side service holds nobody up: what it knows comes later, and only to the customer who is still there', async () => {
  const [controller, other] = [new UserController(), new UserController()]
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  for (const place of ['/enderecos', '/mkt/ccx', '/privacidade', '/notifications', '/login']) sandbox.delay(place, 9000)
  const signIns = [controller.signIn(ana), other.signIn(ana)]
  await vi.advanceTimersByTimeAsync(2500)
  expect(await Promise.all(signIns)).toEqual([true, true])
  expect(controller.user).toMatchObject({ firstName: 'Ana', addresses: [], cards: [] })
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

test.each([
  ['addresses', '/enderecos', ana, getAddress, { results: { response: true, value: [] } }],
  ['companies', '/filiais', companyBuyer, getCompany, { results: { response: false } }],
  ['addresses', '/enderecos', ana, getAddress, { results: [] }],
  ['companies', '/filiais', companyBuyer, getCompany, []],
  ['cards', '/mkt/ccx', ana, updateCards, { results: null }],
] as const)('a failure leaves the %s as they are, and none are none', async (part, place, code, ask, none) => {
  const controller = await signedIn(code)
  const before = controller.user![part]
  expect(before).not.toEqual([])
  for (const fail of [() => sandbox.drop(place), () => sandbox.answer(place, 500), () => sandbox.answer(place, 200, '<html>')]) {
    fail()
    expect((await ask()).failure).toBeDefined()
    await controller.updateUser(code)
    expect(controller.user![part]).toEqual(before)
    sandbox.heal()
  }
  sandbox.answer(place, 200, none)
  expect((await ask()).failure).toBeUndefined()
  expect(controller.user).toMatchObject({ [part]: [] })
  await controller.updateUser(code)
  expect(controller.user).toMatchObject({ [part]: [] })
})

test.each([
  ['no connection', () => sandbox.drop('/cliente/v2'), ana],
  ['a failing service', () => sandbox.answer('/cliente/v2', 500), ana],
  ['an unreadable answer', () => sandbox.answer('/cliente/v2', 200, '<html>'), ana],
  ['an answer without a record', () => sandbox.answer('/cliente/v2', 200, {}), ana],
  ['an empty record', () => sandbox.answer('/cliente/v2', 200, { results: { response: true, value: {} } }), ana],
  ['a clear no', () => sandbox.answer('/cliente/v2', 200, { results: { response: false } }), undefined],
])('after %s nobody signs in, and only the clear no ends a session, for good', async (_, fail, left) => {
  const controller = await signedIn()
  await isRemembered()
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  fail()
  await controller.updateUser(ana)
  expect(controller.code).toBe(left)
  await vi.waitFor(async () => expect(await LoginSqlite.read()).toBe(left))
  expect(await guestFavorites()).toHaveLength(1)
  const guest = new UserController()
  expect(await guest.signIn(ana)).toBe(false)
  expect(guest).toMatchObject({ user: undefined, isLoading: false })
  // else it asks again while the next test runs
  await controller.signOut()
})

test.each([
  ['updateUser', (controller: UserController) => controller.updateUser(ana)],
  ['getAddress', getAddress],
  ['updateCards', updateCards],
  ['getNotifications', getNotifications],
  ['updateProfileImage', () => updateProfileImage(new File(['photo'], 'foto.jpg'), ana)],
  ['a second sign-in', (controller: UserController) => controller.signIn(ana)],
])('the answer to %s that arrives after a sign-out changes nothing', async (_, ask) => {
  const controller = await signedIn()
  sandbox.delay('', 30)
  const answer = ask(controller)
  await controller.signOut()
  await answer
  expect(controller.user).toBeUndefined()
})

test('of two reloads the newer one counts', async () => {
  const controller = await signedIn()
  const release = sandbox.hold('/cliente/v2')
  const older = controller.updateUser(ana)
  await controller.updateUser(ana)
  const { user } = controller
  await release()
  await older
  expect(controller.user).toBe(user)
})

test.each([
  ['their addresses', '/enderecos', getAddress],
  ['their record', '/cliente/v2', (controller: UserController) => controller.updateUser(ana)],
])('what failed once is asked for again, unless something newer was: %s', async (_, place, ask) => {
  const controller = await signedIn()
  const asked = vi.spyOn(sandbox, 'fetch').mockClear()
  const count = () => asked.mock.calls.filter(([{ url }]) => url.includes(place)).length
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  sandbox.answer(place, 500)
  await ask(controller)
  await ask(controller)
  sandbox.heal()
  expect(count()).toBe(2)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(count()).toBe(3)
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(count()).toBe(3)
})

test('an address list that comes late takes no address away that was read meanwhile', async () => {
  const controller = new UserController()
  scope.userController = controller
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const release = sandbox.hold('/enderecos')
  const signingIn = controller.signIn(ana)
  await vi.advanceTimersByTimeAsync(2500)
  vi.useRealTimers()
  await signingIn
  await getAddress()
  const { addresses } = controller.user!
  expect(addresses).toHaveLength(2)
  await release()
  await vi.waitFor(() => expect(controller.user?.isWhole).toBe(true))
  expect(controller.user!.addresses).toBe(addresses)
})

test('a restart brings the customer back, until they sign out', async () => {
  await signedIn()
  await isRemembered()
  const next = new UserController()
  void next.restore()
  // from the first moment on nobody takes them for a guest
  expect(next).toMatchObject({ user: undefined, isLoading: true })
  expect(await next.waitForCustomer()).toMatchObject({ idClient: ana })

  await next.signOut()
  const last = new UserController()
  await last.restore()
  expect(last).toMatchObject({ user: undefined, isLoading: false })
})

test('the phone knows an affiliate before their consents are read, until they leave', async () => {
  const controller = await signedIn(affiliate)
  sandbox.delay('/privacidade', 9000)
  const next = new UserController()
  void next.restore()
  expect([next.user, next.isAffiliate]).toEqual([undefined, true])
  await next.waitForCustomer()
  expect(next.isAffiliate).toBe(true)
  await controller.signOut()
  expect(new UserController().isAffiliate).toBe(false)
})

test.each([
  [
    'before the phone had forgotten the customer',
    () => vi.spyOn(LoginSqlite, 'remove').mockRejectedValueOnce(new Error('closed')),
    0,
  ],
  ['after that: the favourites are a guest’s', () => undefined, 1],
])('a sign-out holds, though the app was closed %s', async (_, befall, favorites) => {
  const controller = await signedIn()
  await isRemembered()
  befall()
  await controller.signOut()
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const next = new UserController()
  await next.restore()
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(Data.favorites).toHaveLength(favorites))
  await vi.waitFor(async () => expect(await LoginSqlite.readTable()).toBeUndefined())
  expect(await guestFavorites()).toHaveLength(favorites)
  expect(next).toMatchObject({ user: undefined, isLoading: false })
})

test.each([
  ['nobody has come since', 'DELETE', async () => undefined, undefined],
  ['somebody else has signed in', 'POST', (controller: UserController) => controller.signIn(affiliate), affiliate],
  ['the same customer is back', 'POST', (controller: UserController) => controller.signIn(ana), ana],
])('the phone ends the app soon after a sign-out, and the next start knows that %s', async (_, lost, meanwhile, expected) => {
  const controller = await signedIn()
  await vi.waitFor(() => expect(localStorage.getItem('isDeviceListed')).toBe('yes'))
  // the service knows of the next one's sign-ins, but not of this phone's
  await ClientRepository.deleteAllDevicesLogin(affiliate)
  const onDisk = Object.entries({ ...localStorage })
  // nor does the service hear of it
  sandbox.drop(`${lost} https://aux.sandbox/login`)
  await controller.signOut()
  await meanwhile(controller)
  // after all that was waiting
  await unregisterDevice()
  sandbox.heal()

  const { login, loginVersion } = { ...localStorage }
  localStorage.clear()
  for (const [key, text] of onDisk) localStorage.setItem(key, text)
  vi.spyOn(durableStorage, 'restore').mockImplementationOnce(async () => {
    localStorage.setItem('login', login)
    localStorage.setItem('loginVersion', loginVersion)
  })
  const next = new UserController()
  const seen = new Set<number | undefined>()
  next.addListener(() => seen.add(next.code))
  await next.restore()
  expect((await next.waitForCustomer())?.idClient).toBe(expected)
  await next.checkDevice()
  await listed(ana, expected === ana)
  if (expected) await listed(expected)
  expect([...seen].filter(Boolean)).toEqual(expected ? [expected] : [])
  expect(next.code).toBe(expected)
})

test('a start without notes, whose database knows of a customer, has them', async () => {
  await signedIn()
  await isRemembered()
  localStorage.clear()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const next = new UserController()
  await next.restore()
  for (let seconds = 0; seconds < 10; seconds++) {
    await vi.advanceTimersByTimeAsync(1000)
    await new Promise(resolve => setImmediate(resolve))
  }
  vi.useRealTimers()
  await vi.waitFor(() => expect(next.user?.idClient).toBe(ana))
})

test('on a phone whose storage is full nobody who has signed out comes back', async () => {
  const controller = await signedIn()
  await isRemembered()
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await controller.signOut()
  await controller.signIn(affiliate)
  await controller.checkDevice()
  expect(controller.code).toBe(affiliate)
  full.mockRestore()
})

test.each([
  ['without network', () => sandbox.drop('/cliente/v2')],
  ['with a failing service', () => sandbox.answer('/cliente/v2', 500)],
])('a start %s waits for nobody, and has the customer once the services can be reached', async (_, fail) => {
  await signedIn()
  await isRemembered()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  fail()
  const controller = new UserController()
  await controller.restore()
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(controller).toMatchObject({ user: undefined, hasLoadFailed: true })
  sandbox.heal()
  vi.runAllTimers()
  vi.useRealTimers()
  await vi.waitFor(() => expect(controller.user?.idClient).toBe(ana))
})

test("a guest's favourites go along, and stay on the phone when the service refuses them", async () => {
  const guest = new UserSqliteController()
  await guest.saveFavoriteSqLite(LoginModelFavorite.of(10, 199.9, 180, 171))
  await guest.getFavoriteSqLite()
  sandbox.answer('/adicao-em-massa', 200, { results: { response: false } })
  await signedIn()
  await isRemembered()
  expect(await guestFavorites()).toHaveLength(1)
  expect(Data.favorites).toHaveLength(1)

  // the next start offers them again
  sandbox.heal()
  await new UserController().restore()
  await vi.waitFor(async () => expect(await guestFavorites()).toEqual([]))
  expect(Data.favorites).toEqual([])
  expect(importedFavorites.get(ana)).toEqual([{ codProduto: 10, precoTabela: 199.9, precoVenda: 180, precoBoleto: 171 }])
})

test.each([
  ['while the account is out of reach', () => sandbox.drop('/cliente/v2'), ana],
  ['by a guest whose sign-in ends in a reload', () => undefined, undefined],
])('a heart given %s is in the account after the next start', async (_, fail, customer) => {
  if (customer) await LoginSqlite.save(customer)
  fail()
  const controller = new UserController()
  await controller.restore()
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(20, 3, 2, 1))
  sandbox.heal()
  await LoginSqlite.save(ana)

  scope.userController = new UserController()
  await scope.userController.restore()
  await vi.waitFor(async () => expect(await guestFavorites()).toEqual([]))
  expect(importedFavorites.get(ana)?.at(-1)?.codProduto).toBe(20)
})

test('a sign-in that was ended on another phone ends here, one that never got on the list does not', async () => {
  sandbox.answer('POST https://aux.sandbox/login', 500)
  const controller = await signedIn()
  sandbox.heal()
  // the service knows of sign-ins, but not of this phone's
  await ClientRepository.deleteAllDevicesLogin(ana)
  await controller.checkDevice()
  expect(controller.user?.idClient).toBe(ana)
  expect(await ClientRepository.getDeviceKeys(ana)).toContain(DeviceInfo.deviceKey)

  await ClientRepository.deleteAllDevicesLogin(ana)
  const lag = vi.spyOn(waiting, 'wait').mockResolvedValue()
  for (const [status, body] of [[503], [404], [204], [200, {}], [200, { results: null }]] as const) {
    sandbox.answer('/devices', status, body)
    await controller.checkDevice()
    expect(controller.user?.idClient).toBe(ana)
  }
  // the list comes to know of this phone a moment later
  sandbox.answer('/devices', 200, [])
  lag.mockImplementationOnce(async () => void sandbox.answer('/devices', 200, [{ deviceKey: DeviceInfo.deviceKey }]))
  await controller.checkDevice()
  expect(controller.user?.idClient).toBe(ana)
  sandbox.heal()
  await controller.checkDevice()
  expect(controller.user).toBeUndefined()
  lag.mockRestore()
})

test('so does one whose app was never told that it is on the list', async () => {
  sandbox.lose('POST https://aux.sandbox/login')
  const controller = await signedIn()
  await vi.waitFor(async () => expect(await ClientRepository.getDeviceKeys(ana)).toContain(DeviceInfo.deviceKey))
  sandbox.heal()
  await controller.checkDevice()
  await ClientRepository.deleteAllDevicesLogin(ana)
  await controller.checkDevice()
  expect(controller.user).toBeUndefined()
})

test('whoever signs in while the phone is still being struck off another list stays signed in', async () => {
  const controller = await signedIn()
  await vi.waitFor(async () => expect(await ClientRepository.getDeviceKeys(ana)).toContain(DeviceInfo.deviceKey))
  const release = sandbox.hold('DELETE https://aux.sandbox/login')
  await controller.signOut()
  await controller.signIn(affiliate)
  await release()
  await vi.waitFor(async () => expect(await ClientRepository.getDeviceKeys(ana)).not.toContain(DeviceInfo.deviceKey))
  await controller.checkDevice()
  expect(controller.user?.idClient).toBe(affiliate)
})

test('whoever leaves before the phone was put on their list never gets there', async () => {
  const controller = await signedIn()
  await listed(ana)
  const release = sandbox.hold('DELETE https://aux.sandbox/login')
  await controller.signOut()
  await controller.signIn(affiliate)
  await controller.signOut()
  await release()
  // after all that was waiting
  await unregisterDevice()
  expect([await isListedFor(ana), await isListedFor(affiliate)]).toEqual([false, false])
})

describe.each([
  ['never arrives', () => sandbox.drop('DELETE https://aux.sandbox/login')],
  ['is refused', () => sandbox.answer('DELETE https://aux.sandbox/login', 503)],
])('a sign-out that %s', (_, fail) => {
  beforeEach(async () => {
    const controller = await signedIn()
    await listed(ana)
    fail()
    const asked = vi.spyOn(sandbox, 'fetch').mockClear()
    await controller.signOut()
    await vi.waitFor(() => expect(asked.mock.calls.some(([{ method }]) => method === 'DELETE')).toBe(true))
  })

  test('is told at a later start', async () => {
    await new UserController().checkDevice()
    expect(await isListedFor(ana)).toBe(true)
    sandbox.heal()
    await new UserController().checkDevice()
    expect(await isListedFor(ana)).toBe(false)
  })

  test('is told right before the next customer is listed, and never after that', async () => {
    const next = await signedIn(affiliate)
    await listed(affiliate)
    sandbox.heal()
    await next.checkDevice()
    await new UserController().checkDevice()
    expect([await isListedFor(affiliate), next.user?.idClient]).toEqual([true, affiliate])
  })
})

test('the list of the last customer, read late, signs out nobody who has come since', async () => {
  const controller = await signedIn()
  await listed(ana)
  await ClientRepository.deleteAllDevicesLogin(ana)
  let release = async () => {}
  const lag = vi.spyOn(waiting, 'wait').mockImplementationOnce(async () => {
    // the second look, which would end the sign-in
    release = sandbox.hold('/devices') as typeof release
  })
  const checking = controller.checkDevice()
  await vi.waitFor(() => expect(lag).toHaveBeenCalled())
  lag.mockRestore()
  await controller.signOut()
  await controller.signIn(affiliate)
  await release()
  await checking
  expect(controller.user?.idClient).toBe(affiliate)
})

test('whoever signs in while the record of the phone’s customer is out of reach takes their place', async () => {
  await signedIn()
  await isRemembered()
  await vi.waitFor(async () => expect(await ClientRepository.getDeviceKeys(ana)).toContain(DeviceInfo.deviceKey))
  sandbox.drop('/cliente/v2/1001')
  const controller = new UserController()
  await controller.restore()
  await vi.waitFor(() => expect(controller).toMatchObject({ hasLoadFailed: true, code: ana }))
  await new UserSqliteController().saveFavoriteSqLite(LoginModelFavorite.of(30, 3, 2, 1))
  scope.userController = controller
  // the databases are slower than the services
  vi.spyOn(LoginSqlite, 'remove').mockReturnValueOnce(new Promise(() => {}))
  await controller.signIn(affiliate)
  expect(controller).toMatchObject({ hasLoadFailed: false, code: affiliate })
  expect(await LoginSqlite.read()).toBe(affiliate)
  await vi.waitFor(async () => expect(await ClientRepository.getDeviceKeys(ana)).not.toContain(DeviceInfo.deviceKey))
  expect([await guestFavorites(), importedFavorites.get(affiliate)]).toEqual([[], undefined])
})
