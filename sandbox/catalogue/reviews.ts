/*
 * Makes up customer reviews by calculation, so that the same product code and position give the
 * same review on every call. Stars and video come from the first two random numbers of a review,
 * its texts, author and date from the later ones. The rating and the video filter stop after those
 * two, while a page builds complete reviews for its own positions only. They agree because they
 * all start from `createRandom` and call `pickStars` first. The number of reviews isn't kept here:
 * callers pass it in or it comes from the product's rating.
 */
import { Random } from './random'
import type { CatalogueProduct, Page, Rating, Review, ReviewQuery } from './types'

/** Parts of reviews by customers who are equally satisfied. A review has a title, an opening and often a detail and an ending. */
interface Mood {
  titles: string[]
  openings: string[]
  /**
   * Used in 80% of the reviews and, independently, `endings` in 70%. So about 56% have both and 6%
   * consist of the opening alone.
   */
  details: string[]
  endings: string[]
}

/**
 * For five stars only, as one ending names them. Adding an entry to a list changes what existing
 * reviews pick from it: with eight titles the random number 0.5 gives index 4, with ten it gives
 * index 5.
 */
const delighted: Mood = {
  titles: [
    'Excelente!',
    'Superou as expectativas',
    'Recomendo muito',
    'Produto de primeira',
    'Vale cada centavo',
    'Nota 10',
    'Muito bom mesmo',
    'Melhor compra do ano',
  ],
  openings: [
    'Uso todo dia na oficina e até agora só elogios.',
    'Chegou antes do prazo e muito bem embalado.',
    'Comprei para reformar a casa e me surpreendi.',
    'Já é o segundo que compro, o primeiro dei para o meu pai.',
    'Trabalho com isso há 15 anos e posso dizer que é coisa boa.',
    'Estava na dúvida por causa do preço, mas valeu a pena.',
    'Presente para o meu marido, ele adorou.',
    'Produto conforme o anúncio, sem nenhuma surpresa.',
  ],
  details: [
    'O acabamento é ótimo e não tem folga nenhuma.',
    'É firme na mão e não cansa depois de horas de serviço.',
    'Dá conta do serviço pesado sem reclamar.',
    'O material é resistente, já caiu da bancada e continua inteiro.',
    'Veio com tudo o que estava na descrição e manual em português.',
    'Muito prático de guardar e fácil de limpar.',
    'A qualidade é de marca bem mais cara.',
  ],
  endings: [
    'Recomendo de olhos fechados.',
    'Compraria de novo.',
    'Loja nota mil, entrega rápida.',
    'Parabéns à Torvale.',
    'Podem comprar sem medo.',
    'Cinco estrelas merecidas.',
  ],
}

/**
 * For four stars only, because one of the endings mentions "quatro estrelas".
 */
const pleased: Mood = {
  titles: ['Bom produto', 'Gostei', 'Cumpre o que promete', 'Bom custo-benefício', 'Atende bem'],
  openings: [
    'Produto bom pelo preço que custa.',
    'Atendeu o que eu precisava em casa.',
    'No geral gostei bastante.',
    'Funciona direitinho desde o primeiro dia.',
    'Para uso doméstico está ótimo.',
  ],
  details: [
    'Só achei a embalagem um pouco simples.',
    'Poderia ser um pouco mais leve.',
    'O manual podia explicar melhor, mas dá para entender.',
    'Demorou dois dias além do previsto, mas chegou perfeito.',
    'Achei a cor um pouco diferente da foto, nada que atrapalhe.',
  ],
  endings: ['Mesmo assim recomendo.', 'Compraria novamente.', 'Por isso quatro estrelas.', 'Vale a compra.'],
}

