/*
 * Books, lists, moves, rates and cancels video calls with a specialist. The calls are held in the
 * `meetings` array in memory, so a restart brings back the three examples. Booking and moving
 * first check the contact fields, then pass the wanted time through `parseFreeTime`, which accepts
 * only what `findFreeHours` would offer. As that reads the same array, a booking closes its hour
 * at once. Failures are reported as `status: "false"` in a normal answer, not by an HTTP error.
 */
import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { isEmail } from '../client/customers'
import { wrongField } from '../client/outcomes'
import { isCnpj, isCpf } from '../client/taxIds'
import { formatIsoDay, formatTimestamp, parseTimestamp } from '../clock'

/** A video call with a specialist. The service sends every value as text. */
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
  /** Example: "2026-05-10" */
  data: string
  /**
   * A meeting without a start never blocks an hour, because `isTaken` compares this field.
   */
  inicio?: string
  fim: string
  /** "W" if the call is booked, "A" if the specialist is already in the room. */
  status: 'W' | 'A'
  notes: string | null
  category: string
}

const HALF_HOUR = 30 * 60 * 1000
const DAY = 48 * HALF_HOUR
/**
 * Compared as text with `inicio`, so the hours need two digits on both sides of the colon.
 */
const hours = ['09:00', '09:30', '10:00', '10:30', '11:00', '14:00', '14:30', '15:00', '15:30', '16:00']
/** The service offers this hour but always refuses to book it, as if somebody else had been faster. */
const CONTESTED_HOUR = '16:00'
/**
 * The position gives the id that `/category/all` sends, so a new order would change the ids.
 */
const categories = ['Ferramentas elétricas', 'Solda', 'Jardinagem', 'Máquinas pesadas']

/**
 * Relies on the time standing at characters 11 to 15, as in "2026-05-10 14:00:00", which gives
 * "14:00".
 */
const formatHour = (moment: number) => formatTimestamp(moment).slice(11, 16)

/**
 * The given fields are spread last and win over the defaults, even where their value is undefined.
 */
function createMeeting(fields: Partial<Meeting> & Pick<Meeting, 'idCustomer' | 'customer' | 'data' | 'fim'>): Meeting {
  return {
    idMeet: randomUUID(),
    cpf_cnpj: null,
    mail: '',
    phone: '',
    productId: '000',
    idAttendant: '31',
    attendant: 'Renata Lobo',
    hashRoom: randomUUID(),
    status: 'W',
    notes: null,
    category: categories[0]!,
    ...fields,
  }
}

const ana = { idCustomer: '1001', customer: 'ANA SOUZA' }
/**
 * Read once at load, so the examples' days don't move while the server runs.
 */
const now = Date.now()

const meetings = [
  createMeeting({ ...ana, data: formatIsoDay(now), inicio: formatHour(now), fim: '23:59', status: 'A' }),
  createMeeting({ ...ana, data: formatIsoDay(now + 2 * DAY), inicio: '10:00', fim: '10:30', productId: '1018' }),
  createMeeting({ ...ana, data: formatIsoDay(now + 3 * DAY), fim: '15:30' }),
]

const isTaken = (day: string, hour: string) => meetings.some(({ data, inicio }) => data === day && inicio === hour)

/** Returns the hours of a day that can still be booked. Empty on Sundays, when nobody works. */
function findFreeHours(day: string) {
  // A date without a time is parsed as midnight UTC, so the weekday must be read in UTC too. A
  // local weekday would be a day early west of Greenwich. "2026-05-10" is a Sunday and gives no
  // hours.
  const isSunday = new Date(day).getUTCDay() === 0
  if (isSunday) return []
  // At 10:15 today, 10:00 has gone but 10:30 is still offered.
  return hours.filter(hour => parseTimestamp(`${day}T${hour}`) > new Date() && !isTaken(day, hour))
}

