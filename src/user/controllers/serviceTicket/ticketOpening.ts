import { wait } from '#/platform/wait'
import { newThing } from '#/user/controllers/newThing'
import { wordsOf } from '#/user/controllers/tickets/wordsOf'
import { refundOptions } from '#/user/models/autoService/ServiceRequest'
import { createIncident, threadOf, updateStatusAndSendComment } from '#/user/repository/serviceDesk'
import { getTicketMessages } from '#/user/repository/tickets'
import { type FoundTicket, findTicket } from './findTicket'
import type { incidentOf } from './incident'

type Incident = ReturnType<typeof incidentOf>

/** An open ticket, and whether the desk knows from it all that a request says. */
type Opened = FoundTicket & { tells: (incident: Incident) => boolean }

/** Requests that may have arrived. They are kept here since a failure closes all pages of the help. */
const inDoubt = new Map<string, ReturnType<typeof ticketOpening>>()

const keyOf = (contact: number, order: number, subject: string) => [contact, order, subject].join()

/** A ticket about this may be the customer's own, which an earlier try has opened. */
export const isInDoubt = (...request: Parameters<typeof keyOf>) => inDoubt.has(keyOf(...request))

/** The ticket for what a customer asks for, however often they try and correct it. None when the desk has none, or can't tell. */
export async function openIncident(contact: number, incident: Incident) {
  const key = keyOf(contact, incident.fields.pedido, incident.subject)
  const open = inDoubt.get(key) ?? ticketOpening(contact)
  const { ticket, isUnclear } = await open(incident)
  if (ticket) inDoubt.delete(key)
  else if (isUnclear) inDoubt.set(key, open)
  return ticket
}

function ticketOpening(contact: number) {
  let created: FoundTicket | undefined
  const save = newThing<Opened, Incident>({
    of: `tickets ${contact}`,
    find: tries => findOpened(contact, tries),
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
  return async (incident: Incident) => {
    const { isDone, isUnclear, thing } = await save(incident)
    return { ticket: isDone ? (thing ?? created) : undefined, isUnclear }
  }
}

async function findOpened(contact: number, tries: Incident[]): Promise<Opened | null | undefined> {
  const { fields, subject } = tries.at(-1)!
  let ticket: FoundTicket | null | undefined
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    ticket = await findTicket(contact, fields.pedido, subject)
    if (ticket) break
  }
  if (!ticket) return ticket

  const { value: messages } = await getTicketMessages(ticket.id)
  if (!messages) return
  const own = messages.filter(({ isOwn }) => isOwn).map(({ text }) => wordsOf(text))
  // a ticket from before is none of theirs
  const first = tries.find(({ text }) => wordsOf(text) === own[0])
  const isFirst = ({ text, fields }: Incident) =>
    text === first?.text && fields.opcao_cliente?.id === first.fields.opcao_cliente?.id
  return {
    ...ticket,
    tells: incident => (own.length === 1 && isFirst(incident)) || own.at(-1) === wordsOf(correctionOf(incident)),
  }
}

/** A message can't change the choice of a refund: it names it. */
function correctionOf({ text, fields }: Incident) {
  const refund = fields.opcao_cliente && refundOptions[fields.opcao_cliente.id]
  return refund ? `${text}<p><b>Opção escolhida:</b> ${refund}.</p>` : text
}
