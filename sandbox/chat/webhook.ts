import { Hono } from 'hono'

/** A channel of the store's people, at a foreign company: the store's own keys have no business there. */
export const chatWebhook = new Hono().post('/avaliacoes', async c => {
  if (c.req.header('authorization') || c.req.header('x-access-token')) return c.text('No credentials here', 400)
  const { type, text } = await c.req.json()
  return type === 'message' && text ? c.text('1') : c.text('Bad payload', 400)
})
