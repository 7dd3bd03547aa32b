import { afterAll, afterEach } from 'vitest'
import { sandbox } from '../sandbox'
import { environment } from '../sandbox/environment'
import { ownServer } from '../sandbox/ownServer'

// The page as the build writes it: with its environment, and an own server that answers from the stand-in services.
const element = document.createElement('script')
element.id = 'environment'
element.type = 'application/json'
element.textContent = JSON.stringify({ ...environment, APP_VERSION: '1.0.0' })
document.head.append(element)

globalThis.fetch = async (input, init) => ownServer.fetch(new Request(new URL(String(input), 'http://localhost'), init))

afterEach(() => sandbox.heal())

// what still waits to be sent would find no page any more
afterAll(async () => (await import('../src/platform/telemetry')).send())
