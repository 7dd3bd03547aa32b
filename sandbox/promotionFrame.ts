import { Hono } from 'hono'
import { environment } from './environment'
import { sandbox } from './index'

const site = environment.STORE_WEB_ADDRESS!
const page = site + environment.PROMOTION_PAGE

/** Runs in the site's page. Tells the app when the page has loaded, and which other pages of the store the customer taps. */
const script = `
  const site = ${JSON.stringify(`${site}/`)}, page = ${JSON.stringify(page)}
  addEventListener('DOMContentLoaded', () => parent.postMessage({}, '*'))
  addEventListener('click', event => {
    const address = event.target.closest('a[href]')?.href
    if (!address?.startsWith(site) || address === page) return
    event.preventDefault()
    parent.postMessage({ search: decodeURIComponent(address.slice(site.length)) }, '*')
  })`
/** Hides the parts of the page that the app has itself. */
const style = '#header, #footer { display: none !important } .setHeightJs { height: 0 !important }'
const additions = `<base href="${site}/"><style>${style}</style><script>${script}</script>`

/**
 * A foreign page that this server passes on has the app's own address. This policy keeps its scripts from reading the
 * app's data, also if somebody opens it outside the frame.
 */
export const isolationPolicy = 'sandbox allow-scripts'

const fetchSitePage = () => (new URL(page).host.endsWith('.sandbox') ? sandbox.fetch(new Request(page)) : fetch(page))

/** Serves the promotion's page of the store's site, changed so that the app can show it in a frame. */
export const promotionFrame = new Hono().get('/services/promotion', async c => {
  const response = await fetchSitePage().catch(() => undefined)
  if (!response?.ok) return c.text('The store’s site does not answer', 502)
  const html = await response.text()
  return c.html(
    html.replace(/<head[^>]*>|^/i, head => head + additions),
    200,
    { 'Content-Security-Policy': isolationPolicy },
  )
})
