import { Hono } from 'hono'
import { products } from '../catalogue'
import { addToList, getFavoriteLists } from '../favorites/lists'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

/** What guests brought along when they signed in, by customer code. */
export const importedFavorites = new Map<number, { codProduto: number }[]>()

export const favorites = new Hono().post('/favoritos/adicao-em-massa', async c => {
  const { codCliente, produtos } = await c.req.json()
  if (!findCustomer(codCliente) || !Array.isArray(produtos)) return c.json(refused('Lista inválida'))
  importedFavorites.set(codCliente, [...(importedFavorites.get(codCliente) ?? []), ...produtos])
  const list = getFavoriteLists(codCliente).find(({ isDefault }) => isDefault)!
  // what a guest saved from the cart is named by its SKU
  for (const { code, sku } of products)
    if (produtos.some(({ codProduto }) => codProduto === code || codProduto === sku)) addToList(list, code)
  return c.json(accepted())
})
