/*
 * Serves fixed kits of products, arranged in groups, and the link for sharing a kit. Building the
 * kits on import registers their products with `addEntry`, so their entries take ids from the same
 * counter as those of favourite lists. Two routes have the same paths as routes for favourite
 * lists, and call `next` when the request isn't for a kit.
 */
import { Hono } from 'hono'
import { categories } from '../catalogue'
import { accepted } from '../client/outcomes'
import { addEntry, type Entry, getProduct } from './entries'

interface Kit {
  code: number
  name: string
  sections: { id: number; name: string; entries: Entry[] }[]
}

interface Group {
  id: number
  name: string
  description: string
  kits: Kit[]
}

/** For this product, the response doesn't contain how many units a customer may buy. */
const WITHOUT_LIMIT = 1025

/**
 * A section's id is made of the kit's code and the section's position: kit 12 gets 120 and 121.
 * This stays unique for up to ten sections, as an eleventh would get 130, the first id of kit 13.
 */
const createKit = (code: number, name: string, sections: Record<string, [product: number, quantity: number][]>): Kit => ({
  code,
  name,
  sections: Object.entries(sections).map(([name, products], index) => ({
    id: code * 10 + index,
    name,
    entries: products.map(([product, quantity]) => addEntry(product, quantity)),
  })),
})

/** Kits for customers who start a business, grouped by the kind of business. */
const groups: Group[] = [
  {
    id: 3,
    name: 'Oficina mecânica',
    description: 'Do elevador ao jogo de soquetes',
    kits: [
      createKit(12, 'Essencial', {
        Máquinas: [
          [1001, 2],
          [1003, 1],
          [1010, 1],
        ],
        Acessórios: [
          [1001, 2],
          [1009, 10],
          [1011, 1],
          [WITHOUT_LIMIT, 3],
        ],
      }),
      createKit(13, 'Completa', {
        Máquinas: [
          [1002, 1],
          [1015, 1],
          [1016, 2],
        ],
        Bancada: [[1021, 1]],
      }),
      createKit(14, 'Em montagem', {}),
    ],
  },
  {
    id: 4,
    name: 'Marcenaria',
    description: 'Para os primeiros móveis',
    kits: [createKit(15, 'Primeiros trabalhos', { Ferramentas: [[1020, 1]], Segurança: [[1014, 2]] })],
  },
  { id: 5, name: 'Jardinagem', description: 'Em breve', kits: [] },
]

/**
 * Requests name a kit without its group, so a code must be unique across all groups. It must also
 * differ from the codes of favourite lists, which are requested by the same paths.
 */
const allKits = groups.flatMap(({ kits }) => kits)

export const kits = new Hono()
  .get('/grupos', c => c.json({ results: { value: groups.map(toGroupJson) } }))

  .get('/favoritos/listas/grupo/:id', c => {
    const group = groups.find(({ id }) => id === Number(c.req.param('id')))
    // An unknown group gives two empty arrays, while a group without kits, such as 5, is returned
    // with empty `lists`.
    const lists = group?.kits.map(({ code, name }) => ({ codLista: code, nomeLista: name })) ?? []
    return c.json({ results: { value: { group: group ? [toGroupJson(group)] : [], lists } } })
  })

  .get('/favoritos/produtos/lista/:code', async (c, next) => {
    const kit = allKits.find(({ code }) => code === Number(c.req.param('code')))
    if (kit && c.req.query('agrupar') === 'true') return c.json({ results: kit.sections.map(toSectionJson) })
    await next()
  })

  .get('/favoritos/listas/:code/compartilhar', async (c, next) => {
    const code = Number(c.req.param('code'))
    const group = groups.find(({ kits }) => kits.some(kit => kit.code === code))
    if (group) return c.json(accepted(`monte-seu-negocio/grupo/${group.id}/kit/${code}`))
    await next()
  })

/**
 * The picture comes from the category with the same id, so a new group needs an id that exists in
 * `categories`, or this throws.
 */
const toGroupJson = ({ id, name, description }: Group) => {
  const foto = categories[id]!.picture
  return {
    id,
    nome: name,
    descricao: description,
    icone: foto,
    foto,
    fotolistas: foto,
    longadescricao: `${description}. Escolha um kit, ajuste as quantidades e leve tudo de uma vez.`,
  }
}

const toSectionJson = ({ id, name, entries }: Kit['sections'][number]) => ({
  codigo: id,
  descricaoAbreviada: name,
  produtos: entries.map(entry => {
    // `codItem` tells apart the two entries of 1001 in kit 12, which share their `codProduto`.
    // With a stock of 3 and a limit of 10, a customer may buy 3. JSON leaves out a field that is
    // undefined.
    const { code, reference, name, pictures, cashPrice, stock, saleLimit } = getProduct(entry)
    return {
      codProduto: code,
      codItem: entry.id,
      qtd: entry.quantity,
      foto: pictures[0] ?? '',
      produto: name,
      codigo: reference,
      precoBoleto: cashPrice,
      estoque: stock,
      estoquePermitidoVenda: code === WITHOUT_LIMIT ? undefined : Math.min(stock, saleLimit),
    }
  }),
})