const lukewarm: Mood = {
  titles: ['Razoável', 'Esperava mais', 'Dá para o gasto', 'Mediano'],
  openings: [
    'É um produto mediano.',
    'Serve para serviços leves.',
    'Funciona, mas sem grandes qualidades.',
    'Esperava um pouco mais pelo valor.',
  ],
  details: [
    'O acabamento tem rebarbas que precisei lixar.',
    'Esquenta se usar por muito tempo seguido.',
    'Veio com uma peça frouxa, resolvi com um aperto.',
    'Para uso profissional eu escolheria outro.',
  ],
  endings: ['Para uso eventual resolve.', 'Vamos ver quanto tempo dura.', 'Não sei se compraria de novo.'],
}

/**
 * Serves one star as well as two, so its texts mustn't mention a number of stars.
 */
const disappointed: Mood = {
  titles: ['Não gostei', 'Decepcionado', 'Veio com defeito', 'Não recomendo'],
  openings: [
    'Infelizmente não atendeu.',
    'Parou de funcionar na segunda semana.',
    'Chegou com a caixa amassada e uma peça quebrada.',
    'Muito abaixo do que eu esperava.',
  ],
  details: [
    'Tive que acionar a garantia.',
    'O material parece frágil.',
    'Pedi a troca e estou aguardando.',
    'Não aguentou nem o primeiro serviço.',
  ],
  endings: ['O atendimento pelo menos foi educado.', 'Fica o aviso.', 'Vou pedir a devolução.'],
}

/** The moods for one to five stars. */
const moods = [disappointed, disappointed, lukewarm, pleased, delighted]

const authors = [
  'João Carlos M.',
  'Maria Aparecida S.',
  'Anderson R.',
  'Luciana F.',
  'Cláudio H.',
  'Patrícia G.',
  'Edson Luiz P.',
  'Rosângela T.',
  'Wesley A.',
  'Fernanda B.',
  'Sebastião N.',
  'Juliana C.',
  'Marcos Vinícius D.',
  'Tereza L.',
  'Rogério K.',
  'Camila O.',
  'Valdir Z.',
  'Beatriz M.',
  'Antônio J.',
  'Simone V.',
  'Gilberto E.',
  'Larissa Q.',
  'Osmar W.',
  'Denise R.',
]

/**
 * City and state stay in pairs, so that one pick gives two that belong together.
 */
const cities: [string, string][] = [
  ['São Paulo', 'SP'],
  ['Campinas', 'SP'],
  ['Ribeirão Preto', 'SP'],
  ['Belo Horizonte', 'MG'],
  ['Uberaba', 'MG'],
  ['Curitiba', 'PR'],
  ['Maringá', 'PR'],
  ['Porto Alegre', 'RS'],
  ['Pelotas', 'RS'],
  ['Joinville', 'SC'],
  ['Chapecó', 'SC'],
  ['Rio de Janeiro', 'RJ'],
  ['Niterói', 'RJ'],
  ['Salvador', 'BA'],
  ['Feira de Santana', 'BA'],
  ['Recife', 'PE'],
  ['Fortaleza', 'CE'],
  ['Goiânia', 'GO'],
  ['Cuiabá', 'MT'],
  ['Campo Grande', 'MS'],
  ['Manaus', 'AM'],
  ['Belém', 'PA'],
  ['Vitória', 'ES'],
  ['Natal', 'RN'],
]

/**
 * Months count from 0, so this is midnight UTC on 28 June 2026. No review is dated later.
 */
const NEWEST = Date.UTC(2026, 5, 28)
const DAY = 86_400_000

/** Each review has random numbers of its own, from its product and position. So it can be built again and needn't be stored. */
const createRandom = (code: number, index: number) => new Random(Math.imul(code * 10_007 + index, 0x9e3779b1))

/** Picks the stars and the video before everything else of a review, so that the average can be calculated without its texts. */
function pickStars(code: number, random: Random): { stars: number; withVideo: boolean } {
  // products differ in how many of their reviews give five stars
  const fiveStarShare = 0.5 + (code % 9) * 0.045
  // One number decides the stars. If it misses the five-star share, the rest of the range is
  // stretched to 0 to 1 for `getLowerStars`. Code 1001 has the remainder 2 and so a share of 0.59:
  // 0.8 becomes 0.21 / 0.41 = 0.51, which is four stars.
  const number = random.next()
  const stars = number < fiveStarShare ? 5 : getLowerStars((number - fiveStarShare) / (1 - fiveStarShare))
  return { stars, withVideo: random.chance(0.08) }
}

