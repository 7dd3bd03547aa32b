/*
 * Runs once on import and stores a sale document in `live_vendas`, then its offers, question and
 * blocked customer in collections whose paths begin with that document's path.
 */
import { products } from '../catalogue'
import { setDocument } from './collections'

// Creates a live sale that never ends. It has a question for its viewers, and Davi (1005) is blocked from its chat.

const live = 'torvale-ao-vivo'
const path = `live_vendas/${live}`
/**
 * 1234.5 becomes `R$ 1234,50`: there is no separator for thousands.
 */
const formatPrice = (amount: number) => `R$ ${amount.toFixed(2).replace('.', ',')}`

setDocument(
  'live_vendas',
  {
    title: 'Torvale ao vivo',
    showAndroid: true,
    showIOS: true,
    hasChat: true,
    qtdProdutosEsteira: 4,
    urlBannerHome: '/pictures/banners/ao-vivo.svg',
    urlBannerLive: '',
    exibe: true,
    // a film with a free licence
    urlLive: 'https://www.youtube.com/watch?v=aqz-KE-bpKQ',
  },
  live,
)

/**
 * Only products whose exclusive price still has hours left pass, which is why `exclusivePrice!`
 * can't fail in the loop.
 */
const offers = products.filter(({ exclusivePrice }) => exclusivePrice && exclusivePrice.hoursLeft > 0).slice(0, 5)
for (const [ordem, { code, name, brand, pictures, cashPrice, exclusivePrice }] of offers.entries()) {
  // The position decides the state: offers 0 and 1 are active, 2 has ended, and 3 and 4 are
  // neither.
  const offer = {
    ordem,
    title: name,
    subTitle: brand.name,
    referencia: code,
    imagem: `/pictures/256/${pictures[0]}`,
    ativo: ordem < 2,
    encerrado: ordem === 2,
    valor_de: formatPrice(cashPrice),
    valor_por: formatPrice(exclusivePrice!.cashPrice),
    clicks: 0,
    afiliado: ordem ? '000' : '7001',
    ppl: exclusivePrice!.code,
  }
  setDocument(`${path}/produtos`, offer, `oferta-${ordem}`)
}

const answers = { r1: 'Serra', r2: 'Furadeira', r3: 'Macaco', r4: 'Trena', correta: 'r2' }
setDocument(`${path}/perguntas`, { ordem: 1, exibe: true, titulo: 'Qual ferramenta abre a live?', ...answers }, 'abertura')
setDocument(`${path}/bloqueados`, { codCli: 1005 })
