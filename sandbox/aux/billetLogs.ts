import { Hono } from 'hono'

/** The app reports here whether it could load a billet. The newest report is the last. */
export const billetLog: { codCliente: string; urlBoleto: string; pedido: string; retorno: boolean }[] = []

export const billetLogs = new Hono().post('/boletos', async c => {
  billetLog.push(await c.req.json())
  return c.json({ message: 'ok' })
})
