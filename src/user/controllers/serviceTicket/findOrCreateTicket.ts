import { wait } from '#/platform/wait'
import { createOnce } from '#/user/controllers/createOnce'
import { extractText } from '#/user/controllers/tickets/extractText'
import { refundOptions } from '#/user/models/autoService/ServiceRequest'
import { buildThread, createIncident, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { type FoundTicket, findTicket } from './findTicket'
import type { buildIncident } from './incident'

type Incident = ReturnType<typeof buildIncident>

/** A ticket that the desk already has. `matches` returns true if it contains everything that the customer has entered. */
type ExistingTicket = FoundTicket & { matches: (incident: Incident) => boolean }

/** Returns the queue of a ticket. All tries to create the same ticket share it, also those from different pages. */
export const getTicketQueue = (contact: number, order: number, subject: string) => `ticket ${contact} ${order} ${subject}`

/**
 * Creates a ticket. If an earlier try has created it although its answer got lost, adds what the customer has changed since.
 * Returns undefined if the desk refuses or if the result is unclear.
 */
export async function findOrCreateTicket(contact: number, incident: Incident) {
  let created: FoundTicket | undefined
  const sendOnce = createOnce<ExistingTicket, Incident>({
    queue: getTicketQueue(contact, incident.fields.pedido, incident.subject),
    findExisting: () => findExistingTicket(contact, incident),
    isSame: (ticket, incident) => ticket.matches(incident),
    create: async incident => {
      const ticket = await createIncident({ ...incident, contact })
      if (ticket === null) return { response: false }
      // without an id the result is unclear, so `createOnce` looks for the ticket
      created = ticket?.id ? ticket : undefined
      return created && { response: true }
    },
    change: ({ id }, incident) => updateStatusAndSendComment(id, { threads: [buildThread(buildCorrection(incident))] }),
  })
  const { isDone, existing } = await sendOnce(incident)
  return isDone ? (existing ?? created) : undefined
}

/** Returns null if there is no such ticket, undefined if the desk doesn't answer. */
async function findExistingTicket(contact: number, { fields, subject }: Incident): Promise<ExistingTicket | null | undefined> {
  const ticket = await findTicketWithRetries(contact, fields.pedido, subject)
  if (!ticket) return ticket

  const [{ value: detail }, { value: messages }] = await Promise.all([getTicket(ticket.id), getTicketMessages(ticket.id)])
  if (!detail || !messages) return
  const ownTexts = messages.filter(({ isOwn }) => isOwn).map(({ text }) => extractText(text))
  return {
    ...ticket,
    matches(incident) {
      const wasCorrected = ownTexts.length !== 1
      if (wasCorrected) return ownTexts.at(-1) === extractText(buildCorrection(incident))
      const refund = String(incident.fields.opcao_cliente?.id ?? '')
      return ownTexts[0] === extractText(incident.text) && detail.refund === refund
    },
  }
}

async function findTicketWithRetries(...ticket: Parameters<typeof findTicket>) {
  let found: FoundTicket | null | undefined
  // the desk may not answer at once, or not find a new ticket yet
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    found = await findTicket(...ticket)
    if (found) break
  }
  return found
}

/** Builds a message that corrects the ticket. It names the chosen refund, because it can't change the ticket's own field. */
function buildCorrection({ text, fields }: Incident) {
  const refund = fields.opcao_cliente && refundOptions[fields.opcao_cliente.id]
  return refund ? `${text}<p><b>Opção escolhida:</b> ${refund}.</p>` : text
}
