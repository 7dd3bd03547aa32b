/*
 * Keeps the customers' favourite lists in memory and serves the requests that read, change and
 * share them. Handlers find a customer's lists with `getFavoriteLists`, or one list by its code
 * with `findList`, and change the found objects in place. Products get into existing lists through
 * `addToList`, which keeps each product at most once per list. Refusals are sent before anything
 * is added, moved or removed.
 */
import { Hono } from 'hono'
import { products } from '../catalogue'
import { findCustomer } from '../client/customers'
import { accepted, refused, wrongField } from '../client/outcomes'
import { addEntry, type Entry, getProduct } from './entries'
import { findWrongPrice } from './findWrongPrice'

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

const allLists: FavoriteList[] = []
let lastCode = 9000

/**
 * `otherFields` comes last and so can replace any field, even the code. The counter rises all the
 * same: the six lists below use up 9001 to 9006, and the next new list gets 9007.
 */
function addList(customer: number, name: string, isPublic: boolean, otherFields: Partial<FavoriteList> = {}) {
  const list: FavoriteList = {
    code: ++lastCode,
    customer,
    name,
    isPublic,
    isDefault: false,
    isActive: true,
    createdAt: new Date().toISOString(),
    entries: [],
    ...otherFields,
  }
  allLists.push(list)
  return list
}

const elisa = 1006
/**
 * `addEntry` can't be passed to `map` directly: it would take the index as the quantity, and the
 * first entry would have 0 units.
 */
const createEntries = (...codes: number[]) => codes.map(code => addEntry(code))
const manyCodes = products.filter(({ availability, code }) => availability === 'sale' && code > 1030).map(({ code }) => code)
addList(elisa, 'Lista de desejos', false, { code: 87, isDefault: true, entries: createEntries(1001, 1010) })
// Up to 45 entries, which fill three pages of the default size: 20, 20 and 5.
addList(elisa, 'Minha oficina', true, { code: 88, entries: createEntries(1001, 1003, 1006, 1011, ...manyCodes.slice(0, 41)) })
addList(elisa, 'Presentes', false, { code: 89, entries: createEntries(1003) })
addList(elisa, 'Obra antiga', true, { code: 90, isActive: false })
addList(elisa, 'Para depois', true, { code: 91 })
addList(elisa, 'Almoxarifado', true, { code: 92, entries: createEntries(...manyCodes.slice(0, 300)) })

/** Returns a customer's active lists. Creates their default list first if they have no list at all. */
export function getFavoriteLists(customer: number) {
  // Inactive lists count here too, so a customer who has only those gets no new default list. For
  // an unknown customer the result is empty, which the handlers below use to refuse the request.
  const hasLists = allLists.some(list => list.customer === customer)
  if (findCustomer(customer) && !hasLists) addList(customer, 'Lista de desejos', false, { isDefault: true })
  return allLists.filter(list => list.customer === customer && list.isActive)
}

/**
 * Does nothing if the product is there already, so its entry keeps its id. Otherwise the product
 * gets a new entry with one unit.
 */
export function addToList(list: FavoriteList, product: number) {
  if (!list.entries.some(entry => entry.product === product)) list.entries.push(addEntry(product))
}

/**
 * Accepts the text from a path as well as a number from a body. It searches the lists of all
 * customers, including inactive ones.
 */
const findList = (code: unknown) => allLists.find(list => list.code === Number(code))

/** Returns whether the entry was in a list. */
function removeFromList(entry: Entry | undefined) {
  // Without an entry no list matches, so callers can pass on the result of a failed search.
  const list = allLists.find(({ entries }) => entry && entries.includes(entry))
  if (list) list.entries = list.entries.filter(other => other !== entry)
  return !!list
}

/**
 * Entries of kits are never found here, although their ids come from the same counter.
 */
const findListEntry = (code: unknown) => allLists.flatMap(({ entries }) => entries).find(({ id }) => id === Number(code))

