import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { TicketRow } from '#/user/models/tickets/tickets'
import { getTickets } from '#/user/repository/tickets'

const orderings = {
  'Data de Criação': (one: TicketRow, other: TicketRow) => newestFirst(one.created, other.created),
  'Data de Modificação': (one: TicketRow, other: TicketRow) => newestFirst(one.updated, other.updated),
  Prazo: (one: TicketRow, other: TicketRow) => soonestFirst(one.deadline, other.deadline),
}

export type TicketOrdering = keyof typeof orderings
export const ticketOrderings = Object.keys(orderings) as TicketOrdering[]

/** The customer's tickets, or those of one order. */
export class TicketsController extends ChangeNotifier {
  tickets: TicketRow[] = []
  selectedFilter: TicketOrdering = 'Data de Criação'
  isLoading = true
  hasFailed = false
  #newest = newestOnly()

  constructor(
    readonly user: UserModel,
    readonly orderNumber?: string,
  ) {
    super()
    void this.getTickets()
  }

  /** Asks the desk anew, also for another ordering. */
  getTickets = async (filter: TicketOrdering = 'Data de Criação') => {
    const isNewest = this.#newest()
    this.selectedFilter = filter
    this.isLoading = true
    this.notifyListeners()
    const tickets = await getTickets(this.user.oracleContactId, this.orderNumber)
    if (!isNewest()) return
    this.hasFailed = !tickets
    this.tickets = [...(tickets ?? this.tickets)].sort(orderings[filter])
    this.isLoading = false
    this.notifyListeners()
  }
}

// what has no time stands last
const soonestFirst = (one: string, other: string) => (Date.parse(one) || Infinity) - (Date.parse(other) || Infinity) || 0
const newestFirst = (one: string, other: string) => (Date.parse(other) || 0) - (Date.parse(one) || 0)
