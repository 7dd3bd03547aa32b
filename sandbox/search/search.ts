import { type Context, Hono } from 'hono'
import { brands, type CatalogueProduct, products } from '../catalogue'
import { environment } from '../environment'
import { autocompletes } from './autocompletes'
import { buildFacets, matchesFilters, parseFilters } from './facets'
import { compareByDemand, hotSite } from './hotSites'
import { findFailure, findRedirect } from './specialWords'
import { findByText, normalizeText } from './words'

const orders: Record<string, (one: CatalogueProduct, other: CatalogueProduct) => number> = {
  descDiscount: (one, other) => other.discount - one.discount,
  ascPrice: (one, other) => one.cashPrice - other.cashPrice,
  descPrice: (one, other) => other.cashPrice - one.cashPrice,
  descDate: (one, other) => (one.launched < other.launched ? 1 : -1),
}

/** The outside search service. It knows the store by its key and secret. */
export const search = new Hono()
  .use(async (c, next) => {
    const { apiKey, secretKey, apikey = apiKey, secretkey = secretKey } = c.req.query()
    const { SEARCH_API_KEY: key, SEARCH_SECRET_KEY: secret = '' } = environment
    // the suggestions want the secret encoded twice
    const written = c.req.path.endsWith('/autocompletes') ? encodeURIComponent(secret) : secret
    return apikey === key && secretkey === written ? next() : c.body(null, 401)
  })
  .route('/', autocompletes)

  .get('/engage/search/v3/search', c => {
    const { terms = '', allowRedirect } = c.req.query()
    const link = allowRedirect === 'true' && findRedirect(terms)
    if (link) return c.json({ link }, 302)
    return findFailure(terms)?.() ?? result(c, findByText(terms))
  })

  .get('/engage/search/v3/navigates', c => {
    const [field, ...rest] = (c.req.query('fields') ?? '').split(':')
    const value = normalizeText(rest.join(':'))
    const brand = brands.find(({ name }) => normalizeText(name) === value)
    const isWanted = (product: CatalogueProduct) =>
      field === 'sellerId' ? String(product.seller?.id) === value : field === 'marca' && product.brand === brand
    return result(c, products.filter(product => product.availability === 'sale' && isWanted(product)).sort(compareByDemand))
  })

  .get('/engage/search/v3/hotsites', c => {
    const found = hotSite(c.req.query('name') ?? '')
    return found ? result(c, found) : c.notFound()
  })

function result(c: Context, found: CatalogueProduct[]) {
  const { sortBy = 'relevance', page = '1', resultsPerPage = '20' } = c.req.query()
  const tests = parseFilters(c.req.queries('filter') ?? [])
  const left = found.filter(product => matchesFilters(product, tests))
  const order = orders[sortBy]
  const sorted = order ? left.sort(order) : left
  const size = Number(resultsPerPage)
  const start = (Number(page) - 1) * size
  return c.json({
    searchId: crypto.randomUUID(),
    pagination: { last: `${c.req.path}?resultsPerPage=${size}&page=${Math.max(1, Math.ceil(left.length / size))}` },
    products: sorted.slice(start, start + size).map(card),
    filters: buildFacets(found, tests),
  })
}

const card = (product: CatalogueProduct) => {
  const { category, subCategory, sector, pictures } = product
  const picture = pictures[0] && `${environment.IMAGE_HOST}/256/${pictures[0]}`
  return {
    id: String(product.code),
    name: product.name,
    brand: product.brand.name,
    status: product.stock > 0 ? 'AVAILABLE' : 'UNAVAILABLE',
    images: picture ? { default: picture, 256: picture } : {},
    price: product.cashPrice,
    oldPrice: product.oldPrice || null,
    installment: { count: product.installmentCount, price: product.installmentValue },
    categories: [category, subCategory, sector].map(({ id, name }) => ({ id: String(id), name })),
    details: { bitFreteGratis: [product.freeShipping === 'national'], entregaZuno: [product.expressDelivery] },
    skus: [{ sku: String(product.sku), sellers: [{ name: product.seller?.name ?? 'KVO' }] }],
  }
}
