import { Hono } from 'hono'
import { brands } from '../catalogue'
import { environment } from '../environment'

/** Returns the banner for the page of a brand. Only the store's own brands have one. */
export const brandBanner = new Hono().post('/colecao/:brand', async c => {
  const { apiKey, secretKey } = await c.req.json()
  const isAuthorized = apiKey === environment.SEARCH_API_KEY && secretKey === environment.SEARCH_SECRET_KEY
  if (!isAuthorized) return c.body(null, 401)
  const brand = brands.find(({ name, house }) => house && name.toLowerCase() === c.req.param('brand'))
  return brand ? c.json({ results: { bannerImagem: `${environment.IMAGE_HOST}/banners/marca-${brand.slug}.svg` } }) : c.notFound()
})
