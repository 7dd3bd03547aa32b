import { Hono } from 'hono'
import { accepted, refused } from '../client/outcomes'
import { findEntry, getProduct } from '../favorites/entries'
import { findCart, getPurchaseLimit, putLine } from './carts'

/**
 * Adds a whole favourite list or kit to a cart, except for products that are sold out. A product that is in the cart
 * already keeps its warranty and its exclusive price, and gets the larger of both quantities.
 */
export const listToCart = new Hono().post('/favoritos/listas/carrinho', async c => {
  const { checkoutId, codItens, quantidades = [] } = await c.req.json()
  const cart = findCart(checkoutId)
  if (!cart) return c.json(refused('Carrinho não encontrado'), 404)
  const addedItems = (codItens as number[]).filter((code, i) => {
    const entry = findEntry(code)
    if (!entry) return false
    const product = getProduct(entry)
    const { quantity = 0, warrantyId = null, priceCode = null } = cart.lines.find(line => line.product === product) ?? {}
    const wantedQuantity = Math.max(quantity, quantidades[i] ?? entry.quantity)
    const possibleQuantity = Math.min(wantedQuantity, getPurchaseLimit({ product, priceCode }))
    return putLine(cart, product.code, possibleQuantity, warrantyId, priceCode)
  })
  return c.json(addedItems.length ? accepted(undefined, 'Produtos adicionados ao carrinho') : refused('Produtos indisponíveis'))
})
