import { Hono } from 'hono'

/** What the app tells about the billets it fetched, the newest last. */
export const billetLog: { codCliente: string; urlBoleto: string; pedido: string; retorno: boolean }[] = []

export const billetLogs = new Hono().post('/boletos', async c => {
  billetLog.push(await c.req.json())
  return c.json({ message: 'ok' })
})
