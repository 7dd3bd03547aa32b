import { Hono } from 'hono'

/** Tells whether customers can talk to a specialist about a product: only if it is expensive. Part of the schedules service. */
export const specialists = new Hono().post('/ablelinkv2/showlink', async c => {
  const { price } = await c.req.json()
  return c.json({ results: Number(price) >= 300 })
})
