import type { Result } from '#/core/models/Result'
import {
  parseTicketAttachment,
  parseTicketDetail,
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
  if (!areCodesSafe) return { value: [] } // no ticket has such a code, and its text could change the query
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

/** The types of the messages that the customer may read. The app shows "3" as the customer's own, the others as the store's. */
const visibleTypes = ['2', '3', '6']

export const getTicket = (id: string) => getTicketById(id, parseTicketDetail)

export const getTicketProducts = (id: string) =>
  queryTicketRows('Select CO.Produtos.* from CO.Produtos', 'CO.Produtos.Incident', id, parseTicketProduct)

export const getTicketFiles = (id: string) =>
  queryTicketRows('Select Incidents.fileAttachments.* from Incidents', 'Incidents.id', id, parseTicketAttachment)

/** Returns what the customer and the store have written, without the internal notes of the service desk. */
export async function getTicketMessages(id: string): Promise<Result<TicketMessage[]>> {
  const query = `Select ${messageColumns.join(', ')} from Incidents`
  const messages = await queryTicketRows(query, 'Incidents.id', id, parseTicketMessage)
  if (messages.failure) return messages
  return { ...messages, value: messages.value.filter(({ type }) => visibleTypes.includes(type)) }
}

async function queryTicketRows<T>(
  query: string,
  ticketIdColumn: string,
  id: string,
  fromRow: (row: unknown) => T,
): Promise<Result<T[]>> {
  // any text but a number could change the query
  if (!isSafeCode(id)) return { value: [] }
  return queryDesk(`${query} where ${ticketIdColumn} = ${id}`, fromRow)
}
