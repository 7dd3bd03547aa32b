import { filterUniqueOpenableProducts } from '#/home/models/ProductHomeModel'
import { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import type { RecommendationModel } from '#/home/models/RecommendationModel'
import { ShowCaseModel } from '#/home/models/ShowCaseModel'

type PersonalList = 'listYouVisited' | 'listYouBought' | 'listAlmostBought'

/** Maps the `feature` of a recommended shelf to the list of the home that shows it. */
const personalLists = new Map<string, PersonalList>([
  ['ViewPersonalized', 'listYouVisited'],
  ['PurchasePersonalized', 'listYouBought'],
  ['CartPersonalized', 'listAlmostBought'],
])

/** Tells in which list of the home a recommended shelf belongs. Both its `feature` and its title must fit. */
const generalLists = [
  { feature: 'New4You', title: /.*/, listName: 'listNew4You' },
  { feature: 'Push', title: /^Ofertas do Dia$/, listName: 'listOffersOfTheDay' },
  { feature: 'Push', title: /A partir de/, listName: 'listFromPrice' },
  { feature: 'Push', title: /^Festival de Frete Grátis$/, listName: 'listFreeShippingFestival' },
  { feature: 'Push', title: /^Destaque do Dia$/, listName: 'listHighlightOfTheDay' },
  { feature: 'MostPopular', title: /^Mais vendidos da semana$/, listName: 'listBestSellers' },
  { feature: 'MostPopular', title: /^Mais Populares$/, listName: 'listMostPopular' },
] as const

/** Returns the shelves that are based on what the customer has viewed, bought or left in the cart. */
export function toPersonalShelves(recommendations: RecommendationModel[]) {
  const shelves: Record<PersonalList, ProductShowCaseModel[]> = { listYouVisited: [], listYouBought: [], listAlmostBought: [] }
  for (const { feature, reference, products } of recommendations) {
    const listName = personalLists.get(feature)
    // A shelf consists of the `reference`, such as a bought product, and of similar `products`. Each list contains one shelf: if
    // several are recommended for it, the last one counts.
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
  // these stay undefined if there are no recommendations for them: the home then loads the store's own products for these shelves
  listOffersOfTheDay?: ShowCaseModel[]
  listBestSellers?: ShowCaseModel[]
  listNew4You?: ShowCaseModel[]
}

/** Returns the recommended shelves that aren't personal, such as the offers of the week and the best sellers. */
export function toNonPersonalShelves(recommendations: RecommendationModel[]) {
  const shelves: GeneralShelves = {
    listOffersOfTheWeek: [],
    listFromPrice: [],
    listFreeShippingFestival: [],
    listHighlightOfTheDay: [],
    listMostPopular: [],
  }
  for (const { feature, title, products } of recommendations) {
    const isOffersOfTheWeek = feature === 'Push' && title === 'Ofertas da Semana'
    if (isOffersOfTheWeek) {
      // `listOffersOfTheWeek` contains the products themselves. All other lists contain a shelf, and are filled below.
      shelves.listOffersOfTheWeek = parseOffersOfTheWeek(products)
      continue
    }
    // `entry.title` is a pattern, such as /A partir de/
    const match = generalLists.find(entry => entry.feature === feature && entry.title.test(title))
    if (match) shelves[match.listName] = [ShowCaseModel.fromJson(title, products)]
  }
  return shelves
}

const parseOffersOfTheWeek = (products: unknown[]) =>
  filterUniqueOpenableProducts(products.map(product => ProductShowCaseModel.fromJson(product, [])))
