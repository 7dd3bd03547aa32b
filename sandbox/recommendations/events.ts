import { Hono } from 'hono'
import { addRecord } from '../analytics/records'
import { environment } from '../environment'

/** What customers looked at and searched for. The service knows the store by its key and secret, and keeps neither. */
const event = (name: string) =>
  new Hono().post('/', async c => {
    const { apiKey, secretKey, ...rest } = await c.req.json()
    if (apiKey !== environment.SEARCH_API_KEY || secretKey !== environment.SEARCH_SECRET_KEY) return c.body(null, 401)
    addRecord('recommendations', { time: new Date().toISOString(), event: name, ...rest })
    return c.body(null, 204)
  })

export const events = new Hono()
  .route('/events/views/product', event('product'))
  .route('/v7/events/views/product', event('product'))
  .route('/views/search', event('search'))
