/*
 * Lists the public reviews of a product and lets customers read, write and change their own. The
 * public ones come from `getReviews`; the customers' own live in the `purchases` map, which
 * `getPurchases` fills when a customer is first asked for. Writing and changing both find the
 * purchase, check the texts for forbidden words and then replace its `avaliacao`, which awaits
 * checking again. The two lists don't share data, so a new review doesn't appear among the public
 * ones. Refusals are sent with status 200 and `response: false`.
 */
import { Hono } from 'hono'
import { findProduct, getReviews, products } from '../catalogue'
import { environment } from '../environment'

interface OwnReview {
  codAvaliacao: number
  nota: number
  titulo: string
  textoAvaliacao: string
  urlVideo: string
  /** The store checks each text: "AG" is waiting, "AP" approved and "RE" rejected. Undefined if there is no text. */
  statusTexto?: 'AG' | 'AP' | 'RE'
  /** The same for the video. */
  statusVideo?: 'AG' | 'AP' | 'RE'
  /**
   * The example reviews hold HTML in both reasons, not plain text.
   */
  motivoReprovacaoTexto?: string
  motivoReprovacaoVideo?: string
}

interface Purchase {
  codProduto: number
  /**
   * Null as long as the customer hasn't reviewed the product; only then does the POST route accept
   * a review.
   */
  avaliacao: OwnReview | null
}

/**
 * Shared by example and posted reviews and raised before use, so the first id is 7001 and no two
 * customers get the same one.
 */
let lastReview = 7000
const purchases = new Map<number, Purchase[]>()

/**
 * Returns what a customer has bought and can review. It is the same after every start.
 * Some already have a review: one for each status.
 */
function getPurchases(customer: number) {
  const savedPurchases = purchases.get(customer)
  // The same array must come back each time, since the routes change the purchases inside it.
  // Building it anew would lose written reviews and hand out new ids.
  if (savedPurchases) return savedPurchases
  const onSale = products.filter(({ availability }) => availability === 'sale')
  const newPurchases = Array.from({ length: 14 }, (_, index): Purchase => {
    // Spreads the picks over the catalogue without chance. With 50 products on sale, customer 1001
    // starts at 31031 % 50 = 31, and the next pick is 31128 % 50 = 28.
    const product = onSale[(customer * 31 + index * 97) % onSale.length]!
    // Indexes 9 to 12 get the four example reviews. For 0 to 8 the position is negative and for 13
    // it is past the end, so those purchases have none.
    return { codProduto: product.code, avaliacao: exampleReviews[index - 9]?.() ?? null }
  })
  purchases.set(customer, newPurchases)
  return newPurchases
}

/** Returns a function that creates the review, so that each customer's review has its own id. */
const defineReview = (fields: Partial<OwnReview>) => (): OwnReview => ({
  codAvaliacao: ++lastReview,
  nota: 4,
  titulo: 'Bom produto',
  textoAvaliacao: 'Uso na oficina há dois meses e até agora atendeu bem.',
  urlVideo: '',
  ...fields,
})

/**
 * `defineReview` has to stand above this, as it is called while the module loads. The reviews
 * themselves are only created when `getPurchases` calls these functions.
 */
const exampleReviews = [
  defineReview({ statusTexto: 'AG' }),
  defineReview({ statusTexto: 'AP', nota: 5 }),
  defineReview({ statusTexto: 'RE', motivoReprovacaoTexto: '<ul><li>O texto fala da entrega, não do produto.</li></ul>' }),
  defineReview({
    statusTexto: 'AP',
    statusVideo: 'RE',
    urlVideo: 'https://www.youtube.com/watch?v=torvale0001',
    motivoReprovacaoVideo: '<ul><li>O vídeo tem menos de 30 segundos.</li></ul>',
  }),
]

