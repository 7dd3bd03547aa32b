/*
 * Keeps the list of devices for each customer. A sign-in puts its device first and replaces an
 * earlier entry with the same `deviceKey`, so a device appears once.
 */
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

/** The devices on which a customer is signed in, by customer code. Customers have no entry before their first sign-in. */
const logins = new Map<number, DeviceLogin[]>()

let lastId = 0

/** Creates devices on which the customer seems to have signed in earlier. */
const createOtherLogins = (codCli: string): DeviceLogin[] => [
  createLogin({ codCli, channel: 'WEB', platform: 'Windows', version: '11', deviceKey: `web-${codCli}`, title: 'Chrome 149' }),
  createLogin({
    codCli,
    channel: 'MOB',
    platform: 'SM-A155M',
    version: 'Android 14',
    deviceKey: `old-${codCli}`,
    title: 'A155MUBS4',
  }),
]

/**
 * `fields` comes last, so it overrides the defaults.
 */
const createLogin = (fields: Partial<DeviceLogin>): DeviceLogin => ({
  _id: `login-${++lastId}`,
  codCli: '',
  channel: '',
  platform: '',
  version: '',
  deviceKey: '',
  title: '',
  ip: null,
  tokenDevice: '',
  ...fields,
})

export const deviceLogins = new Hono()
  .post('/login', async c => {
    // The sent `_id` is dropped, as it would otherwise override the generated one.
    const { _id, ...record } = await c.req.json()
    const code = Number(record.codCli)
    if (!findCustomer(code) || !record.deviceKey) return c.json({ response: false }, 400)
    // At a first sign-in the two invented devices get `login-1` and `login-2` if no others exist
    // yet, and the real one gets `login-3`.
    const earlierLogins = logins.get(code) ?? createOtherLogins(String(code))
    const otherDevices = earlierLogins.filter(({ deviceKey }) => deviceKey !== record.deviceKey)
    logins.set(code, [createLogin(record), ...otherDevices])
    return c.json({ response: true })
  })

  .get('/login/:code/devices', c => {
    const devices = logins.get(Number(c.req.param('code')))
    return devices ? c.json(devices) : c.json([], 404)
  })

  .delete('/login/:code/all', c => {
    // Stores an empty list instead of deleting the entry: without an entry, the next sign-in would
    // create the invented devices again.
    logins.set(Number(c.req.param('code')), [])
    return c.json({ response: true })
  })

  .delete('/login/:deviceKey', c => {
    const key = c.req.param('deviceKey')
    // The address names no customer, so the device is removed from every list.
    for (const [code, devices] of logins) {
      const otherDevices = devices.filter(({ deviceKey }) => deviceKey !== key)
      logins.set(code, otherDevices)
    }
    return c.json({ response: true })
  })
