import { filterUniqueProducts } from '#/home/models/ProductHomeModel'
import { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'

const personalLists = {
  ViewPersonalized: 'listYouVisited',
  PurchasePersonalized: 'listYouBought',
  CartPersonalized: 'listAlmostBought',
} as const

/** Tells which list of the home gets a shelf. It depends on the kind of recommendation (`feature`) and on the shelf's title. */
const generalLists = [
  { feature: 'New4You', title: /.*/, listName: 'listNew4You' },
  { feature: 'Push', title: /^Ofertas do Dia$/, listName: 'listOffersOfTheDay' },
  { feature: 'Push', title: /A partir de/, listName: 'listFromPrice' },
  { feature: 'Push', title: /^Festival de Frete Grátis$/, listName: 'listFreeShippingFestival' },
  { feature: 'Push', title: /^Destaque do Dia$/, listName: 'listHighlightOfTheDay' },
  { feature: 'MostPopular', title: /^Mais vendidos da semana$/, listName: 'listBestSellers' },
  { feature: 'MostPopular', title: /^Mais Populares$/, listName: 'listMostPopular' },
] as const

/** Returns the shelves for what the customer has viewed, bought or left in the cart. The last one for a list counts. */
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
    const hasOffersOfTheWeek = feature === 'Push' && title === 'Ofertas da Semana'
    if (hasOffersOfTheWeek) shelves.listOffersOfTheWeek = parseOffersOfTheWeek(products)
    const list = generalLists.find(list => list.feature === feature && list.title.test(title))
    if (list) shelves[list.listName] = [ShowCaseModel.fromJson(title, products)]
  }
  return shelves
}

const parseOffersOfTheWeek = (products: unknown[]) =>
  filterUniqueProducts(products.map(product => ProductShowCaseModel.fromJson(product, [])))
