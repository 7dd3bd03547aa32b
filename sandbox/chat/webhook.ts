import { Hono } from 'hono'

/** The chat of the store's staff. Another company runs it, so it refuses requests that contain the store's tokens. */
export const chatWebhook = new Hono().post('/avaliacoes', async c => {
  if (c.req.header('authorization') || c.req.header('x-access-token')) return c.text('No credentials here', 400)
  const { type, text } = await c.req.json()
  return type === 'message' && text ? c.text('1') : c.text('Bad payload', 400)
})
