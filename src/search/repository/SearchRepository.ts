import { ProductCardModel } from '#/core/models/ProductCardModel'
import { read } from '#/core/models/read'
import { type Answer, found, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { pushToken } from '#/platform/push'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'

/**
 * One page of what the outside search service finds for a text, or has of a brand. It may answer with the `link` of
 * another place of the store instead. Null when it has nothing to say.
 */
export function searchProducts(chosen: CustomFilterModel, page: number, brandMode: boolean, text: string) {
  const question = `${brandMode ? 'fields=marca:' : 'terms='}${encodeURIComponent(text)}`
  const answer = ask(
    `${brandMode ? 'navigates' : 'search'}?apiKey=${Environment.searchApiKey}&secretKey=${secret()}` +
      `&allowRedirect=true&showOnlyAvailable=false&resultsPerPage=20&sortBy=${chosen.sortBy}` +
      `&${question}&page=${page}${CustomFilterModel.requestOf(chosen)}`,
    false,
  )
  return found(
    answer,
    answer => {
      const link = answer.status === 302 && answer.read().text('link')
      return link ? { link } : foundProducts(answer, chosen)
    },
    null,
  )
}

/** One page of a selection that the store has made. Null for an unknown name. */
export function searchHotSite(chosen: CustomFilterModel, hotSite: string, page: number) {
  const answer = ask(
    `hotsites?apiKey=${Environment.searchApiKey}&secretKey=${secret()}&name=${encodeURIComponent(hotSite)}` +
      `&resultsPerPage=20&sortBy=${chosen.sortBy}&page=${page}${CustomFilterModel.requestOf({ ...chosen, deliveryExpress: [] })}`,
  )
  return found(answer, answer => foundProducts(answer, chosen), null)
}

/** One page of what another shop sells here. */
export function searchSeller(chosen: CustomFilterModel, seller: string, page: number) {
  const answer = ask(
    `navigates?apiKey=${Environment.searchApiKey}&secretKey=${secret()}` +
      `&allowRedirect=true&productFormat=complete&fields=sellerId:${encodeURIComponent(seller)}&resultsPerPage=20` +
      `&sortBy=${chosen.sortBy}&page=${page}${CustomFilterModel.requestOf({ ...chosen, deliveryExpress: [] })}`,
  )
  return found(answer, answer => foundProducts(answer, chosen), null)
}

/** What others searched for that begins like this. */
export function autocompleteSuggestions(prefix: string) {
  const answer = ask(
    // this operation decodes the secret twice
    `autocompletes?apikey=${Environment.searchApiKey}&secretkey=${encodeURIComponent(secret())}&prefix=${encodeURIComponent(prefix)}` +
      '&resultsQueries=10&resultsProducts=3&productFormat=complete',
  )
  return found(answer, queries)
}

export const popularSearches = () =>
  found(ask(`autocompletes/popular?apikey=${Environment.searchApiKey}&secretkey=${secret()}`), queries)

/** The address of the picture over a brand's products; empty when it has none. */
export async function getBannerBrand(brand: string) {
  const answer = await post(Environment.urlProduct, path`/colecao/${brand.toLowerCase()}`, {
    apiKey: Environment.searchApiKey,
    secretKey: Environment.searchSecretKey,
    name: 'product',
    source: 'app',
    deviceId: await pushToken(),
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
const secret = () => encodeURIComponent(Environment.searchSecretKey)

const ask = (question: string, follow = true) =>
  get(Environment.searchBase, `/engage/search/v3/${question}`, { token: 'none', follow })

const queries = (answer: Answer) => answer.list('queries', json => read(json).text('query'))?.filter(Boolean) ?? []

function foundProducts(answer: Answer, { sortBy }: CustomFilterModel) {
  if (answer.status === 302) return null
  const { text, inner } = answer.read()
  const lastPage = inner('pagination', json => read(json).text('last')) ?? ''
  return {
    products: answer.list('products', json => ProductCardModel.fromJson(json, 'seller')) ?? [],
    maxPages: Number(/&page=(\d+)/.exec(lastPage)?.[1] ?? 1),
    filter: CustomFilterModel.fromJson(answer.json, sortBy),
    searchId: text('searchId', undefined),
  }
}
