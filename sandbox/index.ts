import { setImmediate as nextTurn } from 'node:timers/promises'
import { environment } from './environment'
import { resetSwitches, setSwitch } from './generic/switches'
import { services } from './services'

/**
 * Changes the response to all requests that contain the `pattern`.
 * `callService` lets the stand-in do its work, and returns the response that it would normally send.
 */
type Fault = { pattern: string; respond: (callService: () => Promise<Response>) => Promise<Response> }

const faults: Fault[] = []
/** The functions that release held responses. */
const releaseFunctions: (() => void)[] = []

/**
 * Answers in place of every service that the app uses, and can make them fail.
 * A `pattern` is any part of a text such as "GET https://host.sandbox/path?query". If several patterns match a request,
 * the newest counts. Each lasts until `heal`.
 */
export const sandbox = {
  /** How many milliseconds every response is delayed. */
  latency: 0,

  async fetch(request: Request): Promise<Response> {
    const requestText = `${request.method} ${decodeURI(request.url)}`
    const fault = faults.findLast(({ pattern }) => requestText.includes(pattern))
    if (sandbox.latency) await wait(sandbox.latency)
    return fault ? fault.respond(() => callService(request)) : callService(request)
  },

  /** The requests never arrive. */
  drop: (pattern: string) => addFault(pattern, async () => createLostResponse()),

  /** The service does its work, but its response gets lost. */
  lose: (pattern: string) =>
    addFault(pattern, async callService => {
      await callService()
      return createLostResponse()
    }),

  /** The service does nothing, and the app gets this response. */
  answer: (pattern: string, status: number, body: unknown = '') =>
    addFault(pattern, async () => {
      const text = typeof body === 'string' ? body : JSON.stringify(body)
      return new Response(status === 204 ? null : text, { status })
    }),

  delay: (pattern: string, milliseconds: number) =>
    addFault(pattern, async callService => {
      await wait(milliseconds)
      return callService()
    }),

  /**
   * The service does its work, but holds its next response until the test calls the returned function: `await release()`.
   * This then waits until the app has read and drawn the response. If the request never comes, the test times out.
   */
  hold(pattern: string) {
    const answered = createDeferred()
    const released = createDeferred()
    const read = createDeferred()
    const fault = addFault(pattern, async callService => {
      faults.splice(faults.indexOf(fault), 1)
      const response = await callService()
      answered.resolve()
      await released.promise
      if (!response.body) read.resolve()
      // without a buffer, the end of the stream is only reached when the app reads it
      const body = response.body?.pipeThrough(new TransformStream({ flush: read.resolve }, undefined, { highWaterMark: 0 }))
      return new Response(body, response)
    })
    releaseFunctions.push(released.resolve)
    return async () => {
      await answered.promise
      released.resolve()
      await read.promise
      // the app needs one turn of the event loop to use the response, and one to draw it
      await nextTurn()
      await nextTurn()
    }
  },

  /** Sets one of the store's switches: `sandbox.switch('habilitaOutlet', true)`. */
  switch: setSwitch,

  /** Ends all faults, lets held responses go and resets the switches. */
  heal() {
    faults.length = 0
    for (const release of releaseFunctions.splice(0)) release()
    resetSwitches()
  },
}

function addFault(pattern: string, respond: Fault['respond']) {
  const fault = { pattern, respond }
  faults.push(fault)
  return fault
}

function createDeferred() {
  let resolve = () => {}
  const promise = new Promise<void>(resolvePromise => {
    resolve = resolvePromise
  })
  return { promise, resolve }
}

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

/** Creates a response that fails as soon as it is read, as if the connection had broken. */
const createLostResponse = () =>
  new Response(new ReadableStream({ start: controller => controller.error(new Error('The line is cut')) }))

async function callService(request: Request) {
  const { hostname, pathname } = new URL(request.url)
  const name = hostname.replace(/\.sandbox$/, '')
  const service = services[name]
  if (!service) return new Response(`No stand-in for ${name}`, { status: 404 })
  const token = request.headers.get(service.token === 'aux' ? 'x-access-token' : 'authorization')
  const isTokenWrong = service.token !== 'none' && token !== `Bearer ${environment.BEARER_TOKEN}`
  if (isTokenWrong) return new Response('Wrong token', { status: 401 })
  const response = service.app.fetch(request)
  const mustVary = /^\/(cliente|pedido|mkt|favoritos)/.test(pathname)
  return mustVary ? varyEmptyResponse(await response, pathname.length) : response
}

const emptyResponses = [
  () => Response.json({ message: 'Nenhum registro encontrado' }, { status: 404 }),
  () => new Response(null, { status: 204 }),
  () => Response.json({}),
  () => Response.json({ results: null }),
]

/**
 * Replaces an empty list by one of the ways in which the real services say that there is nothing.
 * `seed` chooses the way, so that the same address always gives the same one.
 */
async function varyEmptyResponse(response: Response, seed: number) {
  if (!response.headers.get('content-type')?.includes('json')) return response
  const { results } = await response.clone().json()
  const isEmpty = [results, results?.value].some(list => Array.isArray(list) && !list.length)
  return isEmpty ? emptyResponses[seed % emptyResponses.length]!() : response
}
