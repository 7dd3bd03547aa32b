import { Hono } from 'hono'
import { findCustomer } from '../client/customers'

interface DeviceLogin {
  _id: string
  codCli: string
  channel: string
  platform: string
  version: string
  deviceKey: string
  title: string
  ip: string | null
  tokenDevice: string
}

/** Where each customer is signed in. Nothing is known of a customer who wasn't since the server started. */
const logins = new Map<number, DeviceLogin[]>()

let lastId = 0

/** The other places where a customer signed in before. */
const createOtherLogins = (codCli: string): DeviceLogin[] => [
  login({ codCli, channel: 'WEB', platform: 'Windows', version: '11', deviceKey: `web-${codCli}`, title: 'Chrome 149' }),
  login({ codCli, channel: 'MOB', platform: 'SM-A155M', version: 'Android 14', deviceKey: `old-${codCli}`, title: 'A155MUBS4' }),
]

const login = (known: Partial<DeviceLogin>): DeviceLogin => ({
  _id: `login-${++lastId}`,
  codCli: '',
  channel: '',
  platform: '',
  version: '',
  deviceKey: '',
  title: '',
  ip: null,
  tokenDevice: '',
  ...known,
})

export const deviceLogins = new Hono()
  .post('/login', async c => {
    const { _id, ...record } = await c.req.json()
    const code = Number(record.codCli)
    if (!findCustomer(code) || !record.deviceKey) return c.json({ response: false }, 400)
    const others = (logins.get(code) ?? createOtherLogins(String(code))).filter(({ deviceKey }) => deviceKey !== record.deviceKey)
    logins.set(code, [login(record), ...others])
    return c.json({ response: true })
  })

  .get('/login/:code/devices', c => {
    const known = logins.get(Number(c.req.param('code')))
    return known ? c.json(known) : c.json([], 404)
  })

  .delete('/login/:code/all', c => {
    logins.set(Number(c.req.param('code')), [])
    return c.json({ response: true })
  })

  .delete('/login/:deviceKey', c => {
    const key = c.req.param('deviceKey')
    for (const [code, known] of logins)
      logins.set(
        code,
        known.filter(({ deviceKey }) => deviceKey !== key),
      )
    return c.json({ response: true })
  })
