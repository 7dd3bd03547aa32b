import { afterAll, afterEach, expect, vi } from 'vitest'
import { sandbox } from '../sandbox'
import { environment } from '../sandbox/environment'
import { ownServer } from '../sandbox/ownServer'

// The page as the build writes it: with its environment, and an own server that answers from the stand-in services.
const element = document.createElement('script')
element.id = 'environment'
element.type = 'application/json'
element.textContent = JSON.stringify({ ...environment, APP_VERSION: '1.0.0' })
document.head.append(element)

globalThis.fetch = (input, init) =>
  new Promise((resolve, reject) => {
    // who has waited long enough hears nothing more, though the service goes on
    init?.signal?.addEventListener('abort', () => reject(init.signal!.reason))
    Promise.resolve(ownServer.fetch(new Request(new URL(String(input), 'http://localhost'), init))).then(resolve, reject)
  })

// nothing is drawn in between
globalThis.requestIdleCallback = run => Number(setTimeout(run))

// a busy machine takes its time: only what never comes is a fault
const patience = 10_000
const { waitFor } = vi
vi.waitFor = (callback, options = patience) => waitFor(callback, options)
if (expect.getState().testPath?.endsWith('.tsx'))
  (await import('@testing-library/preact')).configure({ asyncUtilTimeout: patience })

afterEach(() => sandbox.heal())

// what still waits to be sent would find no page any more
afterAll(async () => {
  vi.useRealTimers()
  await (await import('../src/core/repository/http')).whenNetworkIdle()
  ;(await import('../src/platform/telemetry')).sendQueuedRecords()
}, 30_000)
