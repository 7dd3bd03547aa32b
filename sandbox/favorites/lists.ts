import { Hono } from 'hono'
import { type CatalogueProduct, products } from '../catalogue'
import { findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'

export interface FavoriteList {
  code: number
  customer: number
  name: string
  isPublic: boolean
  isDefault: boolean
  createdAt: string
  products: CatalogueProduct[]
}

const all: FavoriteList[] = []
let lastCode = 9000

/** Every customer has a default list from the start. */
export function listsOf(customer: number) {
  if (findCustomer(customer) && !all.some(list => list.customer === customer)) addList(customer, 'Lista de desejos', false, true)
  return all.filter(list => list.customer === customer)
}

function addList(customer: number, name: string, isPublic: boolean, isDefault = false) {
  const createdAt = new Date().toISOString()
  const list: FavoriteList = { code: ++lastCode, customer, name, isPublic, isDefault, createdAt, products: [] }
  all.push(list)
  return list
}

/** A customer's favourite lists. The cart names its products by their SKU, all others by their code. */
export const lists = new Hono()
  .get('/favoritos/listas/cliente/:customer', c => c.json({ results: listsOf(Number(c.req.param('customer'))).map(listJson) }))

  .post('/favoritos/listas', async c => {
    const { codCliente, nomeLista, publico } = await c.req.json()
    const name = String(nomeLista ?? '').trim()
    const known = listsOf(codCliente)
    if (!known.length || name.length < 3) return c.json(refused('Lista inválida'))
    if (known.length >= 10) return c.json(refused('Você excedeu o limite de 10 listas'))
    return c.json(accepted(addList(codCliente, name, !!publico).code, 'Lista criada com sucesso'))
  })

  .post('/favoritos/adicao-generica', async c => {
    const { codCliente, codLista, produtos } = await c.req.json()
    const chosen = listsOf(codCliente).filter(list => codLista.includes(list.code))
    const found = products.filter(({ code, sku }) =>
      produtos.some(({ codProduto }: { codProduto: number }) => codProduto === code || codProduto === sku),
    )
    if (!chosen.length) return c.json(refused('Selecione ao menos uma lista'))
    if (!found.length) return c.json(refused('Produto não encontrado'))
    for (const list of chosen) list.products = [...new Set([...list.products, ...found])]
    return c.json(accepted(undefined, 'Produtos adicionados'))
  })

const listJson = (list: FavoriteList) => ({
  codLista: list.code,
  nomeLista: list.name,
  dataCriacao: list.createdAt,
  ativo: true,
  publico: list.isPublic,
  listaDefault: list.isDefault,
  textoUrl: '',
})
