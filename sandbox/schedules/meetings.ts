import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { formatIsoDay, formatTimestamp, parseTimestamp } from '../clock'

/** A talk by video with a specialist; the service writes every value as a text. */
interface Meeting {
  idMeet: string
  idCustomer: string
  cpf_cnpj: string | null
  customer: string
  mail: string
  phone: string
  productId: string
  idAttendant: string
  attendant: string
  hashRoom: string
  /** yyyy-MM-dd */
  data: string
  inicio?: string
  fim: string
  /** "W": booked; "A": the specialist is in the room. */
  status: 'W' | 'A'
  notes: string | null
  category: string
}

const DAY = 24 * 60 * 60 * 1000
const hours = ['09:00', '09:30', '10:00', '10:30', '11:00', '14:00', '14:30', '15:00', '15:30', '16:00']
/** Somebody else always books it first. */
const CONTESTED = '16:00'
const categories = ['Ferramentas elétricas', 'Solda', 'Jardinagem', 'Máquinas pesadas']

const formatHour = (moment: number) => formatTimestamp(moment).slice(11, 16)

function meeting(known: Partial<Meeting> & Pick<Meeting, 'idCustomer' | 'customer' | 'data' | 'fim'>): Meeting {
  return {
    ...{ idMeet: randomUUID(), cpf_cnpj: null, mail: '', phone: '', productId: '000', notes: null, category: categories[0]! },
    ...{ idAttendant: '31', attendant: 'Renata Lobo', hashRoom: randomUUID(), status: 'W' },
    ...known,
  }
}

const ana = { idCustomer: '1001', customer: 'ANA SOUZA' }
const now = Date.now()

const meetings = [
  meeting({ ...ana, data: formatIsoDay(now), inicio: formatHour(now), fim: '23:59', status: 'A' }),
  meeting({ ...ana, data: formatIsoDay(now + 2 * DAY), inicio: '10:00', fim: '10:30', productId: '1018' }),
  meeting({ ...ana, data: formatIsoDay(now + 3 * DAY), fim: '15:30' }),
]

const isTaken = (day: string, hour: string) => meetings.some(({ data, inicio }) => data === day && inicio === hour)

/** Nobody works on Sundays. */
const freeHours = (day: string) =>
  hours.filter(hour => new Date(day).getUTCDay() && parseTimestamp(`${day}T${hour}`) > new Date() && !isTaken(day, hour))

/** "2027-05-10 14:00:00", with or without milliseconds; none when that time can't be had. */
function parseFreeTime(text: unknown) {
  const [, data = '', inicio = ''] = /^(\d{4}-\d\d-\d\d) (\d\d:\d\d):00/.exec(String(text)) ?? []
  if (inicio === CONTESTED || !freeHours(data).includes(inicio)) return
  return { data, inicio, fim: formatHour(parseTimestamp(`${data}T${inicio}`).getTime() + DAY / 48) }
}

const outcome = (isDone: boolean) => ({ results: { status: String(isDone) } })
const find = (id: string) => meetings.find(({ idMeet }) => idMeet === id)

export const schedules = new Hono()
  .get('/meet/:customer/customer', c => {
    const horarios = meetings.filter(({ idCustomer }) => idCustomer === c.req.param('customer'))
    return c.json({ results: horarios.length ? { horarios, data: null } : null })
  })

  .post('/meet/time', async c => c.json({ results: { horarios: freeHours(String((await c.req.json()).data)) } }))

  .get('/category/all', c => c.json({ results: categories.map((description, i) => ({ id: i + 1, description })) }))

  .post('/meet', async c => {
    const { idCustomer, customer, mail, phone, productId, cpf_cnpj, data, category } = await c.req.json()
    const time = parseFreeTime(data)
    if (!idCustomer || !customer || !categories.includes(category) || !time) return c.json(outcome(false))
    meetings.push(meeting({ idCustomer, customer, mail, phone, productId, cpf_cnpj, category, ...time }))
    return c.json(outcome(true))
  })

  .put('/meet/:id/update', async c => {
    const { idCustomer, data, category, notes } = await c.req.json()
    const found = find(c.req.param('id'))
    const time = parseFreeTime(data)
    if (!found || found.idCustomer !== idCustomer || !categories.includes(category) || !time) return c.json(outcome(false))
    Object.assign(found, { category, notes, ...time })
    return c.json(outcome(true))
  })

  .put('/meet/:id/rate/customer', async c => {
    const { rateAttendant } = await c.req.json()
    return c.json(outcome(!!find(c.req.param('id')) && /^[1-5]$/.test(rateAttendant)))
  })

  .delete('/meet/:id', c => {
    const found = find(c.req.param('id'))
    if (found) meetings.splice(meetings.indexOf(found), 1)
    return c.json(outcome(!!found))
  })
