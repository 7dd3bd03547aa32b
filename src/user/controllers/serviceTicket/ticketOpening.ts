import { wait } from '#/platform/wait'
import { newThing } from '#/user/controllers/newThing'
import { wordsOf } from '#/user/controllers/tickets/wordsOf'
import { refundOptions } from '#/user/models/autoService/ServiceRequest'
import { createIncident, threadOf, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicket, getTicketMessages } from '#/user/repository/tickets'
import { type FoundTicket, findTicket } from './findTicket'
import type { incidentOf } from './incident'

type Incident = ReturnType<typeof incidentOf>

/** An open ticket, and whether the desk knows from it all that a request says. */
type Opened = FoundTicket & { tells: (incident: Incident) => boolean }

/** What a request is called while nobody can tell whether it has arrived. */
export const requestName = (contact: number, order: number, subject: string) => `ticket ${contact} ${order} ${subject}`

/** The ticket for what a customer asks for, however often they try and correct it. None when the desk has none, or can't tell. */
export async function openIncident(contact: number, incident: Incident) {
  let created: FoundTicket | undefined
  const open = newThing<Opened, Incident>({
    of: requestName(contact, incident.fields.pedido, incident.subject),
    find: () => findOpened(contact, incident),
    isSame: (ticket, incident) => ticket.tells(incident),
    create: async incident => {
      const ticket = await createIncident({ ...incident, contact })
      if (ticket === null) return { response: false }
      // the desk may have taken it without naming it
      created = ticket?.id ? ticket : undefined
      return created && { response: true }
    },
    change: ({ id }, incident) => updateStatusAndSendComment(id, { threads: [threadOf(correctionOf(incident))] }),
  })
  const { isDone, thing } = await open(incident)
  return isDone ? (thing ?? created) : undefined
}

async function findOpened(contact: number, { fields, subject }: Incident): Promise<Opened | null | undefined> {
  let ticket: FoundTicket | null | undefined
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    ticket = await findTicket(contact, fields.pedido, subject)
    if (ticket) break
  }
  if (!ticket) return ticket

  const [{ value: detail }, { value: messages }] = await Promise.all([getTicket(ticket.id), getTicketMessages(ticket.id)])
  if (!detail || !messages) return
  const own = messages.filter(({ isOwn }) => isOwn).map(({ text }) => wordsOf(text))
  return {
    ...ticket,
    tells: incident =>
      own.length === 1
        ? own[0] === wordsOf(incident.text) && detail.refund === String(incident.fields.opcao_cliente?.id ?? '')
        : own.at(-1) === wordsOf(correctionOf(incident)),
  }
}

/** A message can't change the choice of a refund: it names it. */
function correctionOf({ text, fields }: Incident) {
  const refund = fields.opcao_cliente && refundOptions[fields.opcao_cliente.id]
  return refund ? `${text}<p><b>Opção escolhida:</b> ${refund}.</p>` : text
}
