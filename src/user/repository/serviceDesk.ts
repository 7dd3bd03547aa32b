import { fileToBase64 } from '#/core/functions/fileToBase64'
import { read, readList } from '#/core/models/read'
import { type Answer, get, patch, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'

// The customer-service desk: a foreign system with a login of its own, which never gets the store's token.
// A call gives none, or false, when the desk refuses and when no answer came: after the latter it may have
// done its work all the same, so look before asking again.

/** Milliseconds that the desk may take for what must not be done twice: as many as an order. */
const deskTimeout = 60_000

interface NewIncident {
  subject: string
  /** The customer's code at the desk. */
  contact: number
  /** HTML: what a customer typed goes through `escapeHtml`. */
  text: string
  product: number
  category: number
  /** The desk's own fields for an order. */
  fields?: Record<string, unknown>
}

/** Null when the desk refuses; none when it had no say. */
export async function createIncident({ subject, contact, text, product, category, fields }: NewIncident) {
  const incident = {
    subject,
    primaryContact: { id: contact },
    threads: [buildThread(text)],
    product: { id: product },
    category: { id: category },
    customFields: fields && { c: fields },
  }
  const answer = await ignoreFailure(
    post(Environment.urlNeedHelp, '/incidentResponse', { incident }, { ...buildOptions(), timeout: deskTimeout }),
  )
  if (!answer || answer.isUnclear) return
  if (!isAccepted(answer)) return null
  const { code } = answer.read('incident')
  return {
    /** Empty when the desk took the incident without naming it. */
    id: code('id'),
    ticketNumber: code('lookupName'),
  }
}

/** A customer's message. */
export const buildThread = (text: string) => ({ contentType: { id: 2 }, text, entryType: { id: 3 } })

/** The rows that a statement finds, each a record under the names of its columns. */
export function queryDesk<T>(statement: string, fromRow: (row: unknown) => T) {
  const search = { ...buildOptions('application/json; charset=utf-8'), query: { query: statement } }
  return toResult(get(Environment.urlNeedHelp, '/queryResults/', search), answer => {
    const [table = { names: [], rows: [] }] = answer.read().list('items', json => {
      const { list } = read(json)
      return { names: list('columnNames', String), rows: list('rows', row => (Array.isArray(row) ? row : [])) }
    })
    const records = table.rows.map(row => Object.fromEntries(table.names.map((name, column) => [name, row[column]])))
    return readList(records, fromRow)
  })
}

/** A text as a value of a statement; codes go in as digits only. */
export const quoteText = (text: string) => `'${text.replace(/[\\']/g, '\\$&')}'`

/** Null when there is no such ticket. */
export const getTicketById = <T>(incident: string, fromJson: (json: unknown) => T) =>
  toResult(get(Environment.urlNeedHelp, path`/incidents/${incident}`, buildOptions()), answer => fromJson(answer.json), null)

interface IncidentChange {
  primaryContact?: { id: number }
  statusWithType?: { status: { id: number } }
  threads?: ReturnType<typeof buildThread>[]
}

/** What the desk says; none when it had no say. */
export async function updateStatusAndSendComment(incident: string, change: IncidentChange) {
  const answer = await ignoreFailure(
    patch(Environment.urlNeedHelp, path`/incidents/${incident}`, change, { ...buildOptions(), timeout: deskTimeout }),
  )
  return answer && !answer.isUnclear ? { response: answer.isOk } : undefined
}

/** Takes its time: a photo on a slow line. */
export async function sendUpload(incident: string, file: File) {
  const data = await fileToBase64(file).catch(() => undefined)
  if (data === undefined) return false
  const timeout = deskTimeout + (file.size / 1_000_000) * 10_000
  const address = path`/incidents/${incident}/fileAttachments`
  const body = { fileName: file.name, data }
  return isAccepted(await ignoreFailure(post(Environment.urlNeedHelp, address, body, { ...buildOptions(), timeout })))
}

export async function downloadFileAttachments(incident: string, attachment: string) {
  const address = `${path`/incidents/${incident}/fileAttachments/${attachment}`}?download`
  const answer = await ignoreFailure(get(Environment.urlNeedHelp, address, { ...buildOptions(), timeout: deskTimeout }))
  return answer?.isOk ? answer.bytes : undefined
}

/** Whether the desk knows a customer with this e-mail; none when it can't tell. */
export async function findEmailOracle(email: string) {
  const search = { ...buildOptions('application/json; charset=utf-8'), query: { q: `emails.address=${quoteText(email)}` } }
  const answer = await ignoreFailure(get(Environment.utlAutoService, '/contacts', search))
  return answer?.isOk ? !!answer.list('items', read)?.length : undefined
}

export async function updateContactTicket(contact: number, change: object) {
  const answer = await ignoreFailure(patch(Environment.urlNeedHelp, path`/contacts/${contact}`, change, buildOptions()))
  return !!answer?.isOk
}

interface TicketProduct {
  code: string
  name: string
  quantity: number
  price: number
  delivery?: string
  carrier?: string
}

/** Says which product a ticket is about. */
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
  const answer = await ignoreFailure(post(Environment.utlAutoService, '/CO.Produtos', product, buildOptions()))
  return answer?.status === 201
}

/** Has the store make the customer's contact at the desk; it then stands in the customer's record. */
export async function createContactOracle(customer: number) {
  const answer = await ignoreFailure(post(Environment.urlClient, path`/clientes/${customer}/contato-oracle`))
  return !!answer?.isOk
}

function buildOptions(contentType = 'application/json') {
  const credentials = new TextEncoder().encode(Environment.serviceDeskCredentials)
  const headers = {
    authorization: `Basic ${btoa(String.fromCharCode(...credentials))}`,
    'Content-Type': contentType,
    'OSvC-CREST-Application-Context': 'torvale',
  }
  return { token: 'none', headers } as const
}

const ignoreFailure = (answer: Promise<Answer>) => answer.catch(() => undefined)

const isAccepted = (answer: Answer | undefined): answer is Answer => answer?.status === 200 || answer?.status === 201
