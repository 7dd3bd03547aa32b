import { Hono } from 'hono'
import { environment } from '../environment'
import { contactCalls } from './contacts'
import { incidentCalls } from './incidents'
import { productCalls } from './products'
import { queryCalls } from './queries'

const credentials = Buffer.from(environment.SERVICE_DESK_CREDENTIALS ?? '').toString('base64')

/** The customer-service desk: a foreign system with a login of its own, behind both of its addresses. */
export const serviceDesk = new Hono()
  .use(async (c, next) => {
    if (c.req.header('authorization') !== `Basic ${credentials}`) return c.json({ title: 'Unauthorized' }, 401)
    if (c.req.header('osvc-crest-application-context') !== 'torvale') return c.json({ title: 'Forbidden' }, 403)
    await next()
  })
  .route('/', incidentCalls)
  .route('/', contactCalls)
  .route('/', productCalls)
  .route('/', queryCalls)
