import { Hono } from 'hono'
import { addRecord } from '../analytics/records'
import { environment } from '../environment'

/** Records what customers look at or search for. Checks the store's key and secret, but doesn't record them. */
const createEventRoute = (name: string) =>
  new Hono().post('/', async c => {
    const { apiKey, secretKey, ...rest } = await c.req.json()
    const isAuthorized = apiKey === environment.SEARCH_API_KEY && secretKey === environment.SEARCH_SECRET_KEY
    if (!isAuthorized) return c.body(null, 401)
    addRecord('recommendations', { time: new Date().toISOString(), event: name, ...rest })
    return c.body(null, 204)
  })

export const events = new Hono()
  .route('/events/views/product', createEventRoute('product'))
  .route('/v7/events/views/product', createEventRoute('product'))
  .route('/views/search', createEventRoute('search'))
