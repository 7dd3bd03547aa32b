/*
 * Keeps the service desk's tickets in memory and answers the calls that create, read and change
 * them. Tickets enter through `openIncident`, whether they come from a request or from the earlier
 * tickets loaded at the end. Messages and files are then added by helpers that the routes share.
 * Ticket data lives in `incidents`, while the content of files lives apart in `files`, linked by
 * the file's id. Responses with a ticket leave out its messages and files.
 */
import { Hono } from 'hono'
import { formatIsoDay } from '../clock'
import { findContact } from './contacts'
import { createEarlierIncidents } from './earlierIncidents'

/** A ticket. Its fields have the names that the service desk uses in queries and responses. */
export interface Incident {
  id: number
  /** The ticket number that customers see. */
  lookupName: string
  subject: string
  primaryContact: { contact: Named }
  statusWithType: { status: Named }
  queue: { lookupName: string }
  category: Named
  createdTime: string
  updatedTime: string
  /**
   * Set while the status is 2 and null otherwise.
   */
  closedTime: string | null
  initialResponseDueTime: string
  customFields: { c: Record<string, unknown>; co: { incident_parent: Named | null } }
  threads: Thread[]
  fileAttachments: { id: number; fileName: string; createdTime: string }[]
}

interface Named {
  id: number
  lookupName: string
}

/** A message in a ticket. */
interface Thread {
  id: number
  createdTime: string
  /** 2 if the store has written the message, 3 if the customer has. */
  entryType: { id: number }
  contact: Named | null
  /**
   * Either this or `contact` is set, never both: the account for the store's messages, the contact
   * for the customer's.
   */
  account: { lookupName: string } | null
  text: string
}

/**
 * Also the list of statuses that a change may set. An id that isn't here is refused.
 */
const statuses: Record<number, string> = {
  1: 'Novo',
  2: 'Resolvido',
  3: 'Aguardando Cliente',
  8: 'Em Andamento',
  108: 'Aberto',
}
const categories: Record<number, string> = {
  104: 'Monte seu negócio',
  143: 'Reclamação',
  193: 'Dúvida',
  284: 'Autoatendimento',
  731: 'Cancelamento',
  736: 'Problemas na entrega',
}

const HOUR = 3_600_000
/**
 * Tickets, messages and files share this counter, so ticket ids have gaps. The first ticket gets
 * 880101, and if it opens with two messages, they get 880102 and 880103.
 */
let lastId = 880_100
const nextId = () => ++lastId

export const incidents: Incident[] = []
/**
 * The decoded content by file id. Tickets hold just the name and time of a file.
 */
const files = new Map<number, Buffer>()

/**
 * Only the subject, the contact and the texts are required. `openIncident` fills in the rest:
 * category 284, status 1, and now as the time.
 */
interface NewIncident {
  subject: string
  contact: number
  texts: { text: string; operator?: string }[]
  category?: number
  status?: number
  hoursAgo?: number
  fields?: Record<string, unknown>
  parent?: Named
  attachments?: { fileName: string; data: string }[]
}

/** Returns undefined if the contact doesn't exist. */
export function openIncident({ subject, contact: contactId, texts, category = 284, status = 1, ...optional }: NewIncident) {
  // Comes before anything is stored, so an unknown contact uses up no id and leaves no partial
  // ticket.
  const contact = findContact(contactId)
  if (!contact) return
  const { hoursAgo = 0, fields = {}, parent = null, attachments = [] } = optional
  const time = new Date(Date.now() - hoursAgo * HOUR)
  const createdTime = time.toISOString()
  const id = nextId()
  // `lookupName` joins the short day and the id: the day 2031-04-09 and the id 880101 give
  // "310409-880101". `pedido` starts as null and is overwritten by `fields`, so the key exists
  // even for tickets without an order.
  const incident: Incident = {
    id,
    subject,
    createdTime,
    updatedTime: createdTime,
    lookupName: `${formatIsoDay(time).slice(2).replaceAll('-', '')}-${String(id).padStart(6, '0')}`,
    primaryContact: { contact: { id: contactId, lookupName: contact.lookupName } },
    statusWithType: { status: { id: status, lookupName: statuses[status]! } },
    queue: { lookupName: 'Atendimento App' },
    category: { id: category, lookupName: categories[category] ?? 'Atendimento' },
    closedTime: status === 2 ? createdTime : null,
    initialResponseDueTime: new Date(time.getTime() + 24 * HOUR).toISOString(),
    customFields: { c: { pedido: null, ...fields }, co: { incident_parent: parent } },
    threads: [],
    fileAttachments: [],
  }
  for (const { text, operator } of texts) addMessage(incident, text, operator)
  for (const { fileName, data } of attachments) attachFile(incident, fileName, data)
  // set again, because each new message sets it to now
  incident.updatedTime = createdTime
  // Keeps the most recently opened ticket first.
  incidents.unshift(incident)
  return incident
}

