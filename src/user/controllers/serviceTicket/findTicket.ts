import { read } from '#/core/models/read'
import { queryDesk, quoteText } from '#/user/repository/serviceDesk'

export type FoundTicket = { id: string; ticketNumber: string }

/** Finds the contact's ticket with this subject and order. Null if there is none, undefined if the desk doesn't answer. */
export async function findTicket(contact: number, order: number, subject: string): Promise<FoundTicket | null | undefined> {
  const { value: tickets } = await queryDesk(
    `Select Incidents.id, incidents.lookupName as referenceNumber, Incidents.subject, Incidents.primarycontact.contact.lookupName as contactName, incidents.statusWithType.status.lookupName as status, incidents.queue.lookupName as category, Incidents.createdTime, incidents.updatedTime, incidents.initialResponseDueTime, incidents.customFields.c.pedido from Incidents where Incidents.primarycontact.contact = ${contact} and incidents.customFields.c.pedido = ${order} and incidents.subject = ${quoteText(subject)}and incidents.customFields.co.incident_parent IS NULL`,
    row => {
      const { code } = read(row)
      return { id: code('id'), ticketNumber: code('referenceNumber') }
    },
  )
  return tickets && (tickets[0] ?? null)
}
