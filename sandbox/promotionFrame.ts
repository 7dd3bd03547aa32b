import { Hono } from 'hono'
import { environment } from './environment'
import { sandbox } from './index'

const site = environment.STORE_WEB_ADDRESS!
const page = site + environment.PROMOTION_PAGE

/** Runs in the site's page: hides what the app has itself, and hands links to the store's other pages to the app. */
const script = `
  const site = ${JSON.stringify(`${site}/`)}, page = ${JSON.stringify(page)}
  addEventListener('DOMContentLoaded', () => parent.postMessage({}, '*'))
  addEventListener('click', event => {
    const address = event.target.closest('a[href]')?.href
    if (!address?.startsWith(site) || address === page) return
    event.preventDefault()
    parent.postMessage({ search: decodeURIComponent(address.slice(site.length)) }, '*')
  })`
const style = '#header, #footer { display: none !important } .setHeightJs { height: 0 !important }'
const additions = `<base href="${site}/"><style>${style}</style><script>${script}</script>`

/** A page of others that comes from the app's own address, and may be opened by itself: its scripts can read nothing there. */
export const isolationPolicy = 'sandbox allow-scripts'

const fetchSitePage = () => (new URL(page).host.endsWith('.sandbox') ? sandbox.fetch(new Request(page)) : fetch(page))

/** The promotion's page of the store's site, made fit for a frame of the app. */
export const promotionFrame = new Hono().get('/services/promotion', async c => {
  const answer = await fetchSitePage().catch(() => undefined)
  if (!answer?.ok) return c.text('The store’s site does not answer', 502)
  const html = await answer.text()
  return c.html(
    html.replace(/<head[^>]*>|^/i, head => head + additions),
    200,
    { 'Content-Security-Policy': isolationPolicy },
  )
})
