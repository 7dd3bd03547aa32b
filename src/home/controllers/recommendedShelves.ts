import { filterUniqueProducts } from '#/home/models/ProductHomeModel'
import { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'

const personalLists = {
  ViewPersonalized: 'listYouVisited',
  PurchasePersonalized: 'listYouBought',
  CartPersonalized: 'listAlmostBought',
} as const

/** Maps a recommended shelf, by its `feature` and its title, to the list of the home that shows it. */
const generalLists = [
  { feature: 'New4You', title: /.*/, listName: 'listNew4You' },
  { feature: 'Push', title: /^Ofertas do Dia$/, listName: 'listOffersOfTheDay' },
  { feature: 'Push', title: /A partir de/, listName: 'listFromPrice' },
  { feature: 'Push', title: /^Festival de Frete Grátis$/, listName: 'listFreeShippingFestival' },
  { feature: 'Push', title: /^Destaque do Dia$/, listName: 'listHighlightOfTheDay' },
  { feature: 'MostPopular', title: /^Mais vendidos da semana$/, listName: 'listBestSellers' },
  { feature: 'MostPopular', title: /^Mais Populares$/, listName: 'listMostPopular' },
] as const

/** Returns the shelves for what the customer has viewed, bought or left in the cart. Of several for one list, the last wins. */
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
  // these stay undefined if there are no recommendations for them, so that the store fills them by itself
  listOffersOfTheDay?: ShowCaseModel[]
  listBestSellers?: ShowCaseModel[]
  listNew4You?: ShowCaseModel[]
}

/** Returns the recommended shelves that `toPersonalShelves` leaves out. */
export function toGeneralShelves(recommendations: RecommendationModel[]) {
  const shelves: GeneralShelves = {
    listOffersOfTheWeek: [],
    listFromPrice: [],
    listFreeShippingFestival: [],
    listHighlightOfTheDay: [],
    listMostPopular: [],
  }
  for (const { feature, title, products } of recommendations) {
    // the offers of the week aren't in `generalLists`, because their list contains products, not a shelf
    const isOffersOfTheWeek = feature === 'Push' && title === 'Ofertas da Semana'
    if (isOffersOfTheWeek) shelves.listOffersOfTheWeek = parseOffersOfTheWeek(products)
    const match = generalLists.find(entry => entry.feature === feature && entry.title.test(title))
    if (match) shelves[match.listName] = [ShowCaseModel.fromJson(title, products)]
  }
  return shelves
}

const parseOffersOfTheWeek = (products: unknown[]) =>
  filterUniqueProducts(products.map(product => ProductShowCaseModel.fromJson(product, [])))
