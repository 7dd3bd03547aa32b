import { fileToBase64 } from '#/core/functions/fileToBase64'
import { keepUnparsed, read, readUsableEntries } from '#/core/models/read'
import { type Answer, get, patch, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'

// Tickets are kept in the service desk, which another company runs. If a request gets no answer, the service desk may have done
// the work all the same. So look there before you repeat the request.

/** Milliseconds. Longer than usual: after an error, the customer might send the ticket again although it was created. */
const deskTimeout = 60_000

interface NewIncident {
  subject: string
  /** The customer's id in the service desk. */
  contact: number
  /** HTML. Use `escapeHtml` for everything that a customer has typed. */
  text: string
  product: number
  category: number
  /** Additional fields of the ticket, such as the order number. */
  fields?: Record<string, unknown>
}

/** Creates a ticket. Returns null if the service desk refuses it, undefined if nobody knows whether it was created. */
export async function createIncident({ subject, contact, text, product, category, fields }: NewIncident) {
  const incident = {
    subject,
    primaryContact: { id: contact },
    threads: [buildThread(text)],
    product: { id: product },
    category: { id: category },
    customFields: fields && { c: fields }, // the service desk keeps the shop's own fields under `c`
  }
  const options = { ...buildDeskRequestOptions(), timeout: deskTimeout }
  const answer = await ignoreFailure(post(Environment.urlNeedHelp, '/incidentResponse', { incident }, options))
  if (!answer || answer.isFailing) return undefined // the ticket may have been created
  if (!answer.isSuccess) return null // the service desk has refused it
  const { code } = answer.read('incident')
  return {
    /** Empty if the service desk has created the ticket but doesn't return its id. */
    id: code('id'),
    ticketNumber: code('lookupName'),
  }
}

/** Builds a message of a ticket. The entry type 3 marks it as written by the customer. */
export const buildThread = (text: string) => ({ contentType: { id: 2 }, text, entryType: { id: 3 } })

/**
 * Runs a query, in a language like SQL, on the data of the service desk. `fromRow` gets each row as a record with the column
 * names as keys.
 */
export function queryDesk<T>(query: string, fromRow: (row: unknown) => T) {
  const options = { ...buildDeskRequestOptions('application/json; charset=utf-8'), query: { query } }
  return toResult(get(Environment.urlNeedHelp, '/queryResults/', options), answer => {
    const [rows = []] = answer.read().list('items', parseTableRows) // a query returns only one table
    return readUsableEntries(rows, fromRow)
  })
}

/** Turns `{ columnNames: ['id', 'subject'], rows: [['7', 'Furadeira']] }` into `[{ id: '7', subject: 'Furadeira' }]`. */
function parseTableRows(json: unknown) {
  const { list } = read(json)
  const columnNames = list('columnNames', String)
  const rows = list('rows', row => (Array.isArray(row) ? row : []))
  return rows.map(cells => {
    const fields = columnNames.map((name, column) => [name, cells[column]])
    return Object.fromEntries(fields)
  })
}

/**
 * Quotes a text for `queryDesk`, so that it can't change the query. Numbers go into a query without quotes, so check first that
 * they contain only digits.
 */
export const quoteText = (text: string) => `'${text.replace(/[\\']/g, '\\$&')}'`

/** The result's `value` is null if there is no such ticket. */
export function getTicketById<T>(id: string, fromJson: (json: unknown) => T) {
  const request = get(Environment.urlNeedHelp, path`/incidents/${id}`, buildDeskRequestOptions())
  const noTicket = null // the result if the service desk answers with "not found" (404)
  return toResult<T | null>(request, answer => fromJson(answer.json), noTicket)
}

interface IncidentChange {
  primaryContact?: { id: number }
  statusWithType?: { status: { id: number } }
  threads?: ReturnType<typeof buildThread>[]
}

/** Changes a ticket's status, adds a message, or both. Returns undefined if nobody knows whether that was done. */
export async function updateStatusAndSendComment(incident: string, change: IncidentChange) {
  const options = { ...buildDeskRequestOptions(), timeout: deskTimeout }
  const answer = await ignoreFailure(patch(Environment.urlNeedHelp, path`/incidents/${incident}`, change, options))
  if (!answer || answer.isFailing) return undefined // the ticket may have been changed
  return { isAccepted: answer.isSuccess }
}

/** Attaches a file to a ticket. Returns true if the service desk accepted it. */
export async function sendUpload(incident: string, file: File) {
  const data = await fileToBase64(file).catch(() => undefined)
  if (data === undefined) return false
  // ten seconds more for each megabyte, because the customer's connection may be slow
  const megabytes = file.size / 1_000_000
  const timeout = deskTimeout + megabytes * 10_000
  const address = path`/incidents/${incident}/fileAttachments`
  const body = { fileName: file.name, data }
  const answer = await ignoreFailure(post(Environment.urlNeedHelp, address, body, { ...buildDeskRequestOptions(), timeout }))
  return !!answer?.isSuccess
}

/** Returns the content of a ticket's file, or undefined if it can't be loaded. */
export async function downloadFileAttachments(incident: string, attachment: string) {
  const address = path`/incidents/${incident}/fileAttachments/${attachment}`
  const options = { ...buildDeskRequestOptions(), timeout: deskTimeout }
  const answer = await ignoreFailure(get(Environment.urlNeedHelp, `${address}?download`, options))
  return answer?.isOk ? answer.bytes : undefined
}

/** Returns true if the service desk knows a customer with this e-mail address, undefined if the request fails. */
export async function findEmailOracle(email: string) {
  const query = { q: `emails.address=${quoteText(email)}` }
  const options = { ...buildDeskRequestOptions('application/json; charset=utf-8'), query }
  const answer = await ignoreFailure(get(Environment.utlAutoService, '/contacts', options))
  if (!answer?.isOk) return undefined
  // an answer without `items` counts as "no contact"
  const contacts = answer.parseList('items', keepUnparsed) ?? []
  return contacts.length > 0
}

/** Changes a customer's phone number, e-mail or address in the service desk. */
export async function updateContactTicket(contact: number, change: object) {
  const answer = await ignoreFailure(
    patch(Environment.urlNeedHelp, path`/contacts/${contact}`, change, buildDeskRequestOptions()),
  )
  return !!answer?.isSuccess
}

interface TicketProduct {
  code: string
  name: string
  quantity: number
  price: number
  delivery?: string
  carrier?: string
}

/** Tells the service desk that a ticket is about this product. */
export async function updateProductTicket(incident: string, { code, name, quantity, price, delivery, carrier }: TicketProduct) {
  const product = {
    CodigoDoProduto: code,
    Incident: { id: Number(incident) },
    NomeDoProduto: name,
    Quantidade: quantity,
    ValorDoProduto: formatDecimal(price),
    entrega: delivery ?? null,
    transportadora: carrier ?? null,
  }
  const answer = await ignoreFailure(post(Environment.utlAutoService, '/CO.Produtos', product, buildDeskRequestOptions()))
  return !!answer?.isSuccess
}

/** Creates a contact for the customer in the service desk. Its id is then in the customer's record, as `oracleContactId`. */
export async function createContactOracle(customer: number) {
  const answer = await ignoreFailure(post(Environment.urlClient, path`/clientes/${customer}/contato-oracle`))
  return !!answer?.isSuccess
}

function buildDeskRequestOptions(contentType = 'application/json') {
  // `btoa` accepts only character codes up to 255, so it gets the bytes of the text
  const bytes = new TextEncoder().encode(Environment.serviceDeskCredentials)
  const credentials = btoa(String.fromCharCode(...bytes))
  const headers = {
    authorization: `Basic ${credentials}`,
    'Content-Type': contentType,
    'OSvC-CREST-Application-Context': 'torvale',
  }
  // another company runs the service desk, and must not get the app's token
  return { token: 'none', headers } as const
}

const ignoreFailure = (answer: Promise<Answer>) => answer.catch(() => undefined)
