import { Hono } from 'hono'

/** The feedback that customers have sent about the app, the newest last. */
export const feedbackLog: Record<string, string>[] = []

export const feedbacks = new Hono().post('/feedbacks', async c => {
  const feedback = await c.req.json()
  if (!feedback.codCli || !/^[1-5]$/.test(feedback.rate) || !feedback.category)
    return c.json({ message: 'Avaliação inválida' }, 400)
  feedbackLog.push(feedback)
  return c.json({ message: 'ok' })
})
