/*
 * These tests start the whole app against the sandbox services and check which pages are open and
 * which configuration is in use. `startApp` ends the previous run, loads new copies of the modules
 * and returns those copies, so a test must look at the returned objects and not at modules
 * imported at the top. Storage is cleared before each test, so a second `startApp` within a test
 * is a later start of the same phone. Services are disturbed before the start that should notice
 * it.
 */
import { act } from '@testing-library/preact'
import { render } from 'preact'
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { isVersionBelow } from './LockApp'

/** Opens a link as the phone does while the app runs. */
let openAppLink: (link: string) => void
vi.mock('#/platform/appEvents', () => ({
  listenToBackKey: vi.fn(),
  listenToAppLinks: async (listener: typeof openAppLink) => {
    // Keeps the listener of the latest run, so `openAppLink` reaches the app that was started
    // last.
    openAppLink = listener
  },
}))

// Each `startApp` is a new run of the app: all modules are loaded again, but the phone's storage stays.

async function startApp(path = '/') {
  // This must come before `resetModules`, because `endRun` needs the modules of the run that ends.
  await endRun()
  history.replaceState(null, '', path)
  vi.resetModules()
  document.body.innerHTML = '<div id="app">Torvale</div>'
  // Imported after the reset, these are the same copies that the started app uses.
  const app = {
    ...(await import('./start')),
    ...(await import('./Data')),
    ...(await import('./scope')),
    ...(await import('#/routes/stack')),
  }
  await act(() => app.startApp(document.getElementById('app')!))
  return {
    ...app,
    // A function, because pages open and close after the start.
    pages: () => app.stack.entries.map(({ name }) => name),
    isDrawn: () => !!document.querySelector('section'),
  }
}

/** Waits for the pages that a run preloads. Otherwise they would load some of their modules in the next run. */
async function endRun() {
  // Answers may still start imports, so the network comes first, then the idle work, and the
  // imports last.
  await (await import('#/core/repository/http')).waitForIdleNetwork()
  await new Promise(resolve => requestIdleCallback(resolve))
  await vi.dynamicImportSettled()
}

const drill = { idProduct: 1001, quantity: 1, idWarranty: 0, ppl: null, title: '', category: '' }

const appConfiguration = 'aux.sandbox/appconfig'
const switches = 'generic.sandbox/config'
const publicAddress = 'public-address.sandbox'

// the first import compiles the whole app, which takes long
beforeAll(() => import('./start'), 60_000)

// With empty storage, the first start of each test finds no saved configurations. The fake
// `setTimeout` also moves on with real time, so short waits end by themselves, and tests can skip
// the long ones.
beforeEach(() => {
  localStorage.clear()
  // the timers of an app must not run on after its test
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
})

afterEach(async () => {
  // Removes the app's page first, so that the timers that run below have nothing left to redraw.
  render(null, document.getElementById('app')!)
  // Send the delayed answers now. Without the fake timers they would never arrive, and the next test would wait 5 s for them.
  sandbox.heal()
  await vi.runOnlyPendingTimersAsync()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the first start opens the home with both configurations, and loads the IP address later', async () => {
  const app = await startApp()
  expect(app.isDrawn()).toBe(true)
  expect(app.pages()).toEqual(['HomePage'])
  expect(app.Data.genericConfig.bitPix).toBe(true)
  expect(app.Data.appConfig.affiliateMediaLink).toContain('afiliados')
  // The app asks for the address after the start, once the network is idle, so it may not be there
  // yet.
  await vi.waitFor(() => expect(app.Data.deviceIp).toMatch(/^\d+\./))
})

describe('the app starts in spite of', () => {
  test.each([
    ['no network', (address: string) => sandbox.drop(address)],
    ['failing services', (address: string) => sandbox.answer(address, 500)],
    ['answers that can’t be parsed', (address: string) => sandbox.answer(address, 200, '<html>')],
    ['late answers', (address: string) => sandbox.delay(address, 3000)],
  ])('%s', async (_, disturb) => {
    for (const address of [appConfiguration, switches, publicAddress]) disturb(address)
    const app = await startApp()
    expect(app.isDrawn()).toBe(true)
    // These are the defaults. Answers that take 3000 ms also come too late, since a start at the
    // home waits at most 1000 ms.
    expect(app.Data.genericConfig).toMatchObject({ bitPix: false, valorMaximoPix: 1000 })
    expect(app.Data.deviceIp).toBeNull()
  })

  test('a browser that forbids storage', async () => {
    const forbid = () => {
      throw new DOMException('forbidden', 'SecurityError')
    }
    // Reading any property of this object throws, so even looking up `getItem` fails.
    vi.stubGlobal('localStorage', new Proxy({}, { get: forbid }))
    const app = await startApp()
    expect(app.isDrawn()).toBe(true)
    expect(app.scope.userController.user).toBeUndefined()
  })
})

test.each([
  ['/produto/1001', ['HomePage', 'ProductDetailPage']],
  ['/?utm_source=ANA7', ['HomePage']],
])('the first start at %s shows that page first, and only the home doesn’t wait for late switches', async (path, pages) => {
  // 1500 ms is longer than the 1000 ms that each start may wait, but within the 5000 ms added for
  // the page of a link. So the product page opens with the loaded switches, and the home with the
  // defaults.
  sandbox.delay(switches, 1500)
  const app = await startApp(path)
  expect(app.pages()).toEqual(pages)
  expect(app.Data.genericConfig.bitPix).toBe(pages.length > 1)
})

