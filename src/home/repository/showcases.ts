import { keepUnparsed, read } from '#/core/models/read'
import { get, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BannerModel } from '#/home/models/BannerModel'
import { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'
import { getPushToken } from '#/platform/push'

/** The three parts of the home for which the service recommends shelves. */
const shelfPositions = ['top', 'middle', 'bottom']

/**
 * Returns the recommended shelves for a customer, or for this phone if they are a guest. Undefined if the service sends none.
 * Throws if no answer comes.
 */
export async function fetchShowCasesChaordic(customer?: number) {
  const answer = await post(Environment.urlProduct, '/recomendacoes', {
    apiKey: Environment.searchApiKey,
    secretKey: Environment.searchSecretKey,
    name: 'home',
    source: 'app',
    deviceId: await getPushToken(),
    userId: customer ?? null,
    url: Environment.storeWebAddress,
    productFormat: 'onlyIds',
    homologation: false,
    dummy: false,
  })
  const results = answer.read('results')
  const hasShelves = answer.isOk && shelfPositions.some(position => results.has(position))
  if (!hasShelves) return
  return shelfPositions.flatMap(position => results.list(position, RecommendationModel.fromJson))
}

export const fetchOffersOfTheDay = () => fetchShelf('Ofertas do Dia', '/produto/ofertasdodia/customizada?qtd=10')
export const fetchBestSellersProducts = () => fetchShelf('Mais vendidos da semana', '/produto/maisvendidos?qtd=20')
export const fetchNewForYouProducts = () => fetchShelf('Acabou de chegar', '/categoria/0/acabouchegar?qtd=20')

const fetchShelf = (title: string, path: string) =>
  toResult(get(Environment.urlProduct, path), answer => {
    // the shop always has products, so an empty answer is a failure
    if (answer.hasFoundNothing) return undefined
    const productsJson = answer.parseList('results', keepUnparsed)
    if (!productsJson) return undefined
    const shelf = ShowCaseModel.fromJson(title, productsJson)
    return [shelf] // each shelf of the home is in a list of its own
  })

/** Returns the banners of the home, grouped by their place. */
export const fetchAdminBanners = () =>
  toResult(get(Environment.urlProduct, '/banners/home?dispositivo=mobile'), answer => {
    if (answer.hasFoundNothing) return undefined // a failure, because the shop always has banners
    return answer.parseList('results', parseBannerGroup)
  })

function parseBannerGroup(json: unknown) {
  const { text, list } = read(json)
  return { typeBanner: text('typeBanner'), banners: list('itens', BannerModel.fromJson) }
}

/** Tells the recommendation service that a customer has opened a product that it has recommended. */
export function clickViewProductChaordic(trackingUrl: string) {
  void get(trackingUrl, '', { token: 'none' }).catch(() => undefined)
}
