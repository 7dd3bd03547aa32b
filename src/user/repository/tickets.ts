import type { Result } from '#/core/models/Result'
import {
  parseTicketDetail,
  parseTicketFile,
  parseTicketMessage,
  parseTicketProduct,
  parseTicketRow,
  type TicketMessage,
  type TicketRow,
} from '#/user/models/tickets/tickets'
import { getTicketById, queryDesk } from './serviceDesk'

/** True for a number. Any other text could change the query into which it is put. */
const isSafeCode = (text: string) => /^\d+$/.test(text)

const ticketColumns = [
  'Incidents.id',
  'incidents.lookupName as referenceNumber',
  'Incidents.subject',
  'Incidents.primarycontact.contact.lookupName as contactName',
  'incidents.statusWithType.status.lookupName as status',
  'incidents.category.lookupName as category',
  'Incidents.createdTime',
  'incidents.updatedTime',
  'incidents.initialResponseDueTime',
]

const messageColumns = [
  'Incidents.threads.id',
  'Incidents.threads.createdTime',
  'Incidents.threads.entryType.id as contactType',
  'Incidents.threads.contact.lookupName as contactName',
  'Incidents.threads.text',
  'Incidents.threads.Account.lookupName as operatorName',
]

/** Returns a customer's tickets. `contact` is their id in the service desk. With `order`, only those about this order. */
export async function getTickets(contact: string, order?: string): Promise<Result<TicketRow[]>> {
  const areCodesSafe = isSafeCode(contact) && (order === undefined || isSafeCode(order))
  if (!areCodesSafe) return { value: [] }
  const columns = [...ticketColumns]
  const conditions = [`Incidents.primarycontact.contact = ${contact}`]
  if (order !== undefined) {
    columns.push('incidents.customFields.c.pedido')
    conditions.push(`incidents.customFields.c.pedido = ${order}`)
  }
  // leaves out tickets that are part of another ticket
  conditions.push('incidents.customFields.co.incident_parent IS NULL')
  return queryDesk(`Select ${columns.join(', ')} from Incidents where ${conditions.join(' and ')}`, parseTicketRow)
}

/** The types of the messages that the customer may read. "3" is from the customer, the app shows the others as the store's. */
const visibleTypes = ['2', '3', '6']

export const getTicket = (id: string) => getTicketById(id, parseTicketDetail)

export const getTicketProducts = (id: string) =>
  queryTicket('Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident =', id, parseTicketProduct)

export const getTicketFiles = (id: string) =>
  queryTicket('Select Incidents.fileAttachments.* from Incidents where Incidents.id =', id, parseTicketFile)

/** Returns what the customer and the store have written, without the internal notes of the service desk. */
export async function getTicketMessages(id: string): Promise<Result<TicketMessage[]>> {
  const queryUpToId = `Select ${messageColumns.join(', ')} from Incidents where Incidents.id =`
  const messages = await queryTicket(queryUpToId, id, parseTicketMessage)
  if (messages.failure) return messages
  return { value: messages.value.filter(({ type }) => visibleTypes.includes(type)) }
}

/** Adds the ticket's `id` to the query and runs it. Returns no rows if `id` isn't a number: it could change the query. */
async function queryTicket<T>(queryUpToId: string, id: string, fromRow: (row: unknown) => T): Promise<Result<T[]>> {
  if (!isSafeCode(id)) return { value: [] }
  return queryDesk(`${queryUpToId} ${id}`, fromRow)
}
