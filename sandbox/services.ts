import { Hono } from 'hono'
import { configurations } from './aux/configurations'
import { switches } from './generic/switches'

/** One service: which header must carry the store's fixed token, and a small app for each feature. */
function service(token: 'store' | 'aux' | 'none', ...features: Hono[]) {
  const app = new Hono()
  for (const feature of features) app.route('/', feature)
  return { token, app }
}

/** Each service by the first word of its host in the environment file. */
export const services: Record<string, ReturnType<typeof service>> = {
  aux: service('aux', configurations),
  generic: service('store', switches),
  client: service('store'),
  product: service('store'),
  checkout: service('store'),
  favorites: service('store'),
  freight: service('store'),
  zipcode: service('store'),
  search: service('none'),
  recommendations: service('none'),
  analytics: service('none'),
  'public-address': service('none'),
}
