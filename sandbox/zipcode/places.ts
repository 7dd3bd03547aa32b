import { Hono } from 'hono'
import { placeOf } from '../freight/places'

/** Where a postal code lies. */
export const places = new Hono().get('/:zipCode', c => {
  const place = placeOf(c.req.param('zipCode'))
  return place ? c.json(place) : c.json({ message: 'CEP não encontrado' }, 404)
})
