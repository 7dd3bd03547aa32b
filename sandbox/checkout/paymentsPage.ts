/*
 * Renders the newest orders as HTML forms and passes the reply behind a clicked button to
 * `sendBankReply`. A button carries only the position of its reply in `allBankReplies`, so the
 * page and the POST handler have to index the same list. After a POST the page is built anew from
 * `orders`.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { sendBankReply } from './bank'
import { allBankReplies } from './bankReplies'
import { orders } from './orders'
import { getCurrentPoint } from './tracking'

/** A page where a developer sends any reply of the bank by hand: /services/https/payment-status.sandbox/ */
export const paymentsPage = new Hono()
  .get('/', c => c.html(page()))

  .post('/', async c => {
    const { order: id, reply: index } = await c.req.parseBody()
    const order = orders.find(order => order.id === Number(id))
    // A missing or non-numeric index becomes NaN and finds no reply, so it ends in the 404 below,
    // as an unknown order does.
    const reply = allBankReplies[Number(index)]
    if (!order || !reply) return c.notFound()
    sendBankReply(order, reply)
    return c.html(page())
  })

/** Shows the 20 newest orders, each with a button for every reply. */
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
        <p><b>${order.id}</b> ${order.payment.type}, cliente ${order.customer}: ${getCurrentPoint(order).title}</p>
        <input type="hidden" name="order" value="${order.id}" />
        ${allBankReplies.map(({ status, message }, i) => html`<button name="reply" value="${i}">${status}: ${message}</button>`)}
      </form>`,
    )}
  </html>`
