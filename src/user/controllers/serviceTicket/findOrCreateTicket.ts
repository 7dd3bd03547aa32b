import { wait } from '#/platform/wait'
import { createOnce, nothingFound, unclearAnswer } from '#/user/controllers/createOnce'
import { extractText } from '#/user/controllers/tickets/extractText'
import { refundOptions } from '#/user/models/autoService/ServiceRequest'
import { buildThread, createIncident, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { type FoundTicket, findTicket } from './findTicket'
import type { buildIncident } from './incident'

type Incident = ReturnType<typeof buildIncident>

/** A ticket that the service desk already has. It is up to date if it contains everything that the customer has entered. */
type ExistingTicket = FoundTicket & { isUpToDate: boolean }

/** Returns the same text for all tries to create the same ticket. `createOnce` runs tries with the same text one by one. */
export const getTicketQueue = (contact: number, order: number, subject: string) => `ticket ${contact} ${order} ${subject}`

/**
 * Creates a ticket. If an earlier try has created it although its answer got lost, adds what the customer has changed since.
 * Returns undefined if the service desk refuses or if the result is unclear.
 */
export async function findOrCreateTicket(contact: number, incident: Incident): Promise<FoundTicket | undefined> {
  const sendOnce = createOnce<ExistingTicket, Incident>({
    queue: getTicketQueue(contact, incident.fields.pedido, incident.subject),
    findExisting: () => findExistingTicket(contact, incident),
    isSame: ticket => ticket.isUpToDate, // otherwise `change` adds what is missing
    create: () => createNewTicket(contact, incident),
    change: ({ id }) => updateStatusAndSendComment(id, { threads: [buildThread(buildTextWithRefund(incident))] }),
  })
  const { isDone, existing: ticket } = await sendOnce(incident)
  return isDone && ticket ? ticket : undefined
}

async function createNewTicket(contact: number, incident: Incident) {
  const ticket = await createIncident({ ...incident, contact })
  const isRefused = ticket === null
  if (isRefused) return { isAccepted: false }
  // without an id the result is unclear, so `createOnce` looks for the ticket
  if (!ticket?.id) return unclearAnswer
  return { isAccepted: true, created: { ...ticket, isUpToDate: true } }
}

async function findExistingTicket(contact: number, incident: Incident) {
  const ticket = await findTicketWithRetries(contact, incident.fields.pedido, incident.subject)
  if (ticket === nothingFound || ticket === unclearAnswer) return ticket
  // compare the ticket with what the customer has entered now
  const [detail, messages] = await Promise.all([getTicket(ticket.id), getTicketMessages(ticket.id)])
  if (!detail.value || !messages.value) return unclearAnswer
  const refundCode = detail.value.refund
  const ownTexts = messages.value.filter(({ isOwn }) => isOwn).map(({ text }) => extractText(text))
  return { ...ticket, isUpToDate: matchesIncident({ refundCode, ownTexts }, incident) }
}

/** Returns true if the ticket already contains everything that the customer has entered now, also the chosen refund. */
function matchesIncident(ticket: { refundCode: string; ownTexts: string[] }, incident: Incident) {
  const [firstText, ...corrections] = ticket.ownTexts
  // each correction repeats the whole request, including the chosen refund, so only the last one counts
  if (corrections.length) return corrections.at(-1) === extractText(buildTextWithRefund(incident))
  // if the customer hasn't corrected the ticket yet, the chosen refund is in its field `opcao_cliente`, not in the text
  const refundCode = String(incident.fields.opcao_cliente?.id ?? '')
  return firstText === extractText(incident.text) && ticket.refundCode === refundCode
}

async function findTicketWithRetries(contact: number, order: number, subject: string) {
  let result: Awaited<ReturnType<typeof findTicket>>
  // the service desk may not answer at once, or not find a new ticket yet
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    result = await findTicket(contact, order, subject)
    const isFound = result !== nothingFound && result !== unclearAnswer
    if (isFound) return result
  }
  return result
}

/**
 * Builds the message that corrects an existing ticket. A message can't change the ticket's field for the refund, so the text
 * names the chosen refund.
 */
function buildTextWithRefund({ text, fields }: Incident) {
  const chosenRefund = fields.opcao_cliente
  const refundLabel = chosenRefund && refundOptions[chosenRefund.id]
  return refundLabel ? `${text}<p><b>Opção escolhida:</b> ${refundLabel}.</p>` : text
}