/** Returns one to four stars for a number from 0 to 1. The fewer stars, the rarer. */
function getLowerStars(number: number) {
  // The limits are cumulative: of the reviews below five stars, 60% get four, 22% three, 9% two
  // and 9% one.
  if (number < 0.6) return 4
  if (number < 0.82) return 3
  return number < 0.91 ? 2 : 1
}

/** Calculates the average of all reviews of a product. */
export function calculateRating(code: number, count: number): Rating {
  const reviews = Array.from({ length: count }, (_, i) => pickStars(code, createRandom(code, i)))
  const sum = reviews.reduce((total, { stars }) => total + stars, 0)
  // Rounds to one decimal: 41 stars in 9 reviews are 4.56 and become 4.6. Without reviews, the
  // check avoids 0 / 0, which would give NaN.
  const average = count ? Math.round((sum / count) * 10) / 10 : 0
  return { average, count, withVideo: reviews.filter(({ withVideo }) => withVideo).length }
}

function buildReview(code: number, index: number, count: number): Review {
  const random = createRandom(code, index)
  // Must come before any other use of `random`. A number drawn earlier would give the review other
  // stars than those counted in the average.
  const { stars, withVideo } = pickStars(code, random)
  const mood = moods[stars - 1]!
  const [city, state] = random.pick(cities)
  const title = random.pick(mood.titles)
  // The order of the draws is part of the result: a skipped detail or ending uses one number less,
  // which shifts the author, the date and the photo after it. Skipped parts are empty strings and
  // are filtered out before joining, so no double spaces appear.
  const parts = [
    random.pick(mood.openings),
    random.chance(0.8) ? random.pick(mood.details) : '',
    random.chance(0.7) ? random.pick(mood.endings) : '',
  ]
  // The ids of a product stay apart from those of the next code as long as it has at most 10,000
  // reviews. Dates spread over the 900 days up to `NEWEST`, one slice for each position: with 3
  // reviews, position 1 lies 300 to 599 days back. So a higher position is never newer. A review
  // has a video or perhaps a photo, but not both.
  return {
    id: code * 10_000 + index,
    productCode: code,
    title,
    text: parts.filter(Boolean).join(' '),
    stars,
    author: random.pick(authors),
    city,
    state,
    date: new Date(NEWEST - Math.floor(((index + random.next()) * 900) / count) * DAY).toISOString(),
    ...(withVideo && {
      videoUrl: `https://videos.torvale.example/avaliacoes/${code}-${index}`,
      videoTitle: title,
      thumbnail: `${code}-video.svg`,
    }),
    ...(!withVideo && random.chance(0.12) && { photo: `${code}-2.svg` }),
  }
}

/** Returns one page of a product's reviews, the newest first. */
export function getReviewPage(
  product: CatalogueProduct,
  { page = 1, size = 10, onlyWithVideo = false }: ReviewQuery = {},
): Page<Review> {
  const { code, rating } = product
  const all = Array.from({ length: rating.count }, (_, i) => i)
  // Positions already run from newest to oldest, and filtering keeps that order, so nothing needs
  // sorting.
  const indexes = onlyWithVideo ? all.filter(i => pickStars(code, createRandom(code, i)).withVideo) : all
  // Page 3 of size 10 takes entries 20 to 29, and a page past the end is empty. `buildReview` gets
  // the full count even when filtered, as the dates depend on it and would otherwise change with
  // the filter.
  return {
    items: indexes.slice((page - 1) * size, page * size).map(i => buildReview(code, i, rating.count)),
    total: indexes.length,
    totalPages: Math.ceil(indexes.length / size),
  }
}
