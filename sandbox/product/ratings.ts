import { Hono } from 'hono'
import { findProduct, getReviews, products } from '../catalogue'
import { environment } from '../environment'

interface OwnReview {
  codAvaliacao: number
  nota: number
  titulo: string
  textoAvaliacao: string
  urlVideo: string
  /** AG waits for the store's look, AP is approved, RE rejected; none for a part that isn't there. */
  statusTexto?: 'AG' | 'AP' | 'RE'
  statusVideo?: 'AG' | 'AP' | 'RE'
  motivoReprovacaoTexto?: string
  motivoReprovacaoVideo?: string
}

interface Purchase {
  codProduto: number
  avaliacao: OwnReview | null
}

let lastReview = 7000
const purchases = new Map<number, Purchase[]>()

/** What a customer bought before: the same on every start. Some of it is reviewed, in each of the states. */
function getPurchases(customer: number) {
  const known = purchases.get(customer)
  if (known) return known
  const onSale = products.filter(({ availability }) => availability === 'sale')
  const bought = Array.from({ length: 14 }, (_, i): Purchase => {
    const product = onSale[(customer * 31 + i * 97) % onSale.length]!
    return { codProduto: product.code, avaliacao: examples[i - 9]?.() ?? null }
  })
  purchases.set(customer, bought)
  return bought
}

const example = (state: Partial<OwnReview>) => (): OwnReview => ({
  codAvaliacao: ++lastReview,
  nota: 4,
  titulo: 'Bom produto',
  textoAvaliacao: 'Uso na oficina há dois meses e até agora atendeu bem.',
  urlVideo: '',
  ...state,
})

const examples = [
  example({ statusTexto: 'AG' }),
  example({ statusTexto: 'AP', nota: 5 }),
  example({ statusTexto: 'RE', motivoReprovacaoTexto: '<ul><li>O texto fala da entrega, não do produto.</li></ul>' }),
  example({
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
    return c.json({ meta: { totalpages: totalPages, size: total }, results })
  })

  .get('/avaliacao/cliente/:customer', c => {
    const { page, rpp, codproduto } = c.req.query()
    const [size, start] = [Number(rpp) || 10, ((Number(page) || 1) - 1) * (Number(rpp) || 10)]
    const found = getPurchases(Number(c.req.param('customer'))).filter(
      each => !codproduto || each.codProduto === Number(codproduto),
    )
    const results = found.slice(start, start + size).map(({ codProduto, avaliacao }) => {
      const product = findProduct(codProduto)!
      return { codProduto, nomeProduto: product.name, foto: product.pictures[0], preco: product.cashPrice, avaliacao }
    })
    return c.json({ meta: { totalpages: Math.ceil(found.length / size) }, results })
  })

  .post('/avaliacao', async c => {
    const { codProduto, codCliente, nota, ...written } = await c.req.json()
    const purchase = getPurchases(Number(codCliente)).find(each => each.codProduto === Number(codProduto))
    if (!purchase) return c.json(refused('Você ainda não comprou este produto.'))
    if (purchase.avaliacao) return c.json(refused('Você já avaliou este produto.'))
    const complaints = findForbiddenWords(written)
    if (complaints.length) return c.json(refused(complaints[0]!.mensagem))
    purchase.avaliacao = { codAvaliacao: ++lastReview, nota, ...waiting(written) }
    return c.json(accepted(purchase.avaliacao))
  })

  .put('/avaliacao/:review{[0-9]+}', async c => {
    const { codCliente, ...written } = await c.req.json()
    const own = getPurchases(Number(codCliente)).find(each => each.avaliacao?.codAvaliacao === Number(c.req.param('review')))
    if (!own?.avaliacao) return c.json(refused('Avaliação não encontrada.'))
    const validacoes = findForbiddenWords(written)
    if (validacoes.length) return c.json({ results: { response: false, validacoes } })
    own.avaliacao = { ...own.avaliacao, ...waiting(written) }
    return c.json(accepted(own.avaliacao))
  })

  .get('/video', c => {
    const isVideo = /^https?:\/\/(www\.|m\.)?(youtube\.com\/(watch\?|shorts\/)|youtu\.be\/)/.test(c.req.query('url') ?? '')
    return c.json({ results: isVideo ? { title: 'Vídeo' } : null })
  })

interface Written {
  titulo: string
  avaliacao: string
  urlVideo: string | null
}

const waiting = ({ titulo, avaliacao, urlVideo }: Written) => ({
  titulo,
  textoAvaliacao: avaliacao,
  urlVideo: urlVideo ?? '',
  statusTexto: avaliacao ? ('AG' as const) : undefined,
  statusVideo: urlVideo ? ('AG' as const) : undefined,
  motivoReprovacaoTexto: undefined,
  motivoReprovacaoVideo: undefined,
})

/** The store refuses words that belong into no review. */
function findForbiddenWords(written: Written) {
  const fields = ['titulo', 'avaliacao'] as const
  return fields
    .filter(campo => /porcaria/i.test(written[campo]))
    .map(campo => ({ campo, mensagem: 'Retire as palavras ofensivas.' }))
}

const accepted = (value: OwnReview) => ({ results: { response: true, value } })
const refused = (message: string) => ({ results: { response: false, message } })
