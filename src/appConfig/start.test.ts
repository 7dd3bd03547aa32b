import { act } from '@testing-library/preact'
import { render } from 'preact'
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { isVersionBelow } from './LockApp'

// Each start is a new run of the app: its modules are loaded afresh, what the phone keeps is still there.

async function startApp(path = '/') {
  await endRun()
  history.replaceState(null, '', path)
  vi.resetModules()
  document.body.innerHTML = '<div id="app">Torvale</div>'
  const app = {
    ...(await import('./start')),
    ...(await import('./Data')),
    ...(await import('./scope')),
    ...(await import('#/routes/stack')),
  }
  await act(() => app.startApp(document.getElementById('app')!))
  return {
    ...app,
    pages: () => app.stack.entries.map(({ name }) => name),
    isDrawn: () => !!document.querySelector('section'),
  }
}

/** The pages that a run fetches ahead would be loaded with half of the next one's modules. */
async function endRun() {
  await (await import('#/core/repository/http')).whenNetworkIdle()
  await new Promise(resolve => requestIdleCallback(resolve))
  await vi.dynamicImportSettled()
}

const drill = { idProduct: 1001, quantity: 1, idWarranty: 0, ppl: null, title: '', category: '' }

const appConfiguration = 'aux.sandbox/appconfig'
const switches = 'generic.sandbox/config'
const publicAddress = 'public-address.sandbox'

// the first run compiles the whole app
beforeAll(() => import('./start'), 60_000)

beforeEach(() => {
  localStorage.clear()
  // what an app still has in mind ends with its test
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
})

afterEach(() => {
  render(null, document.getElementById('app')!)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the home opens with both configurations, and learns the rest beside it', async () => {
  const app = await startApp()
  expect(app.isDrawn()).toBe(true)
  expect(app.pages()).toEqual(['HomePage'])
  expect(app.Data.genericConfig.bitPix).toBe(true)
  expect(app.Data.appConfig.affiliateMediaLink).toContain('afiliados')
  await vi.waitFor(() => expect(app.Data.deviceIp).toMatch(/^\d+\./))
})

describe('nothing keeps the app from starting', () => {
  test.each([
    ['no connection', (place: string) => sandbox.drop(place)],
    ['errors', (place: string) => sandbox.answer(place, 500)],
    ['nonsense', (place: string) => sandbox.answer(place, 200, '<html>')],
    ['no answer in time', (place: string) => sandbox.delay(place, 3000)],
  ])('%s', async (_, befall) => {
    for (const place of [appConfiguration, switches, publicAddress]) befall(place)
    const app = await startApp()
    expect(app.isDrawn()).toBe(true)
    expect(app.Data.genericConfig).toMatchObject({ bitPix: false, valorMaximoPix: 1000 })
    expect(app.Data.deviceIp).toBeNull()
  })

  test('a browser that forbids storage', async () => {
    const forbid = () => {
      throw new DOMException('forbidden', 'SecurityError')
    }
    vi.stubGlobal('localStorage', new Proxy({}, { get: forbid }))
    const app = await startApp()
    expect(app.isDrawn()).toBe(true)
    expect(app.scope.userController.user).toBeUndefined()
  })
})

test.each([
  ['/produto/1001', ['HomePage', 'ProductDetailPage']],
  ['/?utm_source=ANA7', ['HomePage']],
])('the first page of a first start at %s is its own, also when the switches are late', async (path, pages) => {
  sandbox.delay(switches, 1500)
  const app = await startApp(path)
  expect(app.pages()).toEqual(pages)
  expect(app.Data.genericConfig.bitPix).toBe(pages.length > 1)
})

test.each([
  ['at once', 800, ['HomePage', 'OutletPage']],
  ['when the home is in use already', 7000, ['HomePage']],
])('a link to a campaign that has begun since the last run, and the store tells so %s', async (_, delay, pages) => {
  await startApp()
  sandbox.switch('habilitaOutlet', true)
  sandbox.delay(switches, delay)
  let isStarting = true
  const start = startApp('/outlet').finally(() => {
    isStarting = false
  })
  while (isStarting) await vi.advanceTimersByTimeAsync(100)
  await vi.advanceTimersByTimeAsync(delay)
  expect((await start).pages()).toEqual(pages)
})

test('the configurations of the last run serve until new ones come, which then hold at once', async () => {
  sandbox.switch('habilitaOutlet', true)
  await startApp()
  sandbox.heal()
  const release = sandbox.hold(switches)
  const app = await startApp()
  const menu = () => document.querySelector('[data-page]:not([inert]) nav')?.textContent
  expect(app.Data.genericConfig.habilitaOutlet).toBe(true)
  expect(menu()).toContain('Outlet')
  await act(release)
  expect(app.Data.genericConfig.habilitaOutlet).toBe(false)
  expect(menu()).toMatch(/Favo.ritos/)

  // also once nothing else is drawn anew
  sandbox.switch('habilitaOutlet', true)
  const { loadGenericConfig } = await import('./configurations')
  await act(async () => void (await loadGenericConfig()))
  expect(menu()).toContain('Outlet')
})

test('a first start without network gets the switches, and the shelves that they ask for, once there is one', async () => {
  sandbox.drop('')
  const app = await startApp()
  expect(app.Data.genericConfig.bitPix).toBe(false)
  sandbox.heal()
  await act(async () => {
    await vi.advanceTimersByTimeAsync(10_000)
  })
  await act(() => vi.waitFor(() => expect(app.scope.productController.listOffersOfTheWeek).not.toEqual([])))
  expect(app.Data.genericConfig.bitPix).toBe(true)
  expect(app.scope.productController.bannersLoaded).toBe(true)
})

describe('a version that may no longer run', () => {
  const minimum = (version: string | number) => [{ versionMinAppIOS: version, versionMinAppAndroid: version }]

  test('finds only the lock page, whatever link it is opened with', async () => {
    sandbox.answer(appConfiguration, 200, minimum('1.0.1'))
    expect((await startApp('/produto/1001')).pages()).toEqual(['LockPage'])
  })

  test('is locked as soon as that is known, and free again when the store takes it back', async () => {
    const app = await startApp()
    expect(app.pages()).toEqual(['HomePage'])
    sandbox.answer(appConfiguration, 200, minimum(2))
    const later = await startApp()
    await act(() => vi.waitFor(() => expect(later.pages()).toEqual(['LockPage'])))
    sandbox.answer(appConfiguration, 200, minimum('1.0.0'))
    const last = await startApp()
    await act(() => vi.waitFor(() => expect(last.pages()).toEqual(['HomePage'])))
    await act(() => vi.waitFor(() => expect(document.querySelector('nav')).not.toBeNull()))
  })

  test('is locked too where only the checkout refuses it', async () => {
    const app = await startApp()
    expect(app.pages()).toEqual(['HomePage'])
    sandbox.answer('checkout.sandbox', 426)
    const { scope } = app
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
  ])('1.10.0 against a minimum of %j: %s', (least, isLocked) => {
    expect(isVersionBelow('1.10.0', least)).toBe(isLocked)
  })
})
