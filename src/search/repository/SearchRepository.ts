import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read } from '#/core/models/read'
import { type Answer, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getPushToken } from '#/platform/push'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'

/**
 * One page of what the outside search service finds for a text, or has of a brand. It may answer with the `link` of
 * another place of the store instead. Null when it has nothing to say.
 */
export function searchProducts(chosen: CustomFilterModel, page: number, brandMode: boolean, text: string) {
  const question = `${brandMode ? 'fields=marca:' : 'terms='}${encodeURIComponent(text)}`
  const answer = requestSearch(
    `${brandMode ? 'navigates' : 'search'}?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}` +
      `&allowRedirect=true&showOnlyAvailable=false&resultsPerPage=20&sortBy=${chosen.sortBy}` +
      `&${question}&page=${page}${CustomFilterModel.toQuery(chosen)}`,
    false,
  )
  return toResult(
    answer,
    answer => {
      const link = answer.status === 302 && answer.read().text('link')
      return link ? { link } : parseProducts(answer, chosen)
    },
    null,
  )
}

/** One page of a selection that the store has made. Null for an unknown name. */
export function searchHotSite(chosen: CustomFilterModel, hotSite: string, page: number) {
  const answer = requestSearch(
    `hotsites?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}&name=${encodeURIComponent(hotSite)}` +
      `&resultsPerPage=20&sortBy=${chosen.sortBy}&page=${page}${CustomFilterModel.toQuery({ ...chosen, deliveryExpress: [] })}`,
  )
  return toResult(answer, answer => parseProducts(answer, chosen), null)
}

/** One page of what another shop sells here. */
export function searchSeller(chosen: CustomFilterModel, seller: string, page: number) {
  const answer = requestSearch(
    `navigates?apiKey=${Environment.searchApiKey}&secretKey=${encodeSecret()}` +
      `&allowRedirect=true&productFormat=complete&fields=sellerId:${encodeURIComponent(seller)}&resultsPerPage=20` +
      `&sortBy=${chosen.sortBy}&page=${page}${CustomFilterModel.toQuery({ ...chosen, deliveryExpress: [] })}`,
  )
  return toResult(answer, answer => parseProducts(answer, chosen), null)
}

/** What others searched for that begins like this. */
export function autocompleteSuggestions(prefix: string) {
  const answer = requestSearch(
    // this operation decodes the secret twice
    `autocompletes?apikey=${Environment.searchApiKey}&secretkey=${encodeURIComponent(encodeSecret())}&prefix=${encodeURIComponent(prefix)}` +
      '&resultsQueries=10&resultsProducts=3&productFormat=complete',
  )
  return toResult(answer, parseQueries)
}

export const popularSearches = () =>
  toResult(requestSearch(`autocompletes/popular?apikey=${Environment.searchApiKey}&secretkey=${encodeSecret()}`), parseQueries)

/** The address of the picture over a brand's products; empty when it has none. */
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

/** Base64: as it stands, a "+" of it would arrive as a space. */
const encodeSecret = () => encodeURIComponent(Environment.searchSecretKey)

const requestSearch = (question: string, follow = true) =>
  get(Environment.searchBase, `/engage/search/v3/${question}`, { token: 'none', followRedirects: follow })

const parseQueries = (answer: Answer) => answer.list('queries', json => read(json).text('query'))?.filter(Boolean) ?? []

function parseProducts(answer: Answer, { sortBy }: CustomFilterModel) {
  if (answer.status === 302) return null
  const { text, object } = answer.read()
  const lastPage = object('pagination', json => read(json).text('last')) ?? ''
  return {
    products: answer.list('products', json => ProductCardModel.fromJson(json, 'seller')) ?? [],
    maxPages: Number(/&page=(\d+)/.exec(lastPage)?.[1] ?? 1),
    filter: CustomFilterModel.fromJson(answer.json, sortBy),
    searchId: text('searchId', undefined),
  }
}
