import { Hono } from 'hono'
import { findProduct } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import { getOffer } from './offers'

/** What a whole kit costs, also what is sold out. A product that stands in it twice is bought once. */
export const kitPrice = new Hono().post('/projeto/monteseunegocio/preco', async c => {
  const { products } = await c.req.json()
  const wanted = new Map((products as string[]).map(text => text.split('-').map(Number) as [number, number]))
  const offers = [...wanted].flatMap(([code, quantity]) => {
    const product = findProduct(code)
    return product ? [{ quantity, ...getOffer(product, quantity) }] : []
  })
  if (!offers.length) return c.json({ message: 'Nenhum produto' }, 422)
  const sum = (priceOf: (offer: (typeof offers)[number]) => number) =>
    toCents(offers.reduce((total, offer) => total + priceOf(offer) * offer.quantity, 0))
  const longest = buildInstallments(sum(({ price }) => price)).findLast(({ interestFree }) => interestFree)!
  return c.json({
    results: {
      quantidadeParcelas: longest.count,
      [`precoParcela${longest.count}`]: longest.value,
      precoParcela1: sum(({ cashPrice }) => cashPrice),
    },
  })
})
