import { Hono } from 'hono'
import { addRecord, receivedRecords } from '../analytics/records'
import { type CatalogueProduct, findProduct, products } from '../catalogue'
import { environment } from '../environment'

const inStock = products.filter(({ availability, stock }) => availability === 'sale' && stock > 0)

/**
 * Returns the products with the highest score. Takes only the best product of each kind, so that a shelf isn't full of
 * drills. The first word of the name tells the kind.
 */
function pickBest(count: number, getScore: (product: CatalogueProduct) => number | string, candidates = inStock) {
  const kinds = new Set<string>()
  const isNewKind = ({ name }: CatalogueProduct) => kinds.size < kinds.add(name.split(' ')[0]!).size
  return candidates
    .toSorted((one, other) => (getScore(one) < getScore(other) ? 1 : -1))
    .filter(isNewKind)
    .slice(0, count)
}

const discounted = inStock.filter(({ discount }) => discount >= 15)
const newest = pickBest(20, ({ launched }) => launched)
const mostSold = pickBest(20, ({ sold }) => sold)
const offersOfTheDay = pickBest(
  10,
  ({ discount }) => discount,
  discounted.filter(({ cashPrice }) => cashPrice < 250),
)
const offersOfTheWeek = pickBest(
  8,
  ({ discount, sold }) => discount * 1000 + sold,
  discounted.filter(({ cashPrice }) => cashPrice >= 250 && cashPrice < 3000),
)

const toShelfJson = (product: CatalogueProduct) => ({
  codProduto: product.code,
  nome: product.name,
  imagem1: product.pictures[0],
  nomeMarca: product.brand.name,
  codCategoria: { codCategoria: product.category.id, categoria: product.category.name },
  subCategoria: { codSubCategoria: product.subCategory.id, subCategoria: product.subCategory.name },
  precoBoleto: product.cashPrice,
  preco: product.price,
  precoDe: product.oldPrice,
  descontoPromocao: product.discount,
  installmentPaymentQuantity: product.installmentCount,
  installmentPaymentValue: product.installmentValue,
  pontosAVista: product.points,
  estoque: product.stock,
  bitFreteGratis: product.freeShipping === 'national',
  bitFreteGratisSulSudeste: product.freeShipping === 'regional',
  bitPMA: product.isPma,
  entregaZuno: product.expressDelivery,
})

const toRecommendationJson = (product: CatalogueProduct) => ({
  ...toShelfJson(product),
  trackingUrl: `${environment.RECOMMENDATION_EVENT_BASE}/cliques/home?pid=${product.code}`,
})

/** A shelf of the home. `reference` is the product that the others are recommended for. */
const createShowcase = (feature: string, title: string, recommendations: CatalogueProduct[], reference?: CatalogueProduct) => ({
  feature,
  title,
  displays: [
    {
      references: reference ? [toRecommendationJson(reference)] : [],
      recommendations: recommendations.map(toRecommendationJson),
    },
  ],
})

/** Returns the products that customers often buy together with this one, and then similar products. */
const findRelatedProducts = ({ buyTogether, similar }: CatalogueProduct) =>
  [...buyTogether, ...similar].flatMap(code => findProduct(code) ?? []).slice(0, 10)

/** The product that a customer bought last, and the one that they left in their cart. */
const histories: Record<number, { bought: number; left: number } | undefined> = {
  1001: { bought: 1016, left: 1010 },
  1002: { bought: 1018, left: 1023 },
  1003: { bought: 1015, left: 1021 },
}

/** Returns the code of the last product that the customer looked at: the app reports each visit of a product page. */
const findLastViewedProduct = (customer: number) =>
  receivedRecords.find(
    ({ record }) => record.event === 'product' && (record.user as { id?: unknown } | undefined)?.id === customer,
  )?.record.pid

/** Creates the shelves that depend on what the customer has done. */
function createPersonalShowcases(customer: number) {
  const history = histories[customer]
  const createForProduct = (feature: string, title: string, code: unknown) => {
    const reference = findProduct(Number(code))
    return reference ? [createShowcase(feature, title, findRelatedProducts(reference), reference)] : []
  }
  return [
    ...createForProduct('ViewPersonalized', 'Você visitou', findLastViewedProduct(customer) ?? (history && 1001)),
    ...createForProduct('PurchasePersonalized', 'Você comprou', history?.bought),
    ...createForProduct('CartPersonalized', 'Você quase comprou', history?.left),
  ]
}

const mostReviewed = pickBest(12, ({ rating }) => rating.count)
const cheapTools = pickBest(
  12,
  ({ sold }) => sold,
  inStock.filter(({ cashPrice }) => cashPrice >= 20 && cashPrice < 60),
)
const withFreeShipping = pickBest(
  12,
  ({ sold }) => sold,
  inStock.filter(({ freeShipping }) => freeShipping !== 'none'),
)

const generalShowcases = {
  top: [createShowcase('Push', 'Ofertas da Semana', offersOfTheWeek), createShowcase('Push', 'Ofertas do Dia', offersOfTheDay)],
  middle: [
    createShowcase('Push', 'Ferramentas A partir de R$ 19,90', cheapTools),
    createShowcase('Push', 'Destaque do Dia', [findProduct(1022)!]),
    createShowcase('MostPopular', 'Mais Populares', mostReviewed),
  ],
  bottom: [
    createShowcase('MostPopular', 'Mais vendidos da semana', mostSold),
    createShowcase('Push', 'Festival de Frete Grátis', withFreeShipping),
  ],
}

/**
 * Returns the shelves of the home. The recommendations contain no shelf "New4You", so the app loads the newest products
 * separately, from "acabouchegar".
 */
export const showcases = new Hono()
  .post('/recomendacoes', async c => {
    const { apiKey, secretKey, userId } = await c.req.json()
    const isAuthorized = apiKey === environment.SEARCH_API_KEY && secretKey === environment.SEARCH_SECRET_KEY
    if (!isAuthorized) return c.body(null, 401)
    return c.json({ results: { ...generalShowcases, top: [...generalShowcases.top, ...createPersonalShowcases(userId)] } })
  })
  .get('/produto/ofertasdodia/customizada', c => c.json({ results: toShelf(offersOfTheDay, c.req.query('qtd')) }))
  .get('/produto/maisvendidos', c => c.json({ results: toShelf(mostSold, c.req.query('qtd')) }))
  .get('/categoria/0/acabouchegar', c => c.json({ results: toShelf(newest, c.req.query('qtd')) }))

const toShelf = (shelfProducts: CatalogueProduct[], count = '20') => shelfProducts.slice(0, Number(count)).map(toShelfJson)

/** Where the app reports that a recommended product was tapped. */
export const showcaseClicks = new Hono().get('/cliques/home', c => {
  addRecord('recommendations', { time: new Date().toISOString(), event: 'click', pid: Number(c.req.query('pid')) })
  return c.body(null, 204)
})
