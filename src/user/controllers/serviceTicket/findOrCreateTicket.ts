import { wait } from '#/platform/wait'
import { createOnce } from '#/user/controllers/createOnce'
import { extractText } from '#/user/controllers/tickets/extractText'
import { refundOptions } from '#/user/models/autoService/ServiceRequest'
import { buildThread, createIncident, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { type FoundTicket, findTicket } from './findTicket'
import type { buildIncident } from './incident'

type Incident = ReturnType<typeof buildIncident>

/** An open ticket, and whether the desk knows from it all that a request says. */
type ExistingTicket = FoundTicket & { matches: (incident: Incident) => boolean }

/** What a request is called while nobody can tell whether it has arrived. */
export const getTicketQueue = (contact: number, order: number, subject: string) => `ticket ${contact} ${order} ${subject}`

/** The ticket for what a customer asks for, however often they try and correct it. None when the desk has none, or can't tell. */
export async function findOrCreateTicket(contact: number, incident: Incident) {
  let created: FoundTicket | undefined
  const open = createOnce<ExistingTicket, Incident>({
    queue: getTicketQueue(contact, incident.fields.pedido, incident.subject),
    find: () => findExistingTicket(contact, incident),
    isSame: (ticket, incident) => ticket.matches(incident),
    create: async incident => {
      const ticket = await createIncident({ ...incident, contact })
      if (ticket === null) return { response: false }
      // the desk may have taken it without naming it
      created = ticket?.id ? ticket : undefined
      return created && { response: true }
    },
    change: ({ id }, incident) => updateStatusAndSendComment(id, { threads: [buildThread(buildCorrection(incident))] }),
  })
  const { isDone, existing } = await open(incident)
  return isDone ? (existing ?? created) : undefined
}

async function findExistingTicket(contact: number, { fields, subject }: Incident): Promise<ExistingTicket | null | undefined> {
  let ticket: FoundTicket | null | undefined
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    ticket = await findTicket(contact, fields.pedido, subject)
    if (ticket) break
  }
  if (!ticket) return ticket

  const [{ value: detail }, { value: messages }] = await Promise.all([getTicket(ticket.id), getTicketMessages(ticket.id)])
  if (!detail || !messages) return
  const own = messages.filter(({ isOwn }) => isOwn).map(({ text }) => extractText(text))
  return {
    ...ticket,
    matches: incident =>
      own.length === 1
        ? own[0] === extractText(incident.text) && detail.refund === String(incident.fields.opcao_cliente?.id ?? '')
        : own.at(-1) === extractText(buildCorrection(incident)),
  }
}

/** A message can't change the choice of a refund: it names it. */
function buildCorrection({ text, fields }: Incident) {
  const refund = fields.opcao_cliente && refundOptions[fields.opcao_cliente.id]
  return refund ? `${text}<p><b>Opção escolhida:</b> ${refund}.</p>` : text
}
