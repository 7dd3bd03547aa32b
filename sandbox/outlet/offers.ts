/*
 * Serves the outlet as a paged JSON list. Each request builds the list again from the catalogue
 * and asks `getOffer` for the prices, so an offer is missing from the next response once its time
 * is up. Sorting comes before the page is cut out, so the order holds across pages.
 */
import { Hono } from 'hono'
import { products } from '../catalogue'
import { formatDayAndTime } from '../clock'
import { getOffer } from '../product/offers'

const orders: Record<string, 1 | -1> = { precoVendaAsc: 1, precoVendaDesc: -1 }

/** Returns the products of the outlet whose special price is still valid. */
function findOpenOffers() {
  return products.flatMap(product => {
    const { exclusivePrice, availability, stock } = product
    const isInOutlet = exclusivePrice?.outlet && availability === 'sale' && stock > 0
    if (!isInOutlet) return []
    const { isExclusive, ends, cashPrice, price } = getOffer(product, 1, exclusivePrice.code)
    // The code passed above is the product's own, so only an offer that has ended stops here.
    if (!isExclusive) return []
    return {
      hashPpl: exclusivePrice.code,
      codProduto: product.code,
      produto: product.name,
      dataLimite: formatDayAndTime(ends),
      imagem1: product.pictures[0],
      precoSite: product.cashPrice,
      precoVenda: price,
      precoVendaVista: cashPrice,
      porcentagemDesconto: exclusivePrice.percent,
      quantidadeDisponivel: Math.min(exclusivePrice.available, stock),
    }
  })
}

export const outletOffers = new Hono().get('/produto-api/api/produtos/outlet', c => {
  const [page, rpp] = [Number(c.req.query('page')) || 1, Number(c.req.query('rpp')) || 20]
  const order = orders[c.req.query('orderBy') ?? '']
  const offers = findOpenOffers()
  if (order) offers.sort((one, other) => order * (one.precoVendaVista - other.precoVendaVista))
  // Page 2 with 20 per page takes the offers at index 20 to 39.
  const results = offers.slice((page - 1) * rpp, page * rpp)
  return c.json({ meta: { totalpages: Math.ceil(offers.length / rpp), rpp, page }, results })
})
