/*
 * Keeps a copy of each phone's cart in memory. The phone must post its cart before it can put
 * items into it or read it: until then both answer 404.
 */
import { Hono } from 'hono'

/** The cart that each phone used last, by the phone's push token. */
const carts = new Map<string, { cartId: string; items: { productId: number }[] }>()

export const savedCarts = new Hono()
  .post('/carts', async c => {
    const { tokenClient, cartId } = await c.req.json()
    if (!tokenClient) return c.json({ message: 'Token inválido' }, 400)
    // Posting again for the same token replaces the entry, so its items are emptied until the next
    // `put`.
    carts.set(tokenClient, { cartId: String(cartId), items: [] })
    return c.json({ message: 'ok' })
  })

  .put('/carts/:token/items', async c => {
    const cart = carts.get(c.req.param('token'))
    if (!cart) return c.json({ message: 'Carrinho não encontrado' }, 404)
    cart.items = (await c.req.json()).items
    return c.json({ message: 'ok' })
  })

  .get('/carts/:token', c => {
    const cart = carts.get(c.req.param('token'))
    return cart ? c.json(cart) : c.json({ message: 'Carrinho não encontrado' }, 404)
  })

  .delete('/carts/:token', c => {
    carts.delete(c.req.param('token'))
    return c.json({ message: 'ok' })
  })
