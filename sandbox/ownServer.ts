import { Hono } from 'hono'
import sharp from 'sharp'
import { fetchWithRedirects, findServiceOrigins } from '../src/platform/redirects'
import { sandbox } from '.'
import { recordsPage } from './analytics/records'
import { answerError } from './answerError'
import { picture } from './catalogue'
import { environment } from './environment'
import { isSwitch } from './generic/switches'
import { isolationPolicy, promotionFrame } from './promotionFrame'

const realServices = findServiceOrigins(environment)

/** What concerns only the line to this server, or would tell a service whose page asks. */
const headersNotForwarded = [
  ...['host', 'connection', 'keep-alive', 'upgrade', 'expect', 'transfer-encoding', 'content-length', 'accept-encoding'],
  ...['origin', 'referer', 'cookie', 'x-redirect'],
]

/** Says why to whoever runs the server: a host that is misspelt, a certificate. */
function reportNoAnswer(service: string, { message, cause }: Error) {
  console.error(`  ${service} gives no answer: ${cause instanceof Error ? cause.message : message}`)
  return new Response('No answer', { status: 502 })
}

/** So that a token that was mistyped looks like no fault of the app. */
function reportRefusedToken(service: string, headers: Headers) {
  const isDesk = headers.get('authorization')?.startsWith('Basic ')
  const hasToken = headers.has('authorization') || headers.has('x-access-token')
  const setting = isDesk ? 'SERVICE_DESK_CREDENTIALS' : hasToken ? 'BEARER_TOKEN' : 'the key in .env'
  console.error(`  ${service} refuses ${setting}: status 401`)
}

/** What the app's own server answers beside its files: the services, the stand-in's pictures, the network test. */
export const ownServer = new Hono()
  .get('/ping', c => c.body(null, 204))

  // as photos, like the store's: a phone reads each drawing as a document of its own, which costs it ten times as much
  .get('/pictures/*', async c => {
    const drawing = picture(decodeURI(c.req.path.slice('/pictures'.length)))
    if (!drawing) return c.notFound()
    const photo = await sharp(Buffer.from(drawing), { density: 144 }).webp({ effort: 2 }).toBuffer()
    return c.body(new Uint8Array(photo), 200, { 'Content-Type': 'image/webp', 'Cache-Control': 'max-age=3600' })
  })

  .route('/', promotionFrame)

  // A page can't call foreign services: its own server does, for the addresses of the environment file only.
  .all('/services/:protocol/:host/*', async c => {
    const { protocol, host } = c.req.param()
    const { pathname, search } = new URL(c.req.url)
    const address = `${protocol}://${host}${pathname
      .split('/')
      .slice(4)
      .map(part => `/${part}`)
      .join('')}${search}`
    const target = URL.canParse(address) ? new URL(address) : undefined
    if (target?.host !== host || !/^https?:$/.test(target.protocol)) return c.text('Not an address of a service', 400)
    const isStandIn = host.endsWith('.sandbox')
    if (!isStandIn && !realServices.has(target.origin)) return c.text('Not an address of the environment file', 403)
    if (c.req.method === 'TRACE') return c.text('No service is asked that', 405)

    const headers = new Headers(c.req.raw.headers)
    const isManual = headers.get('x-redirect') === 'manual'
    for (const name of headersNotForwarded) headers.delete(name)
    const hasBody = !['GET', 'HEAD'].includes(c.req.method)
    const asked = { method: c.req.method, headers, body: hasBody ? await c.req.arrayBuffer() : undefined }
    const answer = await (isStandIn
      ? sandbox.fetch(new Request(address, asked))
      : fetchWithRedirects(address, asked, realServices, isManual ? 0 : 5).catch(error => reportNoAnswer(target.origin, error)))
    if (answer.status === 401 && !isStandIn) reportRefusedToken(target.origin, headers)
    const isRedirect = answer.status >= 300 && answer.status < 400
    const given = new Headers(answer.headers)
    for (const name of ['content-encoding', 'content-length', 'set-cookie', 'transfer-encoding']) given.delete(name)
    // a page can't read an unfollowed redirect: it gets one as an ordinary answer that tells its status
    if (isRedirect) given.set('x-status', String(answer.status))
    // a link may open it by itself
    if (!isStandIn) given.set('content-security-policy', isolationPolicy)
    return new Response(answer.body, { status: isRedirect ? 200 : answer.status, headers: given })
  })

  .get('/sandbox/events', c => c.html(recordsPage()))

  // One of the store's switches, until /sandbox/heal: /sandbox/switch?habilitaOutlet=true
  .get('/sandbox/switch', c => {
    const [[name = '', text = ''] = []] = Object.entries(c.req.query())
    if (!isSwitch(name) || !/^(true|false|0|[1-9]\d*)$/.test(text))
      return c.text('No such switch, or no true, false or number', 400)
    sandbox.switch(name, JSON.parse(text))
    return c.text(`${name} ${text}`)
  })

  // Mishaps by hand: /sandbox/drop?place=/carrinho, /sandbox/answer?place=/carrinho&status=500, /sandbox/heal
  .get('/sandbox/:mishap', c => {
    const { place = '', status = '500', body = '', milliseconds = '3000' } = c.req.query()
    const { mishap } = c.req.param()
    if (!/^[2-5]\d\d$/.test(status) || !/^\d+$/.test(milliseconds)) return c.text('No status or no time', 400)
    if (mishap === 'drop') sandbox.drop(place)
    else if (mishap === 'lose') sandbox.lose(place)
    else if (mishap === 'answer') sandbox.answer(place, Number(status), body)
    else if (mishap === 'delay') sandbox.delay(place, Number(milliseconds))
    else if (mishap === 'heal') sandbox.heal()
    else return c.notFound()
    return c.text(`${mishap} ${place}`)
  })

  .onError(answerError)
