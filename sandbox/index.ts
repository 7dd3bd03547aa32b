import { environment } from './environment'
import { turn, turnAllBack } from './generic/switches'
import { services } from './services'

type Mishap = { place: string; meet: (request: Request, answer: () => Promise<Response>) => Promise<Response> }

const mishaps: Mishap[] = []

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
  drop: (place: string) => befall(place, async () => lostReply()),

  /** The service does its work, but its answer is lost. */
  lose: (place: string) =>
    befall(place, async (_, answer) => {
      await answer()
      return lostReply()
    }),

  /** Another answer than the service's own. */
  answer: (place: string, status: number, body: unknown = '') =>
    befall(place, async () => new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })),

  delay: (place: string, milliseconds: number) =>
    befall(place, async (_, answer) => {
      await wait(milliseconds)
      return answer()
    }),

  /** Turns one of the store's switches: `sandbox.switch('habilitaOutlet', true)`. */
  switch: turn,

  /** Ends all mishaps and turns the switches back. */
  heal() {
    mishaps.length = 0
    turnAllBack()
  },
}

function befall(place: string, meet: Mishap['meet']) {
  mishaps.push({ place, meet })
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
  return service.app.fetch(request)
}
