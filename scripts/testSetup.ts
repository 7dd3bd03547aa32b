import { afterAll, afterEach, expect, vi } from 'vitest'
import { sandbox } from '../sandbox'
import { environment } from '../sandbox/environment'
import { ownServer } from '../sandbox/ownServer'

// Unit tests run in a page like the real one: it contains the environment, and its server answers with the stand-in services.
const element = document.createElement('script')
element.id = 'environment'
element.type = 'application/json'
element.textContent = JSON.stringify({ ...environment, APP_VERSION: '1.0.0' })
document.head.append(element)

globalThis.fetch = (input, init) =>
  new Promise((resolve, reject) => {
    // After a timeout, the app gets an error, but the service still carries out the request.
    init?.signal?.addEventListener('abort', () => reject(init.signal!.reason))
    Promise.resolve(ownServer.fetch(new Request(new URL(String(input), 'http://localhost'), init))).then(resolve, reject)
  })

// Tests draw nothing, so the page is always idle.
globalThis.requestIdleCallback = run => Number(setTimeout(run))
globalThis.cancelIdleCallback = clearTimeout

// By default, tests wait only a second. On a busy machine that is too short.
const maxWait = 10_000
const { waitFor } = vi
vi.waitFor = (callback, options = maxWait) => waitFor(callback, options)
if (expect.getState().testPath?.endsWith('.tsx'))
  (await import('@testing-library/preact')).configure({ asyncUtilTimeout: maxWait })

afterEach(() => sandbox.heal())

// Send delayed requests now: after the tests, the page no longer exists, and they would fail.
afterAll(async () => {
  vi.useRealTimers()
  await (await import('../src/core/repository/http')).waitForIdleNetwork()
  ;(await import('../src/platform/telemetry')).sendQueuedRecords()
}, 30_000)