/** Parses a time such as "2027-05-10 14:00:00", with or without milliseconds. Returns undefined if it can't be booked. */
function parseFreeTime(text: unknown) {
  // The seconds must be 00. The pattern has no end mark, which lets milliseconds follow.
  const [, data = '', inicio = ''] = /^(\d{4}-\d\d-\d\d) (\d\d:\d\d):00/.exec(String(text)) ?? []
  // The contested hour is refused here and not in `findFreeHours`, as it has to stay in the
  // offered list.
  const isFree = inicio !== CONTESTED_HOUR && findFreeHours(data).includes(inicio)
  if (!isFree) return
  // Adds to the moment rather than to the text, so 10:30 correctly ends at 11:00.
  return { data, inicio, fim: formatHour(parseTimestamp(`${data}T${inicio}`).getTime() + HALF_HOUR) }
}

const toOutcomeJson = (isDone: boolean, message?: string) => ({ results: { status: String(isDone), message } })
const findMeeting = (id: string) => meetings.find(({ idMeet }) => idMeet === id)

/** Returns the name of a field that contains something else. A customer may have neither a phone nor a tax id. */
function findWrongField({ mail, phone, cpf_cnpj }: Partial<Meeting>) {
  // A missing mail passes, but one that is sent must be valid. Phone and tax id are also skipped
  // when empty.
  if (mail !== undefined && !isEmail(mail)) return 'mail'
  if (phone && !/^\d{10,11}$/.test(phone)) return 'phone'
  if (cpf_cnpj && !isCpf(cpf_cnpj) && !isCnpj(cpf_cnpj)) return 'cpf_cnpj'
}

export const schedules = new Hono()
  .get('/meet/:customer/customer', c => {
    const horarios = meetings.filter(({ idCustomer }) => idCustomer === c.req.param('customer'))
    return c.json({ results: horarios.length ? { horarios, data: null } : null })
  })

  .post('/meet/time', async c => c.json({ results: { horarios: findFreeHours(String((await c.req.json()).data)) } }))

  .get('/category/all', c => c.json({ results: categories.map((description, index) => ({ id: index + 1, description })) }))

  .post('/meet', async c => {
    const body = await c.req.json()
    const { idCustomer, customer, mail, phone, productId, cpf_cnpj, data, category } = body
    const field = findWrongField(body)
    if (field) return c.json(toOutcomeJson(false, wrongField(field)))
    const time = parseFreeTime(data)
    const isValid = idCustomer && customer && categories.includes(category)
    if (!isValid || !time) return c.json(toOutcomeJson(false))
    // Nothing is awaited between the check of the hour and this line, so two requests can't both
    // book it.
    meetings.push(createMeeting({ idCustomer, customer, mail, phone, productId, cpf_cnpj, category, ...time }))
    return c.json(toOutcomeJson(true))
  })

  .put('/meet/:id/update', async c => {
    const body = await c.req.json()
    const { idCustomer, data, category, notes } = body
    const field = findWrongField(body)
    if (field) return c.json(toOutcomeJson(false, wrongField(field)))
    const meeting = findMeeting(c.req.param('id'))
    const time = parseFreeTime(data)
    // Also true if both sides are undefined, which is why the condition below tests `meeting` as
    // well.
    const isOwnMeeting = meeting?.idCustomer === idCustomer
    if (!meeting || !isOwnMeeting || !categories.includes(category) || !time) return c.json(toOutcomeJson(false))
    // Changes the stored meeting in place: its id and room stay, and its former hour becomes free.
    Object.assign(meeting, { category, notes, ...time })
    return c.json(toOutcomeJson(true))
  })

  .put('/meet/:id/rate/customer', async c => {
    const { rateAttendant } = await c.req.json()
    // The test turns its input into text, so 5 and "5" both pass. The rating is checked but not
    // stored.
    const isValid = /^[1-5]$/.test(rateAttendant)
    return c.json(toOutcomeJson(!!findMeeting(c.req.param('id')) && isValid))
  })

  .delete('/meet/:id', c => {
    const meeting = findMeeting(c.req.param('id'))
    // Without this condition, `indexOf` would return -1 for an unknown id and `splice` would
    // remove the last meeting.
    if (meeting) meetings.splice(meetings.indexOf(meeting), 1)
    return c.json(toOutcomeJson(!!meeting))
  })
