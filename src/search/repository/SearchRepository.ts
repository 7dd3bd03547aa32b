import { ProductCardModel } from '#/core/models/ProductCardModel'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import { type Answer, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'

const valueIfNothingFound = null

interface ProductSearch {
  /** The text to search for. If `brandMode` is true, the name of the brand. */
  text: string
  brandMode: boolean
  filter: CustomFilterModel
  page: number
}

/**
 * Instead of products, the service may return the `link` of another page of the store. The result's `value` is null if the
 * service returns neither.
 */
export function searchProducts({ text, brandMode, filter, page }: ProductSearch) {
  const endpoint = brandMode ? 'navigates' : 'search'
  const textParameter = (brandMode ? 'fields=marca:' : 'terms=') + encodeURIComponent(text)
  const parameters = [
    ...buildCredentials(),
    'allowRedirect=true',
    'showOnlyAvailable=false',
    'resultsPerPage=20',
    `sortBy=${filter.sortBy}`,
    textParameter,
    `page=${page}`,
    ...CustomFilterModel.toFacetParameters(filter),
  ]
  // a redirect leads to a page of the store's web site, so the app reads the link instead of following it
  const request = requestSearch(endpoint, parameters, { followRedirects: false })
  const parseAnswer = (answer: Answer) => parseRedirect(answer) ?? parseSearchResult(answer, filter)
  return toResult(request, parseAnswer, valueIfNothingFound)
}

function parseRedirect(answer: Answer) {
  const isRedirect = answer.status === 302
  const link = answer.read().text('link')
  return isRedirect && link ? { link } : undefined
}

/** Fetches the products of a hot site, a selection that the store has made. The value is null if no hot site has this name. */
export function searchHotSite(filter: CustomFilterModel, hotSite: string, page: number) {
  const nameParameter = `name=${encodeURIComponent(hotSite)}`
  const request = requestSearch('hotsites', [
    ...buildCredentials(),
    nameParameter,
    ...buildHotSiteOrSellerParameters(filter, page),
  ])
  return toResult(request, answer => parseHotSiteOrSellerResult(answer, filter), valueIfNothingFound)
}

export function searchSellerProducts(filter: CustomFilterModel, seller: string, page: number) {
  const request = requestSearch('navigates', [
    ...buildCredentials(),
    'allowRedirect=true',
    'productFormat=complete',
    `fields=sellerId:${encodeURIComponent(seller)}`,
    ...buildHotSiteOrSellerParameters(filter, page),
  ])
  return toResult(request, answer => parseHotSiteOrSellerResult(answer, filter), valueIfNothingFound)
}

/** Leaves out the filter for express delivery, because the service doesn't support it for hot sites and sellers. */
const buildHotSiteOrSellerParameters = (filter: CustomFilterModel, page: number) => [
  'resultsPerPage=20',
  `sortBy=${filter.sortBy}`,
  `page=${page}`,
  ...CustomFilterModel.toFacetParameters({ ...filter, deliveryExpress: [] }),
]

/** Removes the filter for express delivery from the result, because the service doesn't support it for hot sites and sellers. */
function parseHotSiteOrSellerResult(answer: Answer, filter: CustomFilterModel) {
  const result = parseSearchResult(answer, filter)
  return result && { ...result, filter: { ...result.filter, deliveryExpress: [] } }
}

/** Loads frequent searches that begin with the typed text. */
export function autocompleteSuggestions(prefix: string) {
  const request = requestSearch('autocompletes', [
    `apikey=${Environment.searchApiKey}`,
    // only this endpoint decodes the secret twice, so it is encoded twice
    `secretkey=${encodeURIComponent(encodeSecret())}`,
    `prefix=${encodeURIComponent(prefix)}`,
    'resultsQueries=10',
    'resultsProducts=3', // the app ignores these products
    'productFormat=complete',
  ])
  return toResult(request, parseSuggestedTexts)
}

export function popularSearches() {
  // `autocompletes` needs the names `apikey` and `secretkey` in lower case, unlike the endpoints that use `buildCredentials`
  const credentials = [`apikey=${Environment.searchApiKey}`, `secretkey=${encodeSecret()}`]
  return toResult(requestSearch('autocompletes/popular', credentials), parseSuggestedTexts)
}

/** Returns the address of the image above a brand's products. Empty if there is none. Throws if the service doesn't answer. */
export async function getBannerBrand(brand: string) {
  const answer = await post(Environment.urlProduct, path`/colecao/${brand.toLowerCase()}`, {
    apiKey: Environment.searchApiKey,
    secretKey: Environment.searchSecretKey,
    name: 'product',
    source: 'app',
    deviceId: await getPushToken(),
    userId: null,
    url: Environment.storeWebAddress,
    productFormat: 'onlyIds',
    categoryId: null,
    productId: null,
    homologation: false,
  })
  return answer.isOk ? toHttpsPictureUrl(answer.read('results').text('bannerImagem')) : ''
}

const buildCredentials = () => [`apiKey=${Environment.searchApiKey}`, `secretKey=${encodeSecret()}`]

/** The secret may contain a "+", which would arrive as a space if it weren't URL-encoded. */
const encodeSecret = () => encodeURIComponent(Environment.searchSecretKey)

/** `parameters` are the parts of the query, such as "page=2", already encoded. */
const requestSearch = (endpoint: string, parameters: string[], options: { followRedirects?: boolean } = {}) =>
  get(Environment.searchBase, `/engage/search/v3/${endpoint}?${parameters.join('&')}`, { token: 'none', ...options })

function parseSuggestedTexts(answer: Answer) {
  const texts = answer.parseList('queries', json => read(json).text('query')) ?? []
  return texts.filter(text => text !== '')
}

function parseSearchResult(answer: Answer, { sortBy }: CustomFilterModel) {
  // `parseRedirect` has already handled a redirect with a link. One without a link counts as "nothing found".
  if (answer.status === 302) return null
  // with 'search', the buy button would open the product's page to choose a voltage, even if there is only one voltage
  const parseProduct = (json: unknown) => ProductCardModel.fromJson(json, 'seller')
  return {
    products: answer.parseList('products', parseProduct) ?? [],
    maxPages: readPageCount(answer),
    filter: CustomFilterModel.fromJson(answer.json, sortBy),
    searchId: answer.read().text('searchId', null),
  }
}

function readPageCount(answer: Answer) {
  const linkToLastPage = answer.read('pagination').text('last') // "…&page=12"
  const pageNumber = /&page=(\d+)/.exec(linkToLastPage)?.[1] ?? 1
  return Number(pageNumber)
}
