import { filterUniqueProducts } from '#/home/models/ProductHomeModel'
import { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'

const personalLists = {
  ViewPersonalized: 'listYouVisited',
  PurchasePersonalized: 'listYouBought',
  CartPersonalized: 'listAlmostBought',
} as const

/** Each row: the kind of recommendation, a pattern for the title of the shelf, and the list that gets it. */
const shelfLists = [
  ['New4You', /^/, 'listNew4You'],
  ['Push', /^Ofertas do Dia$/, 'listOffersOfTheDay'],
  ['Push', /A partir de/, 'listFromPrice'],
  ['Push', /^Festival de Frete Grátis$/, 'listFreeShippingFestival'],
  ['Push', /^Destaque do Dia$/, 'listHighlightOfTheDay'],
  ['MostPopular', /^Mais vendidos da semana$/, 'listBestSellers'],
  ['MostPopular', /^Mais Populares$/, 'listMostPopular'],
] as const

/**
 * Returns the shelves for what the customer has viewed, bought or left in the cart. If a list gets several, the last one counts.
 */
export function toPersonalShelves(recommendations: RecommendationModel[]) {
  const shelves = {
    listYouVisited: [] as ProductShowCaseModel[],
    listYouBought: [] as ProductShowCaseModel[],
    listAlmostBought: [] as ProductShowCaseModel[],
  }
  for (const { feature, reference, products } of recommendations) {
    const listName = personalLists[feature as keyof typeof personalLists]
    if (listName) shelves[listName] = [ProductShowCaseModel.fromJson(reference, products)]
  }
  return shelves
}

interface GeneralShelves {
  listOffersOfTheWeek: ProductShowCaseModel[]
  listFromPrice: ShowCaseModel[]
  listFreeShippingFestival: ShowCaseModel[]
  listHighlightOfTheDay: ShowCaseModel[]
  listMostPopular: ShowCaseModel[]
  // these are absent if there are no recommendations for them: the store fills them by itself then
  listOffersOfTheDay?: ShowCaseModel[]
  listBestSellers?: ShowCaseModel[]
  listNew4You?: ShowCaseModel[]
}

/** Returns the other recommended shelves, which aren't personal. */
export function toGeneralShelves(recommendations: RecommendationModel[]) {
  const shelves: GeneralShelves = {
    listOffersOfTheWeek: [],
    listFromPrice: [],
    listFreeShippingFestival: [],
    listHighlightOfTheDay: [],
    listMostPopular: [],
  }
  for (const { feature, title, products } of recommendations) {
    if (feature === 'Push' && title === 'Ofertas da Semana')
      shelves.listOffersOfTheWeek = filterUniqueProducts(products.map(product => ProductShowCaseModel.fromJson(product, [])))
    for (const [listFeature, titlePattern, listName] of shelfLists)
      if (feature === listFeature && titlePattern.test(title)) shelves[listName] = [ShowCaseModel.fromJson(title, products)]
  }
  return shelves
}
