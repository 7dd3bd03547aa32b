import { setImmediate as nextTurn } from 'node:timers/promises'
import { environment } from './environment'
import { resetSwitches, setSwitch } from './generic/switches'
import { services } from './services'

type Mishap = { place: string; meet: (request: Request, answer: () => Promise<Response>) => Promise<Response> }

const mishaps: Mishap[] = []
/** Let go the answers that tests hold back. */
const releaseFunctions: (() => void)[] = []

/**
 * Stands in for every service that the app talks to. A place is a part of "GET https://host.sandbox/path?query";
 * what befalls it holds until `heal`.
 */
export const sandbox = {
  /** Milliseconds before every answer. */
  latency: 0,

  async fetch(request: Request): Promise<Response> {
    const place = `${request.method} ${decodeURI(request.url)}`
    const mishap = mishaps.findLast(mishap => place.includes(mishap.place))
    if (sandbox.latency) await wait(sandbox.latency)
    return mishap ? mishap.meet(request, () => respond(request)) : respond(request)
  },

  /** The request never arrives. */
  drop: (place: string) => addMishap(place, async () => lostReply()),

  /** The service does its work, but its answer is lost. */
  lose: (place: string) =>
    addMishap(place, async (_, answer) => {
      await answer()
      return lostReply()
    }),

  /** Another answer than the service's own. */
  answer: (place: string, status: number, body: unknown = '') =>
    addMishap(
      place,
      async () => new Response(status === 204 ? null : typeof body === 'string' ? body : JSON.stringify(body), { status }),
    ),

  delay: (place: string, milliseconds: number) =>
    addMishap(place, async (_, answer) => {
      await wait(milliseconds)
      return answer()
    }),

  /**
   * The service does its work, but its answer to the next such request waits for the test: `await release()` lets it
   * go, and returns when the app has read and drawn it. A request that never comes is waited for until the test fails.
   */
  hold(place: string) {
    const answered = createGate()
    const released = createGate()
    const read = createGate()
    const mishap = addMishap(place, async (_, answer) => {
      mishaps.splice(mishaps.indexOf(mishap), 1)
      const held = await answer()
      answered.open()
      await released.isOpen
      if (!held.body) read.open()
      // nothing is taken from the answer before its reader asks
      return new Response(
        held.body?.pipeThrough(new TransformStream({ flush: read.open }, undefined, { highWaterMark: 0 })),
        held,
      )
    })
    releaseFunctions.push(released.open)
    return async () => {
      await answered.isOpen
      released.open()
      await read.isOpen
      // one turn to take it up, one to draw
      await nextTurn()
      await nextTurn()
    }
  },

  /** Turns one of the store's switches: `sandbox.switch('habilitaOutlet', true)`. */
  switch: setSwitch,

  /** Ends all mishaps, lets go what is held and turns the switches back. */
  heal() {
    mishaps.length = 0
    for (const release of releaseFunctions.splice(0)) release()
    resetSwitches()
  },
}

function addMishap(place: string, meet: Mishap['meet']) {
  const mishap = { place, meet }
  mishaps.push(mishap)
  return mishap
}

function createGate() {
  let open = () => {}
  const isOpen = new Promise<void>(resolve => {
    open = resolve
  })
  return { isOpen, open }
}

const wait = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

const lostReply = () => new Response(new ReadableStream({ start: controller => controller.error(new Error('The line is cut')) }))

async function respond(request: Request) {
  const name = new URL(request.url).hostname.replace(/\.sandbox$/, '')
  const service = services[name]
  if (!service) return new Response(`No stand-in for ${name}`, { status: 404 })
  const given = request.headers.get(service.token === 'aux' ? 'x-access-token' : 'authorization')
  if (service.token !== 'none' && given !== `Bearer ${environment.BEARER_TOKEN}`)
    return new Response('Wrong token', { status: 401 })
  const answer = service.app.fetch(request)
  const { pathname } = new URL(request.url)
  return /^\/(cliente|pedido|mkt|favoritos)/.test(pathname) ? varyEmptyAnswer(await answer, pathname.length) : answer
}

const emptyAnswers = [
  () => Response.json({ message: 'Nenhum registro encontrado' }, { status: 404 }),
  () => new Response(null, { status: 204 }),
  () => Response.json({}),
  () => Response.json({ results: null }),
]

/** Of an empty list the real services say "there is none" in many ways: here each address keeps to one of them. */
async function varyEmptyAnswer(answer: Response, way: number) {
  if (!answer.headers.get('content-type')?.includes('json')) return answer
  const { results } = await answer.clone().json()
  const isEmpty = [results, results?.value].some(list => Array.isArray(list) && !list.length)
  return isEmpty ? emptyAnswers[way % emptyAnswers.length]!() : answer
}
