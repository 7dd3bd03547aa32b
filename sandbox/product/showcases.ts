import { Hono } from 'hono'
import { addRecord, receivedRecords } from '../analytics/records'
import { type CatalogueProduct, findProduct, products } from '../catalogue'
import { environment } from '../environment'

const offered = products.filter(({ availability, stock }) => availability === 'sale' && stock > 0)

/** The best of each kind of thing, so that no shelf is full of drills. */
function best(count: number, merit: (product: CatalogueProduct) => number | string, among = offered) {
  const kinds = new Set<string>()
  const isNewKind = ({ name }: CatalogueProduct) => kinds.size < kinds.add(name.split(' ')[0]!).size
  return among
    .toSorted((one, other) => (merit(one) < merit(other) ? 1 : -1))
    .filter(isNewKind)
    .slice(0, count)
}

const reduced = offered.filter(({ discount }) => discount >= 15)
const dear = ({ cashPrice }: CatalogueProduct) => cashPrice >= 250 && cashPrice < 3000
const newest = best(20, ({ launched }) => launched)
const mostSold = best(20, ({ sold }) => sold)
const offersOfTheDay = best(
  10,
  ({ discount }) => discount,
  reduced.filter(({ cashPrice }) => cashPrice < 250),
)

const shelfProduct = (product: CatalogueProduct) => ({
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

const recommendedProduct = (product: CatalogueProduct) => ({
  ...shelfProduct(product),
  trackingUrl: `${environment.RECOMMENDATION_EVENT_BASE}/cliques/home?pid=${product.code}`,
})

const showcase = (feature: string, title: string, recommendations: CatalogueProduct[], reference?: CatalogueProduct) => ({
  feature,
  title,
  displays: [
    { references: reference ? [recommendedProduct(reference)] : [], recommendations: recommendations.map(recommendedProduct) },
  ],
})

/** What is offered beside a thing: its companions, then the like of it. */
const beside = ({ buyTogether, similar }: CatalogueProduct) =>
  [...buyTogether, ...similar].flatMap(code => findProduct(code) ?? []).slice(0, 10)

/** What customers bought and left in their carts. */
const histories: Record<number, { bought: number; left: number } | undefined> = {
  1001: { bought: 1016, left: 1010 },
  1002: { bought: 1018, left: 1023 },
  1003: { bought: 1015, left: 1021 },
}

/** The product page tells the service what was looked at. */
const lastSeen = (customer: number) =>
  receivedRecords.find(
    ({ record }) => record.event === 'product' && (record.user as { id?: unknown } | undefined)?.id === customer,
  )?.record.pid

function personal(customer: number) {
  const history = histories[customer]
  const shelf = (feature: string, title: string, code: unknown) => {
    const reference = findProduct(Number(code))
    return reference ? [showcase(feature, title, beside(reference), reference)] : []
  }
  return [
    ...shelf('ViewPersonalized', 'Você visitou', lastSeen(customer) ?? (history && 1001)),
    ...shelf('PurchasePersonalized', 'Você comprou', history?.bought),
    ...shelf('CartPersonalized', 'Você quase comprou', history?.left),
  ]
}

const cheap = offered.filter(({ cashPrice }) => cashPrice >= 20 && cashPrice < 60)
const freelySent = offered.filter(({ freeShipping }) => freeShipping !== 'none')

const forEveryone = {
  top: [
    showcase(
      'Push',
      'Ofertas da Semana',
      best(8, ({ discount, sold }) => discount * 1000 + sold, reduced.filter(dear)),
    ),
    showcase('Push', 'Ofertas do Dia', offersOfTheDay),
  ],
  middle: [
    showcase(
      'Push',
      'Ferramentas A partir de R$ 19,90',
      best(12, ({ sold }) => sold, cheap),
    ),
    showcase('Push', 'Destaque do Dia', [findProduct(1022)!]),
    showcase(
      'MostPopular',
      'Mais Populares',
      best(12, ({ rating }) => rating.count),
    ),
  ],
  bottom: [
    showcase('MostPopular', 'Mais vendidos da semana', mostSold),
    showcase(
      'Push',
      'Festival de Frete Grátis',
      best(12, ({ sold }) => sold, freelySent),
    ),
  ],
}

/** The home's shelves. Without "New4You" among the recommendations the app asks for the new arrivals by itself. */
export const showcases = new Hono()
  .post('/recomendacoes', async c => {
    const { apiKey, secretKey, userId } = await c.req.json()
    if (apiKey !== environment.SEARCH_API_KEY || secretKey !== environment.SEARCH_SECRET_KEY) return c.body(null, 401)
    return c.json({ results: { ...forEveryone, top: [...forEveryone.top, ...personal(userId)] } })
  })
  .get('/produto/ofertasdodia/customizada', c => c.json({ results: shelf(offersOfTheDay, c.req.query('qtd')) }))
  .get('/produto/maisvendidos', c => c.json({ results: shelf(mostSold, c.req.query('qtd')) }))
  .get('/categoria/0/acabouchegar', c => c.json({ results: shelf(newest, c.req.query('qtd')) }))

const shelf = (products: CatalogueProduct[], count = '20') => products.slice(0, Number(count)).map(shelfProduct)

/** Where the app reports that a recommended product was tapped. */
export const showcaseClicks = new Hono().get('/cliques/home', c => {
  addRecord('recommendations', { time: new Date().toISOString(), event: 'click', pid: Number(c.req.query('pid')) })
  return c.body(null, 204)
})
