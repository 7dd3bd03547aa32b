import { Hono } from 'hono'
import { findProduct } from '../catalogue'
import { buildInstallments, toCents } from '../catalogue/prices'
import { getOffer } from './offers'

/**
 * Returns the price of a whole kit, including its sold-out products. A request names products and quantities as "1001-2".
 * If it names a product twice, only the last quantity counts.
 */
export const kitPrice = new Hono().post('/projeto/monteseunegocio/preco', async c => {
  const { products } = await c.req.json()
  const quantities = new Map((products as string[]).map(text => text.split('-').map(Number) as [number, number]))
  const offers = [...quantities].flatMap(([code, quantity]) => {
    const product = findProduct(code)
    return product ? [{ quantity, ...getOffer(product, quantity) }] : []
  })
  if (!offers.length) return c.json({ message: 'Nenhum produto' }, 422)
  const getTotal = (getPrice: (offer: (typeof offers)[number]) => number) =>
    toCents(offers.reduce((total, offer) => total + getPrice(offer) * offer.quantity, 0))
  const longest = buildInstallments(getTotal(({ price }) => price)).findLast(({ interestFree }) => interestFree)!
  return c.json({
    results: {
      quantidadeParcelas: longest.count,
      [`precoParcela${longest.count}`]: longest.value,
      precoParcela1: getTotal(({ cashPrice }) => cashPrice),
    },
  })
})
