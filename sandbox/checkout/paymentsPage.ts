import { Hono } from 'hono'
import { html } from 'hono/html'
import { sendBankReply } from './bank'
import { allBankReplies } from './bankReplies'
import { orders } from './orders'
import { currentPoint } from './tracking'

/** The bank by hand: /services/https/payment-status.sandbox/ */
export const paymentsPage = new Hono()
  .get('/', c => c.html(page()))

  .post('/', async c => {
    const { order: id, verdict } = await c.req.parseBody()
    const order = orders.find(order => order.id === Number(id))
    const chosen = allBankReplies[Number(verdict)]
    if (!order || !chosen) return c.notFound()
    sendBankReply(order, chosen)
    return c.html(page())
  })

const page = () => html`<!doctype html>
  <html lang="pt-BR">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Pagamentos</title>
    <style>
      body { margin: 16px; font: 14px/1.4 system-ui, sans-serif; }
      button { margin: 2px; }
    </style>
    <h1>Pagamentos</h1>
    ${orders.slice(0, 20).map(
      order => html`<form method="post">
        <p><b>${order.id}</b> ${order.payment.type}, cliente ${order.customer}: ${currentPoint(order).title}</p>
        <input type="hidden" name="order" value="${order.id}" />
        ${allBankReplies.map(({ status, message }, i) => html`<button name="verdict" value="${i}">${status}: ${message}</button>`)}
      </form>`,
    )}
  </html>`
