/*
 * Loads a customer's tickets and sorts them for display. The labels in `orderings` are also the
 * choices that can be selected. Selecting one only notifies the listeners: `tickets` sorts anew
 * when it is read, without another request.
 */
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import type { TicketRow } from '#/user/models/tickets/tickets'
import { getTickets } from '#/user/repository/tickets'

const orderings = {
  'Data de Criação': (one: TicketRow, other: TicketRow) => compareNewestFirst(one.created, other.created),
  'Data de Modificação': (one: TicketRow, other: TicketRow) => compareNewestFirst(one.updated, other.updated),
  Prazo: (one: TicketRow, other: TicketRow) => compareSoonestFirst(one.deadline, other.deadline),
}

type TicketOrdering = keyof typeof orderings
export const ticketOrderings = Object.keys(orderings) as TicketOrdering[]

/** The customer's requests for help: all of them, or those about one purchase. */
export class TicketsController extends Loader<TicketRow[]> {
  ordering: TicketOrdering = 'Data de Criação'

  constructor({ oracleContactId }: UserModel, order?: string) {
    super(() => getTickets(oracleContactId, order))
  }

  get tickets() {
    // `toSorted` returns a copy, so the loaded `value` keeps its own order.
    return this.value?.toSorted(orderings[this.ordering]) ?? []
  }

  setOrdering = (ordering: TicketOrdering) => {
    this.ordering = ordering
    this.notifyListeners()
  }
}

/**
 * Must be finite: two tickets without a deadline then differ by 0 and keep their order, whereas
 * Infinity minus Infinity is NaN.
 */
const farFuture = Number.MAX_SAFE_INTEGER

// tickets without a time come last
const compareSoonestFirst = (one: string, other: string) => (Date.parse(one) || farFuture) - (Date.parse(other) || farFuture)
const compareNewestFirst = (one: string, other: string) => (Date.parse(other) || 0) - (Date.parse(one) || 0)
