/*
 * Answers product searches by text, by brand or seller, and by hot site. A key check runs before
 * all routes, including the mounted suggestions. Each search route only gathers products in their
 * default order and hands them to `sendResult`, which applies the request's filters, sorting and
 * paging and adds the facets.
 */
import { type Context, Hono } from 'hono'
import { brands, type CatalogueProduct, products } from '../catalogue'
import { environment } from '../environment'
import { autocompletes } from './autocompletes'
import { buildFacets, matchesFilters, parseFilters } from './facets'
import { compareByDemand, findHotSite } from './hotSites'
import { findFailure, findRedirect } from './specialWords'
import { findByText, normalizeText } from './words'

const comparers: Record<string, (one: CatalogueProduct, other: CatalogueProduct) => number> = {
  descDiscount: (one, other) => other.discount - one.discount,
  ascPrice: (one, other) => one.cashPrice - other.cashPrice,
  descPrice: (one, other) => other.cashPrice - one.cashPrice,
  descDate: (one, other) => (one.launched < other.launched ? 1 : -1),
}

/** The search service of another company. Requests must contain the store's key and secret. */
export const search = new Hono()
  .use(async (c, next) => {
    // Both spellings of the parameters work. If a request has both, the lower-case one wins.
    const { apiKey, secretKey, apikey = apiKey, secretkey = secretKey } = c.req.query()
    const { SEARCH_API_KEY: key, SEARCH_SECRET_KEY: secret = '' } = environment
    // the address for suggestions expects the secret to be URL-encoded twice
    const expectedSecret = c.req.path.endsWith('/autocompletes') ? encodeURIComponent(secret) : secret
    // `query()` has already decoded the address once, so a secret that was encoded twice still has
    // one layer: "a/b" arrives as "a%2Fb".
    const isAuthorized = apikey === key && secretkey === expectedSecret
    return isAuthorized ? next() : c.body(null, 401)
  })
  .route('/', autocompletes)

  .get('/engage/search/v3/search', c => {
    const { terms = '', allowRedirect } = c.req.query()
    // Redirects come before failures and products. Without `allowRedirect=true`, the same text is
    // searched like any other.
    const link = allowRedirect === 'true' && findRedirect(terms)
    if (link) return c.json({ link }, 302)
    // The lookup returns a function, so each request gets a fresh response. A response body can be
    // read only once.
    return findFailure(terms)?.() ?? sendResult(c, findByText(terms))
  })

  .get('/engage/search/v3/navigates', c => {
    // Splits off the field at the first colon and joins the rest again, so a value may itself
    // contain colons.
    const [field, ...rest] = (c.req.query('fields') ?? '').split(':')
    const value = normalizeText(rest.join(':'))
    const brand = brands.find(({ name }) => normalizeText(name) === value)
    // Any field other than `sellerId` and `marca` matches nothing, which gives an empty result
    // rather than an error.
    const hasValue = (product: CatalogueProduct) =>
      field === 'sellerId' ? String(product.seller?.id) === value : field === 'marca' && product.brand === brand
    return sendResult(c, products.filter(product => product.availability === 'sale' && hasValue(product)).sort(compareByDemand))
  })

  .get('/engage/search/v3/hotsites', c => {
    const hotSiteProducts = findHotSite(c.req.query('name') ?? '')
    return hotSiteProducts ? sendResult(c, hotSiteProducts) : c.notFound()
  })

/** Filters and sorts the products as the request wants it, and sends one page of them. */
function sendResult(c: Context, found: CatalogueProduct[]) {
  const { sortBy = 'relevance', page = '1', resultsPerPage = '20' } = c.req.query()
  const filters = parseFilters(c.req.queries('filter') ?? [])
  const filtered = found.filter(product => matchesFilters(product, filters))
  // The default `relevance` has no comparer, so the products keep the order in which the route
  // found them.
  const compare = comparers[sortBy]
  // Sorting changes the array in place. That is fine here because `filter` has made a new one, and
  // `found` is still needed below.
  const sorted = compare ? filtered.sort(compare) : filtered
  const size = Number(resultsPerPage)
  const start = (Number(page) - 1) * size
  // With 45 products and 20 per page, the last page is 3, and page 3 starts at index 40. An empty
  // result still has page 1 as its last. The facets get the unfiltered `found`, because they must
  // count products that their own filters would hide.
  return c.json({
    searchId: crypto.randomUUID(),
    pagination: { last: `${c.req.path}?resultsPerPage=${size}&page=${Math.max(1, Math.ceil(sorted.length / size))}` },
    products: sorted.slice(start, start + size).map(toCardJson),
    filters: buildFacets(found, filters),
  })
}

const toCardJson = (product: CatalogueProduct) => {
  const { category, subCategory, sector, pictures } = product
  // Without pictures this is undefined, and the card gets an empty `images` object.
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
