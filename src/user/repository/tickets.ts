import type { Found } from '#/core/models/Found'
import {
  type TicketMessage,
  type TicketRow,
  ticketDetail,
  ticketFileRow,
  ticketMessage,
  ticketProductRow,
  ticketRow,
} from '#/user/models/tickets/tickets'
import { getTicketById, query } from './serviceDesk'

// Codes stand in the statement: whatever is no number is not asked for.

const isCode = (text: string) => /^\d+$/.test(text)

const listed = `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, Incidents.primarycontact.contact.lookupName as contactName, incidents.statusWithType.status.lookupName as status, incidents.category.lookupName as category, Incidents.createdTime, incidents.updatedTime, incidents.initialResponseDueTime`

/** Those of a contact, or of one of their orders. */
export async function getTickets(contact: string, order?: string): Promise<Found<TicketRow[]>> {
  if (!isCode(contact) || (order !== undefined && !isCode(order))) return { value: [] }
  const [column, condition] =
    order === undefined ? ['', ''] : [', incidents.customFields.c.pedido', ` and incidents.customFields.c.pedido = ${order}`]
  return query(
    `${listed}${column} from Incidents where Incidents.primarycontact.contact = ${contact}${condition} and incidents.customFields.co.incident_parent IS NULL`,
    ticketRow,
  )
}

export const getTicket = (id: string) => getTicketById(id, ticketDetail)

export const getTicketProducts = (id: string) =>
  ofTicket(id, `Select CO.Produtos.* from CO.Produtos where CO.Produtos.Incident = ${id}`, ticketProductRow)

export const getTicketFiles = (id: string) =>
  ofTicket(id, `Select Incidents.fileAttachments.* from Incidents where Incidents.id = ${id}`, ticketFileRow)

/** What the customer and the store have written, without the desk's own notes. */
export async function getTicketMessages(id: string): Promise<Found<TicketMessage[]>> {
  const messages = await ofTicket(
    id,
    `Select Incidents.threads.id, Incidents.threads.createdTime, Incidents.threads.entryType.id as contactType, Incidents.threads.contact.lookupName as contactName, Incidents.threads.text, Incidents.threads.Account.lookupName as operatorName from Incidents where Incidents.id = ${id}`,
    ticketMessage,
  )
  return messages.failure ? messages : { value: messages.value.filter(({ type }) => ['2', '3', '6'].includes(type)) }
}

const ofTicket = async <T>(id: string, statement: string, fromRow: (row: unknown) => T): Promise<Found<T[]>> =>
  isCode(id) ? query(statement, fromRow) : { value: [] }