/** Adds a message of the customer or, if there is an `operator`, of the store. */
function addMessage(incident: Incident, text: string, operator?: string) {
  const now = new Date().toISOString()
  incident.threads.push({
    id: nextId(),
    createdTime: now,
    entryType: { id: operator ? 2 : 3 },
    contact: operator ? null : incident.primaryContact.contact,
    account: operator ? { lookupName: operator } : null,
    // the service desk treats the text as HTML, so line breaks become spaces
    text: text.replace(/\s+/g, ' ').replaceAll('<br>', '<br />'),
  })
  // Callers that need another time must set it after adding their messages.
  incident.updatedTime = now
}

/**
 * Expects the data as base64. It stores the content before it lists the file, so a listed file can
 * be downloaded.
 */
function attachFile(incident: Incident, fileName: string, data: string) {
  const id = nextId()
  files.set(id, Buffer.from(data, 'base64'))
  incident.fileAttachments.push({ id, fileName, createdTime: new Date().toISOString() })
}

/**
 * An id that isn't a number becomes NaN, which equals nothing, so the routes answer 404.
 */
const findIncident = (id: string) => incidents.find(incident => incident.id === Number(id))
const notFound = { title: 'Not Found' }
const invalid = { title: 'Bad Request' }

/** The service desk only sends messages and files if it is asked for them. */
const toRecordJson = ({ threads: _, fileAttachments: __, ...record }: Incident) => record

export const incidentCalls = new Hono()
  .post('/incidentResponse', async c => {
    const { incident } = await c.req.json()
    // The empty object lets a body without an incident end in a 400 instead of an exception.
    const { subject, primaryContact, threads, category, customFields } = incident ?? {}
    const hasMessages = Array.isArray(threads) && threads.every(({ text }) => text)
    if (!subject || !hasMessages) return c.json(invalid, 400)
    // Passes on only the text of each message, so no request can set an `operator`, and its
    // messages count as the customer's. A missing category stays undefined and gets the default.
    const newIncident = openIncident({
      subject,
      contact: primaryContact?.id,
      texts: threads.map(({ text }) => ({ text })),
      category: category?.id,
      fields: customFields?.c,
    })
    return newIncident ? c.json({ incident: toRecordJson(newIncident) }) : c.json(invalid, 400)
  })

  .get('/incidents/:id', c => {
    const incident = findIncident(c.req.param('id'))
    return incident ? c.json(toRecordJson(incident)) : c.json(notFound, 404)
  })

  .patch('/incidents/:id', async c => {
    const incident = findIncident(c.req.param('id'))
    const { primaryContact, statusWithType, threads = [] } = await c.req.json()
    if (!incident) return c.json(notFound, 404)
    // A change without a status, such as a new message, keeps the current one.
    const status = statusWithType?.status.id ?? incident.statusWithType.status.id
    // The contact is optional, but if it is sent, it must be the ticket's own.
    const isOwnTicket = !primaryContact || primaryContact.id === incident.primaryContact.contact.id
    const hasEmptyMessage = threads.some(({ text }: Thread) => !text)
    // All checks come before the first change, so a refused request leaves the ticket as it was.
    if (!statuses[status] || !isOwnTicket || hasEmptyMessage) return c.json(invalid, 400)
    for (const { text } of threads) addMessage(incident, text)
    // Needed for changes without messages, as otherwise only `addMessage` updates the time.
    incident.updatedTime = new Date().toISOString()
    incident.statusWithType = { status: { id: status, lookupName: statuses[status] } }
    // Moving a ticket from 2 to another status clears the time again.
    incident.closedTime = status === 2 ? incident.updatedTime : null
    return c.json(toRecordJson(incident))
  })

  .post('/incidents/:id/fileAttachments', async c => {
    const incident = findIncident(c.req.param('id'))
    const { fileName, data } = await c.req.json()
    if (!incident) return c.json(notFound, 404)
    if (!fileName || !data) return c.json(invalid, 400)
    attachFile(incident, fileName, data)
    return c.json({ fileName }, 201)
  })

  .get('/incidents/:id/fileAttachments/:file', c => {
    // Searches within the ticket, so the id of another ticket's file gives a 404.
    const file = findIncident(c.req.param('id'))?.fileAttachments.find(({ id }) => id === Number(c.req.param('file')))
    if (!file) return c.json(notFound, 404)
    return c.body(new Uint8Array(files.get(file.id)!), 200, { 'Content-Type': 'application/octet-stream' })
  })

// Must stay below the tables, the counter and the lists, because `openIncident` uses them and they
// don't exist before their lines have run.
for (const incident of createEarlierIncidents()) openIncident(incident)
