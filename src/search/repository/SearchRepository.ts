import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read } from '#/core/models/read'
import { type Answer, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'

/**
 * Fetches one page of products from the external search service, for a text or for a brand. Instead of products, the service
 * may return the `link` of another page of the store. The value is null if it returns neither.
 */
export function searchProducts(filter: CustomFilterModel, page: number, brandMode: boolean, text: string) {
  const searchParam = `${brandMode ? 'fields=marca:' : 'terms='}${encodeURIComponent(text)}`
  const answer = requestSearch(
    `${brandMode ? 'navigates' : 'search'}?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}` +
      `&allowRedirect=true&showOnlyAvailable=false&resultsPerPage=20&sortBy=${filter.sortBy}` +
      `&${searchParam}&page=${page}${CustomFilterModel.toQuery(filter)}`,
    { followRedirects: false },
  )
  return toResult(
    answer,
    answer => {
      const link = answer.status === 302 && answer.read().text('link')
      return link ? { link } : parseSearchResult(answer, filter)
    },
    null,
  )
}

/** Fetches one page of a hot site: a selection of products that the store has made. The value is null if the name is unknown. */
export function searchHotSite(filter: CustomFilterModel, hotSite: string, page: number) {
  const answer = requestSearch(
    `hotsites?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}&name=${encodeURIComponent(hotSite)}` +
      `&resultsPerPage=20&sortBy=${filter.sortBy}&page=${page}${CustomFilterModel.toQuery({ ...filter, deliveryExpress: [] })}`,
  )
  return toResult(answer, answer => parseSearchResult(answer, filter), null)
}

export function searchSellerProducts(filter: CustomFilterModel, seller: string, page: number) {
  const answer = requestSearch(
    `navigates?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}` +
      `&allowRedirect=true&productFormat=complete&fields=sellerId:${encodeURIComponent(seller)}&resultsPerPage=20` +
      `&sortBy=${filter.sortBy}&page=${page}${CustomFilterModel.toQuery({ ...filter, deliveryExpress: [] })}`,
  )
  return toResult(answer, answer => parseSearchResult(answer, filter), null)
}

/** Fetches frequent searches that begin with the typed text. */
export function autocompleteSuggestions(prefix: string) {
  const answer = requestSearch(
    // this endpoint decodes the secret twice, so it is encoded twice
    `autocompletes?apikey=${Environment.searchApiKey}&secretkey=${encodeURIComponent(encodeSecret())}&prefix=${encodeURIComponent(prefix)}` +
      '&resultsQueries=10&resultsProducts=3&productFormat=complete',
  )
  return toResult(answer, parseQueries)
}

export const popularSearches = () =>
  toResult(requestSearch(`autocompletes/popular?apikey=${Environment.searchApiKey}&secretkey=${encodeSecret()}`), parseQueries)

/** Fetches the address of the image above a brand's products. Empty if there is none. Throws if the service doesn't answer. */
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
  return answer.isOk ? answer.read('results').text('bannerImagem') : ''
}

/** The secret is Base64 text. Without this encoding, a "+" in it would arrive as a space. */
const encodeSecret = () => encodeURIComponent(Environment.searchSecretKey)

const requestSearch = (pathAndQuery: string, options: { followRedirects?: boolean } = {}) =>
  get(Environment.searchBase, `/engage/search/v3/${pathAndQuery}`, { token: 'none', ...options })

const parseQueries = (answer: Answer) => answer.parseList('queries', json => read(json).text('query'))?.filter(Boolean) ?? []

function parseSearchResult(answer: Answer, { sortBy }: CustomFilterModel) {
  // a redirect without a link
  if (answer.status === 302) return null
  const { text, object } = answer.read()
  const lastPage = object('pagination', json => read(json).text('last')) ?? ''
  return {
    products: answer.parseList('products', json => ProductCardModel.fromJson(json, 'seller')) ?? [],
    maxPages: Number(/&page=(\d+)/.exec(lastPage)?.[1] ?? 1),
    filter: CustomFilterModel.fromJson(answer.json, sortBy),
    searchId: text('searchId', undefined),
  }
}
