import { Hono } from 'hono'
import { accepted, refused } from '../client/outcomes'
import { findEntry, getProduct } from '../favorites/entries'
import { findCart, getPurchaseLimit, putLine } from './carts'

/**
 * The favourites service puts whole lists and kits into a cart, as far as the shop has them. What is there already keeps
 * its warranty, its price and the greater quantity.
 */
export const listToCart = new Hono().post('/favoritos/listas/carrinho', async c => {
  const { checkoutId, codItens, quantidades = [] } = await c.req.json()
  const cart = findCart(checkoutId)
  if (!cart) return c.json(refused('Carrinho não encontrado'), 404)
  const taken = (codItens as number[]).filter((code, i) => {
    const entry = findEntry(code)
    if (!entry) return false
    const product = getProduct(entry)
    const { quantity = 0, warrantyId = null, priceCode = null } = cart.lines.find(line => line.product === product) ?? {}
    const wanted = Math.max(quantity, quantidades[i] ?? entry.quantity)
    return putLine(cart, product.code, Math.min(wanted, getPurchaseLimit({ product, priceCode })), warrantyId, priceCode)
  })
  return c.json(taken.length ? accepted(undefined, 'Produtos adicionados ao carrinho') : refused('Produtos indisponíveis'))
})
