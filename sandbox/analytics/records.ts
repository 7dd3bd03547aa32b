/*
 * Collects what the app reports and shows it to developers. Records arrive over HTTP or through
 * `addRecord`, and both ways end in the same array, which `recordsPage` reads anew for each view.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'

type ReceivedRecord = { service: string; record: Record<string, unknown> }

/** What the app has sent to the analytics and the recommendation services, newest first. */
export const receivedRecords: ReceivedRecord[] = []

export function addRecord(service: string, record: Record<string, unknown>) {
  receivedRecords.unshift({ service, record })
  // Keeps the newest 500: with 501 records the oldest is cut off, with 3 the length stays 3. The
  // array is changed in place because others import it.
  receivedRecords.length = Math.min(receivedRecords.length, 500)
}

export const records = new Hono().post('/:service{events|engagement|commerce|crashes}', async c => {
  // The body must be a list. Its last record ends up first.
  for (const record of await c.req.json()) addRecord(c.req.param('service'), record)
  return c.body(null, 204)
})

/** Shows the received records to developers, at /sandbox/events. */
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
    <h1>${receivedRecords.length} eventos</h1>
    <ul>
      ${receivedRecords.map(({ service, record: { time, event, name, error, ...rest } }) => {
        return html`<li><b>${service}: ${event ?? name ?? error}</b> ${time}<pre>${JSON.stringify(rest, null, 2)}</pre></li>`
      })}
    </ul>
  </html>`