const hasProduct = (list: FavoriteList, code: number) => list.entries.some(({ product }) => product === code)

export const lists = new Hono()
  .get('/favoritos/listas/cliente/:customer', c =>
    c.json({ results: getFavoriteLists(Number(c.req.param('customer'))).map(toListJson) }),
  )

  .get('/favoritos/listas/cliente/:customer/produto/:product', c => {
    const product = Number(c.req.param('product'))
    const customerLists = getFavoriteLists(Number(c.req.param('customer')))
    return c.json({ results: customerLists.map(list => ({ ...toListJson(list), naLista: hasProduct(list, product) })) })
  })

  .get('/favoritos/cliente/:customer/produto/:product', c => {
    const product = Number(c.req.param('product'))
    const customerLists = getFavoriteLists(Number(c.req.param('customer')))
    return c.json({ results: { response: customerLists.some(list => hasProduct(list, product)) } })
  })

  .get('/favoritos/produtos/lista/:list', c => {
    // An unknown list is answered like an empty one, with a size and a page count of 0. Pages
    // count from 1: page 2 with 20 per page takes the entries at positions 20 to 39.
    const { entries = [] } = findList(c.req.param('list')) ?? {}
    const [rpp, page] = [Number(c.req.query('rpp') ?? 20), Number(c.req.query('page') ?? 1)]
    return c.json({
      meta: { totalPages: Math.ceil(entries.length / rpp), size: entries.length },
      results: entries.slice((page - 1) * rpp, page * rpp).map(toEntryJson),
    })
  })

  .get('/favoritos/listas/:list', c => {
    const list = findList(c.req.param('list'))
    return list ? c.json({ results: toListJson(list) }) : c.json(refused('Lista não encontrada'), 404)
  })

  .get('/favoritos/listas/:list/compartilhar', c => {
    const list = findList(c.req.param('list'))
    return c.json(list?.isPublic ? accepted(`lista/${list.code}`) : refused('Lista privada'))
  })

  .post('/favoritos/listas', async c => {
    const { codCliente, nomeLista, publico } = await c.req.json()
    const name = parseListName(nomeLista)
    const customerLists = getFavoriteLists(codCliente)
    if (!customerLists.length || !name) return c.json(refused('Lista inválida'))
    // Only active lists count, the default one included. With nine, a tenth can still be created.
    if (customerLists.length >= 10) return c.json(refused('Você excedeu o limite de 10 listas'))
    return c.json(accepted(addList(codCliente, name, !!publico).code, 'Lista criada com sucesso'))
  })

  .put('/favoritos/listas/:list', async c => {
    const { nomeLista, publico } = await c.req.json()
    const [list, name] = [findList(c.req.param('list')), parseListName(nomeLista)]
    if (!list || !name) return c.json(refused('Lista inválida'))
    // Both fields are overwritten, so a request without `publico` makes the list private.
    Object.assign(list, { name, isPublic: !!publico })
    return c.json(accepted(undefined, 'Lista atualizada com sucesso'))
  })

  .delete('/favoritos/listas/:list', c => {
    const list = findList(c.req.param('list'))
    if (!list || list.isDefault) return c.json(refused('A lista não pode ser removida'))
    allLists.splice(allLists.indexOf(list), 1)
    return c.json(accepted(undefined, 'Lista removida com sucesso'))
  })

  .post('/favoritos/listas/mover-item', async c => {
    const { codItem, codListaDestino } = await c.req.json()
    const [entry, target] = [findListEntry(codItem), findList(codListaDestino)]
    if (!entry || !target) return c.json(refused('Lista de destino inválida'))
    // The removal must come first. If the target is the entry's own list, `addToList` would
    // otherwise find the product there and add nothing, and the removal would then lose it. The
    // moved product has a new entry id. If another target already has the product, that list's
    // entry stays as it is.
    removeFromList(entry)
    addToList(target, entry.product)
    return c.json(accepted(undefined, 'Produto movido'))
  })

  .post('/favoritos/listas/copiar-item', async c => {
    const { codItem, codListaDestino } = await c.req.json()
    const [entry, target] = [findListEntry(codItem), findList(codListaDestino)]
    if (!entry || !target) return c.json(refused('Lista de destino inválida'))
    // `addToList` would skip a duplicate silently, so this check is what lets the customer know.
    if (hasProduct(target, entry.product)) return c.json(refused('O produto já está nesta lista'))
    addToList(target, entry.product)
    return c.json(accepted(undefined, 'Produto copiado'))
  })

  .delete('/favoritos/:entry', c => c.json({ results: { response: removeFromList(findListEntry(c.req.param('entry'))) } }))

  // Adds a product to the lists in `codLista`, and removes it from the customer's other lists.
  .post('/favoritos', async c => {
    const { codCliente, codProduto, codLista, ...prices } = await c.req.json()
    if (!products.some(({ code }) => code === codProduto)) return c.json(refused('Produto não encontrado'))
    // A list price of 100 with a sale price of 120 is refused as `precoTabela`. A missing price
    // passes, because comparisons with undefined are false.
    const wrongPrice = findWrongPrice(prices)
    if (wrongPrice) return c.json(refused(wrongField(wrongPrice)))
    const customerLists = getFavoriteLists(codCliente)
    if (!customerLists.length) return c.json(refused('Cliente não encontrado'))
    // `codLista` is the complete new selection among the active lists. With `[88]`, product 1001
    // keeps its entry in list 88 and disappears from 87. An empty array removes it from all of
    // them.
    for (const list of customerLists) {
      if (codLista.includes(list.code)) addToList(list, codProduto)
      else list.entries = list.entries.filter(({ product }) => product !== codProduto)
    }
    return c.json(accepted(undefined, codLista.length ? 'Produto adicionado com sucesso' : 'Produto removido com sucesso'))
  })

  // Adds several products to several lists. The app sends the SKU of a product in the cart, and the code of any other product.
  .post('/favoritos/adicao-generica', async c => {
    const { codCliente, codLista, produtos } = await c.req.json()
    // Codes of inactive lists or of other customers' lists are ignored, and lists that aren't
    // named stay unchanged.
    const targetLists = getFavoriteLists(codCliente).filter(list => codLista.includes(list.code))
    // Unknown products are dropped as long as one is known. A number that was one product's code
    // and another's SKU would add both.
    const newProducts = products.filter(({ code, sku }) =>
      produtos.some(({ codProduto }: { codProduto: number }) => codProduto === code || codProduto === sku),
    )
    if (!targetLists.length) return c.json(refused('Selecione ao menos uma lista'))
    if (!newProducts.length) return c.json(refused('Produto não encontrado'))
    // One wrong price refuses the whole request, before any list has changed.
    const wrongPrice = produtos.map(findWrongPrice).find(Boolean)
    if (wrongPrice) return c.json(refused(wrongField(wrongPrice)))
    for (const list of targetLists) for (const { code } of newProducts) addToList(list, code)
    return c.json(accepted(undefined, 'Produtos adicionados'))
  })

/** Returns an empty text if the name is too short. */
function parseListName(value: unknown) {
  // Spaces at the ends don't count: ' ab ' has two characters and is refused. A missing name
  // becomes empty too.
  const name = String(value ?? '').trim()
  return name.length < 3 ? '' : name
}

const toListJson = (list: FavoriteList) => ({
  codLista: list.code,
  nomeLista: list.name,
  dataCriacao: list.createdAt,
  ativo: list.isActive,
  publico: list.isPublic,
  listaDefault: list.isDefault,
  textoUrl: '',
})

/**
 * A product that is no longer for sale stays in the list, but is shown with a stock of 0 and as
 * `foraDeLinha`. One that is for sale but sold out has only the stock of 0.
 */
function toEntryJson(entry: Entry) {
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