test.each(['torvale://carrinho', 'torvale://carrinho/'])('the link %s opens the cart', async link => {
  const app = await startApp()
  openAppLink(link)
  await vi.waitFor(() => expect(app.pages()).toEqual(['HomePage', 'CartPage']))
})

test('an iPhone, whose address has no path, starts with the home, and doesn’t wait for late switches either', async () => {
  sandbox.delay(switches, 1500)
  // `startApp` in `start.tsx` reads `location.href`, so the address must be replaced before the
  // start.
  vi.stubGlobal('location', new URL('capacitor://localhost'))
  const app = await startApp()
  expect(app.pages()).toEqual(['HomePage'])
  expect(app.Data.genericConfig.bitPix).toBe(false)
})

// A start with a link gives up after at most 1000 + 5000 = 6000 ms. Switches that take 800 ms
// arrive in time, and those that take 7000 ms don't.
test.each([
  ['opens its page', 800, ['HomePage', 'OutletPage']],
  ['doesn’t open its page over the home if the switches are too late', 7000, ['HomePage']],
])('a link to a campaign that has begun since the last run %s', async (_, delay, pages) => {
  await startApp()
  // Switched on after the first run, so the configuration saved by that run doesn't know the
  // campaign yet.
  sandbox.switch('habilitaOutlet', true)
  sandbox.delay(switches, delay)
  let isStarting = true
  const start = startApp('/outlet').finally(() => {
    isStarting = false
  })
  // The start waits for fake timers, so the clock is moved in steps until it has finished.
  while (isStarting) await vi.advanceTimersByTimeAsync(100)
  // Gives the late answer time to arrive, because it must not open the page even then.
  await vi.advanceTimersByTimeAsync(delay)
  expect((await start).pages()).toEqual(pages)
})

test('a start uses the configurations of the last run until new ones arrive, which change the page at once', async () => {
  sandbox.switch('habilitaOutlet', true)
  await startApp()
  // The service now reports the campaign as off again, while the phone still has the saved value.
  sandbox.heal()
  // The answer is held until `release` is called, so the checks before that see the saved
  // configuration.
  const release = sandbox.hold(switches)
  const app = await startApp()
  // Pages that are covered are inert, so this reads the menu of the page on top.
  const menu = () => document.querySelector('[data-page]:not([inert]) nav')?.textContent
  expect(app.Data.genericConfig.habilitaOutlet).toBe(true)
  expect(menu()).toContain('Outlet')
  await act(release)
  expect(app.Data.genericConfig.habilitaOutlet).toBe(false)
  expect(menu()).toMatch(/Favo.ritos/)

  // the menu changes even if nothing else is redrawn
  sandbox.switch('habilitaOutlet', true)
  // No reset has happened since the start, so this is the running app's own copy of the module.
  const { loadGenericConfig } = await import('./configurations')
  await act(async () => void (await loadGenericConfig()))
  expect(menu()).toContain('Outlet')
})

test('after a first start without network, the switches and the shelves are loaded when there is network', async () => {
  sandbox.drop('')
  const app = await startApp()
  expect(app.Data.genericConfig.bitPix).toBe(false)
  sandbox.heal()
  await act(async () => {
    // The services answer again by now, so what the app has planned for the next ten seconds can
    // succeed.
    await vi.advanceTimersByTimeAsync(10_000)
  })
  await act(() => vi.waitFor(() => expect(app.scope.productController.listOffersOfTheWeek).not.toEqual([])))
  expect(app.Data.genericConfig.bitPix).toBe(true)
  expect(app.scope.productController.bannersLoaded).toBe(true)
})

describe('a version that is too old', () => {
  const minimum = (version: string | number) => [{ versionMinAppIOS: version, versionMinAppAndroid: version }]

  test('opens only the lock page, whatever link it is started with', async () => {
    sandbox.answer(appConfiguration, 200, minimum('1.0.1'))
    expect((await startApp('/produto/1001')).pages()).toEqual(['LockPage'])
  })

  test('is locked as soon as the configuration says so, and unlocked when the store lowers the minimum', async () => {
    const app = await startApp()
    expect(app.pages()).toEqual(['HomePage'])
    // The minimum may also arrive as a number. This start still begins with the saved
    // configuration, so the lock page appears after the new answer.
    sandbox.answer(appConfiguration, 200, minimum(2))
    const later = await startApp()
    await act(() => vi.waitFor(() => expect(later.pages()).toEqual(['LockPage'])))
    // The app's own version satisfies 1.0.0 but not the 1.0.1 of the test above.
    sandbox.answer(appConfiguration, 200, minimum('1.0.0'))
    const last = await startApp()
    await act(() => vi.waitFor(() => expect(last.pages()).toEqual(['HomePage'])))
    await act(() => vi.waitFor(() => expect(document.querySelector('nav')).not.toBeNull()))
  })

  test('is locked if the checkout service refuses it', async () => {
    const app = await startApp()
    expect(app.pages()).toEqual(['HomePage'])
    sandbox.answer('checkout.sandbox', 426)
    const { scope } = app
    // Passes a copy, so the shared product stays as it is whatever the cart does with it.
    await act(async () => void (await scope.checkoutController.addProductToCart({ ...drill })))
    expect(app.pages()).toEqual(['LockPage'])
  })

  test.each([
    ['1.10.0', false],
    ['1.0.0', false],
    ['1', false],
    ['1.10.0.1', true],
    ['1.11', true],
    ['2.0.0', true],
    ['0', false],
    ['', false],
    ['1.x', false],
  ])('1.10.0 is below a minimum of %j: %s', (minimum, isLocked) => {
    expect(isVersionBelow('1.10.0', minimum)).toBe(isLocked)
  })
})
