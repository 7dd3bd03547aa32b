import { Hono } from 'hono'
import { html } from 'hono/html'

type Arrived = { service: string; record: Record<string, unknown> }

/** What the outside services were told, newest first. */
export const arrived: Arrived[] = []

export function keep(service: string, record: Record<string, unknown>) {
  arrived.unshift({ service, record })
  arrived.length = Math.min(arrived.length, 500)
}

export const records = new Hono().post('/:service{events|engagement|commerce|crashes}', async c => {
  for (const record of await c.req.json()) keep(c.req.param('service'), record)
  return c.body(null, 204)
})

/** For the developer: http://localhost:…/sandbox/events */
export const recordsPage = () => html`<!doctype html>
  <html lang="pt-BR">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Eventos</title>
    <style>
      body { margin: 16px; font: 14px/1.4 system-ui, sans-serif; }
      li { margin: 12px 0; }
      pre { margin: 4px 0; white-space: pre-wrap; overflow-wrap: anywhere; color: #444; }
    </style>
    <h1>${arrived.length} eventos</h1>
    <ul>
      ${arrived.map(({ service, record: { time, event, name, error, ...rest } }) => {
        return html`<li><b>${service}: ${event ?? name ?? error}</b> ${time}<pre>${JSON.stringify(rest, null, 2)}</pre></li>`
      })}
    </ul>
  </html>`
