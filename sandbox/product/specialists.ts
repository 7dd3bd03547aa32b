import { Hono } from 'hono'

/** Belongs to the service of the schedules: specialists talk about the dearer products. */
export const specialists = new Hono().post('/ablelinkv2/showlink', async c => {
  const { price } = await c.req.json()
  return c.json({ results: Number(price) >= 300 })
})
