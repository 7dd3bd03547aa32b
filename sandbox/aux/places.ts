import { Hono } from 'hono'

/** The telephone numbers that customers can call. */
const places = [
  { title: 'São Paulo', phone: '(11) 4002-0101' },
  { title: 'Campinas', phone: '(19) 4002-0102' },
  { title: 'Demais regiões', phone: '0800 000 0103' },
  { title: 'Televendas', phone: '(11) 4002-0104' },
]

export const telephones = new Hono().get('/places', c => c.json(places))
