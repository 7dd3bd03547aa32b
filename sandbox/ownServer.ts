import { Hono } from 'hono'
import sharp from 'sharp'
import { fetchWithSafeRedirects, findServiceOrigins } from '../src/platform/redirects'
import { sandbox } from '.'
import { recordsPage } from './analytics/records'
import { answerError } from './answerError'
import { picture } from './catalogue'
import { environment } from './environment'
import { isSwitch } from './generic/switches'
import { isolationPolicy, promotionFrame } from './promotionFrame'

const realServices = findServiceOrigins(environment)

/** Headers that only concern the connection to this server (first line), or the page that sent the request (second line). */
const headersNotForwarded = [
  ...['host', 'connection', 'keep-alive', 'upgrade', 'expect', 'transfer-encoding', 'content-length', 'accept-encoding'],
  ...['origin', 'referer', 'cookie', 'x-redirect'],
]

/** Tells the developer why a service can't be reached, for example because its host is misspelt or its certificate is bad. */
function handleUnreachableService(service: string, { message, cause }: Error) {
  console.error(`  ${service} gives no answer: ${cause instanceof Error ? cause.message : message}`)
  return new Response('No answer', { status: 502 })
}

function findRefusedSetting(headers: Headers) {
  const isForServiceDesk = headers.get('authorization')?.startsWith('Basic ')
  if (isForServiceDesk) return 'SERVICE_DESK_CREDENTIALS'
  const hasToken = headers.has('authorization') || headers.has('x-access-token')
  return hasToken ? 'BEARER_TOKEN' : 'the key in .env'
}

/** Makes a service's response readable for the page that sent the request. */
function toPageResponse(response: Response, { isStandIn }: { isStandIn: boolean }) {
  const isRedirect = response.status >= 300 && response.status < 400
  const headers = new Headers(response.headers)
  for (const name of ['content-encoding', 'content-length', 'set-cookie', 'transfer-encoding']) headers.delete(name)
  // a page can't read a redirect that it doesn't follow, so it gets status 200 and the real status in a header
  if (isRedirect) headers.set('x-status', String(response.status))
  // somebody may open this address as a page of its own, and its scripts must not read the app's data
  if (!isStandIn) headers.set('content-security-policy', isolationPolicy)
  return new Response(response.body, { status: isRedirect ? 200 : response.status, headers })
}

/**
 * Everything that the app's own server does besides serving the app's files: it passes requests to the services, and
 * answers the requests for pictures and the network test.
 */
export const ownServer = new Hono()
  .get('/ping', c => c.body(null, 204))

  // The pictures are SVG drawings, but are sent as photos: a phone needs ten times as long to read an SVG.
  .get('/pictures/*', async c => {
    const drawing = picture(decodeURI(c.req.path.slice('/pictures'.length)))
    if (!drawing) return c.notFound()
    const photo = await sharp(Buffer.from(drawing), { density: 144 }).webp({ effort: 2 }).toBuffer()
    return c.body(new Uint8Array(photo), 200, { 'Content-Type': 'image/webp', 'Cache-Control': 'max-age=3600' })
  })

  .route('/', promotionFrame)

  // A page can't call other servers, so this server calls them: only stand-ins and the addresses in the environment file.
  .all('/services/:protocol/:host/*', async c => {
    const { protocol, host } = c.req.param()
    const { pathname, search } = new URL(c.req.url)
    const servicePath = pathname.replace(/^(\/[^/]*){3}/, '')
    const address = `${protocol}://${host}${servicePath}${search}`
    const target = URL.canParse(address) ? new URL(address) : undefined
    if (target?.host !== host || !/^https?:$/.test(target.protocol)) return c.text('Not an address of a service', 400)
    const isStandIn = host.endsWith('.sandbox')
    if (!isStandIn && !realServices.has(target.origin)) return c.text('Not an address of the environment file', 403)
    if (c.req.method === 'TRACE') return c.text('No service is asked that', 405)

    const headers = new Headers(c.req.raw.headers)
    const maxRedirects = headers.get('x-redirect') === 'manual' ? 0 : 5
    for (const name of headersNotForwarded) headers.delete(name)
    const hasBody = !['GET', 'HEAD'].includes(c.req.method)
    const request = { method: c.req.method, headers, body: hasBody ? await c.req.arrayBuffer() : undefined }
    if (isStandIn) return toPageResponse(await sandbox.fetch(new Request(address, request)), { isStandIn })

    const options = { serviceOrigins: realServices, maxRedirects }
    const response = await fetchWithSafeRedirects(address, request, options).catch(error =>
      handleUnreachableService(target.origin, error),
    )
    // otherwise a mistyped token would look like a fault of the app
    if (response.status === 401) console.error(`  ${target.origin} refuses ${findRefusedSetting(headers)}: status 401`)
    return toPageResponse(response, { isStandIn })
  })

  .get('/sandbox/events', c => c.html(recordsPage()))

  // Sets one of the store's switches until /sandbox/heal. Example: /sandbox/switch?habilitaOutlet=true
  .get('/sandbox/switch', c => {
    const [[name = '', text = ''] = []] = Object.entries(c.req.query())
    if (!isSwitch(name) || !/^(true|false|0|[1-9]\d*)$/.test(text))
      return c.text('No such switch, or no true, false or number', 400)
    sandbox.switch(name, JSON.parse(text))
    return c.text(`${name} ${text}`)
  })

  // Makes services fail. Examples: /sandbox/drop?place=/carrinho, /sandbox/answer?place=/carrinho&status=500, /sandbox/heal
  .get('/sandbox/:fault', c => {
    const { place = '', status = '500', body = '', milliseconds = '3000' } = c.req.query()
    const { fault } = c.req.param()
    if (!/^[2-5]\d\d$/.test(status) || !/^\d+$/.test(milliseconds)) return c.text('No status or no time', 400)
    if (fault === 'drop') sandbox.drop(place)
    else if (fault === 'lose') sandbox.lose(place)
    else if (fault === 'answer') sandbox.answer(place, Number(status), body)
    else if (fault === 'delay') sandbox.delay(place, Number(milliseconds))
    else if (fault === 'heal') sandbox.heal()
    else return c.notFound()
    return c.text(`${fault} ${place}`)
  })

  .onError(answerError)
