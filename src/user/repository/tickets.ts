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

// Codes stand in the statement: whatever is no number is not asked for.

const isCode = (text: string) => /^\d+$/.test(text)

const ticketColumns = `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, Incidents.primarycontact.contact.lookupName as contactName, incidents.statusWithType.status.lookupName as status, incidents.category.lookupName as category, Incidents.createdTime, incidents.updatedTime, incidents.initialResponseDueTime`

/** Those of a contact, or of one of their orders. */
export async function getTickets(contact: string, order?: string): Promise<Result<TicketRow[]>> {
  if (!isCode(contact) || (order !== undefined && !isCode(order))) return { value: [] }
  const [column, condition] =
    order === undefined ? ['', ''] : [', incidents.customFields.c.pedido', ` and incidents.customFields.c.pedido = ${order}`]
  return queryDesk(
    `${ticketColumns}${column} from Incidents where Incidents.primarycontact.contact = ${contact}${condition} and incidents.customFields.co.incident_parent IS NULL`,
    parseTicketRow,
  )
}

export const getTicket = (id: string) => getTicketById(id, parseTicketDetail)

export const getTicketProducts = (id: string) =>
  queryTicket(id, `Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident = ${id}`, parseTicketProduct)

export const getTicketFiles = (id: string) =>
  queryTicket(id, `Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${id}`, parseTicketFile)

/** What the customer and the store have written, without the desk's own notes. */
export async function getTicketMessages(id: string): Promise<Result<TicketMessage[]>> {
  const messages = await queryTicket(
    id,
    `Select Incidents.threads.id, Incidents.threads.createdTime, Incidents.threads.entryType.id as contactType, Incidents.threads.contact.lookupName as contactName, Incidents.threads.text, Incidents.threads.Account.lookupName as operatorName from Incidents where Incidents.id = ${id}`,
    parseTicketMessage,
  )
  return messages.failure ? messages : { value: messages.value.filter(({ type }) => ['2', '3', '6'].includes(type)) }
}

const queryTicket = async <T>(id: string, statement: string, fromRow: (row: unknown) => T): Promise<Result<T[]>> =>
  isCode(id) ? queryDesk(statement, fromRow) : { value: [] }
