import { Hono } from 'hono'
import { environment } from '../environment'
import { contactCalls } from './contacts'
import { incidentCalls } from './incidents'
import { productCalls } from './products'
import { queryCalls } from './queries'

const credentials = Buffer.from(environment.SERVICE_DESK_CREDENTIALS ?? '').toString('base64')

/** The service desk for customers. It belongs to another company, has its own login, and answers at two addresses. */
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