export const ratings = new Hono()
  .get('/produto/:code{[0-9]+}/avaliacao', c => {
    const { page, rpp, filtro } = c.req.query()
    const query = { page: Number(page) || 1, size: Number(rpp) || 10, onlyWithVideo: filtro === 'V' }
    const { items, totalPages, total } = getReviews(Number(c.req.param('code')), query)
    const results = items.map(review => ({
      titulo: review.title,
      avaliacao: review.text,
      nota: review.stars,
      nomeAvaliador: review.author,
      cidade: review.city,
      uf: review.state,
      urlVideo: review.videoUrl,
      tituloVideo: review.videoTitle,
      thumbnailUrl: review.thumbnail && `${environment.IMAGE_HOST}/256/${review.thumbnail}`,
    }))
    // `size` is the number of reviews found, not the length of a page.
    return c.json({ meta: { totalpages: totalPages, size: total }, results })
  })

  .get('/avaliacao/cliente/:customer', c => {
    const { page, rpp, codproduto } = c.req.query()
    const size = Number(rpp) || 10
    // Pages count from 1: page 2 with 10 per page starts at index 10.
    const start = ((Number(page) || 1) - 1) * size
    const matches = getPurchases(Number(c.req.param('customer'))).filter(
      ({ codProduto }) => !codproduto || codProduto === Number(codproduto),
    )
    const results = matches.slice(start, start + size).map(({ codProduto, avaliacao }) => {
      const product = findProduct(codProduto)!
      return { codProduto, nomeProduto: product.name, foto: product.pictures[0], preco: product.cashPrice, avaliacao }
    })
    // Counts pages after the filter: 14 purchases at 10 per page make 2, and no match makes 0.
    return c.json({ meta: { totalpages: Math.ceil(matches.length / size) }, results })
  })

  .post('/avaliacao', async c => {
    const { codProduto, codCliente, nota, ...texts } = await c.req.json()
    const purchase = getPurchases(Number(codCliente)).find(purchase => purchase.codProduto === Number(codProduto))
    if (!purchase) return c.json(refused('Você ainda não comprou este produto.'))
    if (purchase.avaliacao) return c.json(refused('Você já avaliou este produto.'))
    // Only the first error is reported here, with the title before the text. The PUT route sends
    // the whole list, so that each field can get its message.
    const [firstError] = findForbiddenWords(texts)
    if (firstError) return c.json(refused(firstError.mensagem))
    purchase.avaliacao = { codAvaliacao: ++lastReview, nota, ...toUncheckedReview(texts) }
    return c.json(accepted(purchase.avaliacao))
  })

  .put('/avaliacao/:review{[0-9]+}', async c => {
    const { codCliente, ...texts } = await c.req.json()
    const reviewId = Number(c.req.param('review'))
    // Searches this customer's purchases only, so the id of another customer's review isn't found.
    const purchase = getPurchases(Number(codCliente)).find(({ avaliacao }) => avaliacao?.codAvaliacao === reviewId)
    if (!purchase?.avaliacao) return c.json(refused('Avaliação não encontrada.'))
    const validacoes = findForbiddenWords(texts)
    if (validacoes.length) return c.json({ results: { response: false, validacoes } })
    // The id and the stars stay. The undefined reasons from `toUncheckedReview` also overwrite the
    // old ones, so a past rejection doesn't remain on a changed review.
    purchase.avaliacao = { ...purchase.avaliacao, ...toUncheckedReview(texts) }
    return c.json(accepted(purchase.avaliacao))
  })

  .get('/video', c => {
    // Accepts YouTube's watch, shorts and short-link forms, with http or https. Other addresses
    // give null.
    const isVideo = /^https?:\/\/(www\.|m\.)?(youtube\.com\/(watch\?|shorts\/)|youtu\.be\/)/.test(c.req.query('url') ?? '')
    return c.json({ results: isVideo ? { title: 'Vídeo' } : null })
  })

interface ReviewTexts {
  titulo: string
  avaliacao: string
  urlVideo: string | null
}

/** A new or changed text or video must be checked by the store again. */
const toUncheckedReview = ({ titulo, avaliacao, urlVideo }: ReviewTexts) => ({
  titulo,
  textoAvaliacao: avaliacao,
  urlVideo: urlVideo ?? '',
  statusTexto: avaliacao ? ('AG' as const) : undefined,
  statusVideo: urlVideo ? ('AG' as const) : undefined,
  motivoReprovacaoTexto: undefined,
  motivoReprovacaoVideo: undefined,
})

/** Returns an error for each field that contains an offensive word. */
function findForbiddenWords(texts: ReviewTexts) {
  const fields = ['titulo', 'avaliacao'] as const
  // Matches inside longer words and ignores case.
  return fields
    .filter(campo => /porcaria/i.test(texts[campo]))
    .map(campo => ({ campo, mensagem: 'Retire as palavras ofensivas.' }))
}

const accepted = (value: OwnReview) => ({ results: { response: true, value } })
const refused = (message: string) => ({ results: { response: false, message } })
