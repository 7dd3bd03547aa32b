import { Hono } from 'hono'
import { products } from '../catalogue'
import { findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'
import { addEntry, type Entry, getProduct } from './entries'

export interface FavoriteList {
  code: number
  customer: number
  name: string
  isPublic: boolean
  isDefault: boolean
  isActive: boolean
  createdAt: string
  entries: Entry[]
}

const all: FavoriteList[] = []
let lastCode = 9000

function addList(customer: number, name: string, isPublic: boolean, other: Partial<FavoriteList> = {}) {
  const list: FavoriteList = {
    ...{ code: ++lastCode, customer, name, isPublic, isDefault: false, isActive: true },
    ...{ createdAt: new Date().toISOString(), entries: [] },
    ...other,
  }
  all.push(list)
  return list
}

const elisa = 1006
const some = (...codes: number[]) => codes.map(code => addEntry(code))
const many = products.filter(({ availability, code }) => availability === 'sale' && code > 1030).map(({ code }) => code)
addList(elisa, 'Lista de desejos', false, { code: 87, isDefault: true, entries: some(1001, 1010) })
addList(elisa, 'Minha oficina', true, { code: 88, entries: some(1001, 1003, 1006, 1011, ...many.slice(0, 41)) })
addList(elisa, 'Presentes', false, { code: 89, entries: some(1003) })
addList(elisa, 'Obra antiga', true, { code: 90, isActive: false })
addList(elisa, 'Para depois', true, { code: 91 })
addList(elisa, 'Almoxarifado', true, { code: 92, entries: some(...many.slice(0, 300)) })

/** Every customer has a default list from the start. */
export function getFavoriteLists(customer: number) {
  if (findCustomer(customer) && !all.some(list => list.customer === customer))
    addList(customer, 'Lista de desejos', false, { isDefault: true })
  return all.filter(list => list.customer === customer && list.isActive)
}

export function addToList(list: FavoriteList, product: number) {
  if (!list.entries.some(entry => entry.product === product)) list.entries.push(addEntry(product))
}

const findList = (code: unknown) => all.find(list => list.code === Number(code))

const remove = (entry: Entry | undefined) => {
  const list = all.find(({ entries }) => entry && entries.includes(entry))
  if (list) list.entries = list.entries.filter(each => each !== entry)
  return !!list
}

const findListEntry = (code: unknown) => all.flatMap(({ entries }) => entries).find(({ id }) => id === Number(code))

/** A customer's favourite lists. The cart names its products by their SKU, all others by their code. */
export const lists = new Hono()
  .get('/favoritos/listas/cliente/:customer', c =>
    c.json({ results: getFavoriteLists(Number(c.req.param('customer'))).map(listJson) }),
  )

  .get('/favoritos/listas/cliente/:customer/produto/:product', c => {
    const holds = holder(Number(c.req.param('product')))
    return c.json({
      results: getFavoriteLists(Number(c.req.param('customer'))).map(list => ({ ...listJson(list), naLista: holds(list) })),
    })
  })

  .get('/favoritos/cliente/:customer/produto/:product', c =>
    c.json({
      results: { response: getFavoriteLists(Number(c.req.param('customer'))).some(holder(Number(c.req.param('product')))) },
    }),
  )

  .get('/favoritos/produtos/lista/:list', c => {
    const { entries = [] } = findList(c.req.param('list')) ?? {}
    const [rpp, page] = [Number(c.req.query('rpp') ?? 20), Number(c.req.query('page') ?? 1)]
    return c.json({
      meta: { totalPages: Math.ceil(entries.length / rpp), size: entries.length },
      results: entries.slice((page - 1) * rpp, page * rpp).map(entryJson),
    })
  })

  .get('/favoritos/listas/:list', c => {
    const list = findList(c.req.param('list'))
    return list ? c.json({ results: listJson(list) }) : c.json(refused('Lista não encontrada'), 404)
  })

  .get('/favoritos/listas/:list/compartilhar', c => {
    const list = findList(c.req.param('list'))
    return c.json(list?.isPublic ? accepted(`lista/${list.code}`) : refused('Lista privada'))
  })

  .post('/favoritos/listas', async c => {
    const { codCliente, nomeLista, publico } = await c.req.json()
    const name = parseListName(nomeLista)
    const known = getFavoriteLists(codCliente)
    if (!known.length || !name) return c.json(refused('Lista inválida'))
    if (known.length >= 10) return c.json(refused('Você excedeu o limite de 10 listas'))
    return c.json(accepted(addList(codCliente, name, !!publico).code, 'Lista criada com sucesso'))
  })

  .put('/favoritos/listas/:list', async c => {
    const { nomeLista, publico } = await c.req.json()
    const [list, name] = [findList(c.req.param('list')), parseListName(nomeLista)]
    if (!list || !name) return c.json(refused('Lista inválida'))
    Object.assign(list, { name, isPublic: !!publico })
    return c.json(accepted(undefined, 'Lista atualizada com sucesso'))
  })

  .delete('/favoritos/listas/:list', c => {
    const list = findList(c.req.param('list'))
    if (!list || list.isDefault) return c.json(refused('A lista não pode ser removida'))
    all.splice(all.indexOf(list), 1)
    return c.json(accepted(undefined, 'Lista removida com sucesso'))
  })

  .post('/favoritos/listas/mover-item', async c => {
    const { codItem, codListaDestino } = await c.req.json()
    const [entry, target] = [findListEntry(codItem), findList(codListaDestino)]
    if (!entry || !target) return c.json(refused('Lista de destino inválida'))
    remove(entry)
    addToList(target, entry.product)
    return c.json(accepted(undefined, 'Produto movido'))
  })

  .post('/favoritos/listas/copiar-item', async c => {
    const { codItem, codListaDestino } = await c.req.json()
    const [entry, target] = [findListEntry(codItem), findList(codListaDestino)]
    if (!entry || !target) return c.json(refused('Lista de destino inválida'))
    if (holder(entry.product)(target)) return c.json(refused('O produto já está nesta lista'))
    addToList(target, entry.product)
    return c.json(accepted(undefined, 'Produto copiado'))
  })

  .delete('/favoritos/:entry', c => c.json({ results: { response: remove(findListEntry(c.req.param('entry'))) } }))

  /** The product is in these lists afterwards, and in no other. */
  .post('/favoritos', async c => {
    const { codCliente, codProduto, codLista } = await c.req.json()
    if (!products.some(({ code }) => code === codProduto)) return c.json(refused('Produto não encontrado'))
    const known = getFavoriteLists(codCliente)
    if (!known.length) return c.json(refused('Cliente não encontrado'))
    for (const list of known) {
      if (codLista.includes(list.code)) addToList(list, codProduto)
      else list.entries = list.entries.filter(({ product }) => product !== codProduto)
    }
    return c.json(accepted(undefined, codLista.length ? 'Produto adicionado com sucesso' : 'Produto removido com sucesso'))
  })

  .post('/favoritos/adicao-generica', async c => {
    const { codCliente, codLista, produtos } = await c.req.json()
    const chosen = getFavoriteLists(codCliente).filter(list => codLista.includes(list.code))
    const found = products.filter(({ code, sku }) =>
      produtos.some(({ codProduto }: { codProduto: number }) => codProduto === code || codProduto === sku),
    )
    if (!chosen.length) return c.json(refused('Selecione ao menos uma lista'))
    if (!found.length) return c.json(refused('Produto não encontrado'))
    for (const list of chosen) for (const { code } of found) addToList(list, code)
    return c.json(accepted(undefined, 'Produtos adicionados'))
  })

const holder = (code: number) => (list: FavoriteList) => list.entries.some(({ product }) => product === code)

/** Empty when a list can't be called so. */
function parseListName(value: unknown) {
  const name = String(value ?? '').trim()
  return name.length < 3 ? '' : name
}

const listJson = (list: FavoriteList) => ({
  codLista: list.code,
  nomeLista: list.name,
  dataCriacao: list.createdAt,
  ativo: list.isActive,
  publico: list.isPublic,
  listaDefault: list.isDefault,
  textoUrl: '',
})

function entryJson(entry: Entry) {
  const product = getProduct(entry)
  return {
    codItem: entry.id,
    codProduto: product.code,
    qtd: entry.quantity,
    produto: product.name,
    foto: product.pictures[0],
    tensao: product.voltage,
    precoBoleto: product.cashPrice,
    valorParcela: product.installmentValue,
    qtdeParcelas: product.installmentCount,
    pontosAVista: product.points,
    estoque: product.availability === 'sale' ? product.stock : 0,
    foraDeLinha: product.availability !== 'sale',
    categoria: { codigo: product.category.id },
  }
}
