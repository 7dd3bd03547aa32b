import { Hono } from 'hono'
import { findProduct } from '../catalogue'
import { accepted, refused } from '../client/outcomes'
import { allowedOf, findCart, putLine } from './carts'

/** The favourites service puts whole lists and kits into a cart, as far as the shop has them. */
export const listToCart = new Hono().post('/favoritos/listas/carrinho', async c => {
  const { checkoutId, codItens, quantidades = [] } = await c.req.json()
  const cart = findCart(checkoutId)
  if (!cart) return c.json(refused('Carrinho não encontrado'), 404)
  const taken = (codItens as number[]).filter((code, i) => {
    const product = findProduct(code)
    const allowed = product ? allowedOf({ product, priceCode: null }) : 0
    return putLine(cart, code, Math.min(quantidades[i] ?? 1, allowed), null, null)
  })
  return c.json(taken.length ? accepted(undefined, 'Produtos adicionados ao carrinho') : refused('Produtos indisponíveis'))
})
