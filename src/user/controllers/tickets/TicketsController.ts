import { Loaded } from '#/core/Loaded'
import type { UserModel } from '#/core/models/UserModel'
import type { TicketRow } from '#/user/models/tickets/tickets'
import { getTickets } from '#/user/repository/tickets'

const orderings = {
  'Data de Criação': (one: TicketRow, other: TicketRow) => newestFirst(one.created, other.created),
  'Data de Modificação': (one: TicketRow, other: TicketRow) => newestFirst(one.updated, other.updated),
  Prazo: (one: TicketRow, other: TicketRow) => soonestFirst(one.deadline, other.deadline),
}

type TicketOrdering = keyof typeof orderings
export const ticketOrderings = Object.keys(orderings) as TicketOrdering[]

/** The customer's tickets, or those of one order. */
export class TicketsController extends Loaded<TicketRow[]> {
  ordering: TicketOrdering = 'Data de Criação'

  constructor({ oracleContactId }: UserModel, order?: string) {
    super(() => getTickets(oracleContactId, order))
  }

  get tickets() {
    return this.value?.toSorted(orderings[this.ordering]) ?? []
  }

  order = (ordering: TicketOrdering) => {
    this.ordering = ordering
    this.notifyListeners()
  }
}

// what has no time stands last
const soonestFirst = (one: string, other: string) => (Date.parse(one) || Infinity) - (Date.parse(other) || Infinity) || 0
const newestFirst = (one: string, other: string) => (Date.parse(other) || 0) - (Date.parse(one) || 0)
