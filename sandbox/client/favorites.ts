import { Hono } from 'hono'
import { products } from '../catalogue'
import { findWrongPrice } from '../favorites/findWrongPrice'
import { addToList, getFavoriteLists } from '../favorites/lists'
import { findCustomer } from './customers'
import { accepted, refused, wrongField } from './outcomes'

/** The favourites that customers had saved on the phone before they signed in, by customer code. */
export const importedFavorites = new Map<number, { codProduto: number }[]>()

export const favorites = new Hono().post('/favoritos/adicao-em-massa', async c => {
  const { codCliente, produtos } = await c.req.json()
  if (!findCustomer(codCliente) || !Array.isArray(produtos)) return c.json(refused('Lista inválida'))
  const wrongPrice = produtos.map(findWrongPrice).find(Boolean)
  if (wrongPrice) return c.json(refused(wrongField(wrongPrice)))
  importedFavorites.set(codCliente, [...(importedFavorites.get(codCliente) ?? []), ...produtos])
  const list = getFavoriteLists(codCliente).find(({ isDefault }) => isDefault)!
  for (const { code, sku } of products) {
    // the app sends the SKU of a product that was saved from the cart, and the code of any other product
    const isImported = produtos.some(({ codProduto }) => codProduto === code || codProduto === sku)
    if (isImported) addToList(list, code)
  }
  return c.json(accepted())
})
