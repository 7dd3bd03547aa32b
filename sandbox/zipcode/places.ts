/*
 * Answers a zip code with the place that the freight code finds, or with 404 if there is none.
 */
import { Hono } from 'hono'
import { findPlace } from '../freight/places'

export const places = new Hono().get('/:zipCode', c => {
  const place = findPlace(c.req.param('zipCode'))
  return place ? c.json(place) : c.json({ message: 'CEP não encontrado' }, 404)
})
