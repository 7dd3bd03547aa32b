import { read } from '#/core/models/read'
import { nothingFound, unclearAnswer } from '#/user/controllers/createOnce'
import { queryDesk, quoteText } from '#/user/repository/serviceDesk'

export type FoundTicket = { id: string; ticketNumber: string }

/**
 * Looks for a customer's open ticket about an order. Returns `nothingFound` if there is none, and `unclearAnswer` if the request
 * fails: the ticket may exist then.
 */
export async function findTicket(contact: number, order: number, subject: string) {
  const { value: tickets } = await queryDesk(buildQuery(contact, order, subject), readTicket)
  if (!tickets) return unclearAnswer
  // leave out resolved tickets, because a customer who has the same problem again needs a new one
  const isOpen = ({ status }: { status: string }) => status.toLowerCase() !== 'resolvido' // the desk may write it in capitals
  return tickets.find(isOpen) ?? nothingFound
}

const buildQuery = (contact: number, order: number, subject: string) =>
  `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, Incidents.primarycontact.contact.lookupName as contactName, incidents.statusWithType.status.lookupName as status, incidents.queue.lookupName as category, Incidents.createdTime, incidents.updatedTime, incidents.initialResponseDueTime, incidents.customFields.c.pedido from Incidents where Incidents.primarycontact.contact = ${contact} and incidents.customFields.c.pedido = ${order} and incidents.subject = ${quoteText(subject)}and incidents.customFields.co.incident_parent IS NULL`

function readTicket(json: unknown) {
  const { code, text } = read(json)
  return { id: code('id'), ticketNumber: code('referenceNumber'), status: text('status') }
}
