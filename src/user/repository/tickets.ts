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

// The statements contain codes as plain text. A code that isn't a number could change a statement, so nothing is sent then.

const isCode = (text: string) => /^\d+$/.test(text)

const ticketColumns = `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, Incidents.primarycontact.contact.lookupName as contactName, incidents.statusWithType.status.lookupName as status, incidents.category.lookupName as category, Incidents.createdTime, incidents.updatedTime, incidents.initialResponseDueTime`

/** Returns the tickets of a contact, or only those about one order. */
export async function getTickets(contact: string, order?: string): Promise<Result<TicketRow[]>> {
  const hasOrder = order !== undefined
  if (!isCode(contact) || (hasOrder && !isCode(order))) return { value: [] }
  const orderColumn = hasOrder ? ', incidents.customFields.c.pedido' : ''
  const orderCondition = hasOrder ? ` and incidents.customFields.c.pedido = ${order}` : ''
  return queryDesk(
    `${ticketColumns}${orderColumn} from Incidents where Incidents.primarycontact.contact = ${contact}${orderCondition} and incidents.customFields.co.incident_parent IS NULL`,
    parseTicketRow,
  )
}

/** The entry types of messages that the customer may read. */
const visibleTypes = ['2', '3', '6']

export const getTicket = (id: string) => getTicketById(id, parseTicketDetail)

export const getTicketProducts = (id: string) =>
  queryTicket(id, `Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident = ${id}`, parseTicketProduct)

export const getTicketFiles = (id: string) =>
  queryTicket(id, `Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${id}`, parseTicketFile)

/** Returns what the customer and the store have written, without the internal notes of the desk. */
export async function getTicketMessages(id: string): Promise<Result<TicketMessage[]>> {
  const messages = await queryTicket(
    id,
    `Select Incidents.threads.id, Incidents.threads.createdTime, Incidents.threads.entryType.id as contactType, Incidents.threads.contact.lookupName as contactName, Incidents.threads.text, Incidents.threads.Account.lookupName as operatorName from Incidents where Incidents.id = ${id}`,
    parseTicketMessage,
  )
  if (messages.failure) return messages
  return { value: messages.value.filter(({ type }) => visibleTypes.includes(type)) }
}

const queryTicket = async <T>(id: string, statement: string, fromRow: (row: unknown) => T): Promise<Result<T[]>> =>
  isCode(id) ? queryDesk(statement, fromRow) : { value: [] }
