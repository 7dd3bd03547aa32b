import type { PageTable } from '#/routes/table'

interface TicketParams {
  idTicket: string
  ticketNumber: string
  /** The code of the customer who opened the page. The page closes if they sign out or somebody else signs in. */
  customer: number
}

export type TicketsPages = {
  TicketsPage: { orderNumber?: string }
  /** Open this page with `openTicket`, which adds the code of the signed-in customer. */
  TicketDetailPage: TicketParams
  TicketCommentPage: TicketParams & { isFinalize: boolean; isReopen: boolean }
}

export const ticketsPages: PageTable<TicketsPages> = {
  TicketsPage: {
    title: 'Meus Tickets',
    address: ['/tickets/pedido/:orderNumber', '/tickets'],
    load: () => import('./TicketsPage'),
  },
  TicketDetailPage: {
    title: 'Ticket',
    address: '/tickets/detalhes',
    link: false,
    load: () => import('./TicketDetailPage'),
  },
  TicketCommentPage: {
    title: 'Ticket',
    address: '/tickets/resposta',
    link: false,
    load: () => import('./TicketCommentPage'),
  },
}
