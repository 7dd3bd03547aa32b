import { filterUniqueOpenableProducts } from '#/home/models/ProductHomeModel'
import { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'

type PersonalList = 'listYouVisited' | 'listYouBought' | 'listAlmostBought'

/** Maps the `feature` of a recommended shelf to the list of the home that shows it. */
const listNameByFeature = new Map<string, PersonalList>([
  ['ViewPersonalized', 'listYouVisited'],
  ['PurchasePersonalized', 'listYouBought'],
  ['CartPersonalized', 'listAlmostBought'],
])

/** Tells in which list of the home a recommended shelf belongs. Both its `feature` and its title must fit. */
const generalLists = [
  { feature: 'New4You', pattern: /.*/, listName: 'listNew4You' },
  { feature: 'Push', pattern: /^Ofertas do Dia$/, listName: 'listOffersOfTheDay' },
  { feature: 'Push', pattern: /A partir de/, listName: 'listFromPrice' },
  { feature: 'Push', pattern: /^Festival de Frete Grátis$/, listName: 'listFreeShippingFestival' },
  { feature: 'Push', pattern: /^Destaque do Dia$/, listName: 'listHighlightOfTheDay' },
  { feature: 'MostPopular', pattern: /^Mais vendidos da semana$/, listName: 'listBestSellers' },
  { feature: 'MostPopular', pattern: /^Mais Populares$/, listName: 'listMostPopular' },
] as const

/** Returns the shelves that are based on what the customer has viewed, bought or left in the cart. */
export function toPersonalShelves(recommendations: RecommendationModel[]) {
  const lists: Record<PersonalList, ProductShowCaseModel[]> = { listYouVisited: [], listYouBought: [], listAlmostBought: [] }
  for (const { feature, reference, products } of recommendations) {
    const listName = listNameByFeature.get(feature)
    // A shelf consists of the `reference`, such as a bought product, and of similar `products`. Each list holds only one shelf.
    // If the service sends several shelves for the same list, the last one counts.
    if (listName) lists[listName] = [ProductShowCaseModel.fromJson(reference, products)]
  }
  return lists
}

interface GeneralLists {
  listOffersOfTheWeek: ProductShowCaseModel[]
  listFromPrice: ShowCaseModel[]
  listFreeShippingFestival: ShowCaseModel[]
  listHighlightOfTheDay: ShowCaseModel[]
  listMostPopular: ShowCaseModel[]
  // these stay undefined if there are no recommendations for them: the home then loads the store's own products for these shelves
  listOffersOfTheDay?: ShowCaseModel[]
  listBestSellers?: ShowCaseModel[]
  listNew4You?: ShowCaseModel[]
}

/** Returns the recommended shelves that aren't personal, such as the offers of the week and the best sellers. */
export function toNonPersonalShelves(recommendations: RecommendationModel[]) {
  const offersOfTheWeek = recommendations.findLast(({ feature, title }) => feature === 'Push' && title === 'Ofertas da Semana')
  const lists: GeneralLists = {
    listOffersOfTheWeek: parseOffersOfTheWeek(offersOfTheWeek?.products), // all other lists contain a shelf with products
    listFromPrice: [],
    listFreeShippingFestival: [],
    listHighlightOfTheDay: [],
    listMostPopular: [],
  }
  for (const { feature, title, products } of recommendations) {
    const match = generalLists.find(entry => entry.feature === feature && entry.pattern.test(title))
    if (match) lists[match.listName] = [ShowCaseModel.fromJson(title, products)]
  }
  return lists
}

const parseOffersOfTheWeek = (products: unknown[] = []) =>
  filterUniqueOpenableProducts(products.map(product => ProductShowCaseModel.fromJson(product, [])))
