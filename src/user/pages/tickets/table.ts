import type { PageTable } from '#/routes/table'

interface OneTicket {
  idTicket: string
  ticketNumber: string
  /** The code of whoever it was opened for: nobody else gets to see it. */
  customer: number
}

export type TicketsPages = {
  TicketsPage: { orderNumber?: string }
  /** Opened by `openTicket` only. */
  TicketDetailPage: OneTicket
  TicketCommentPage: OneTicket & { isFinalize: boolean; isReopen: boolean }
}

export const ticketsPages: PageTable<TicketsPages> = {
  TicketsPage: {
    title: 'Meus Tickets',
    address: ['/tickets/pedido/:orderNumber', '/tickets'],
    load: () => import('./TicketsPage').then(m => m.TicketsPage),
  },
  TicketDetailPage: {
    title: 'Ticket',
    address: '/tickets/detalhes',
    link: false,
    load: () => import('./TicketDetailPage').then(m => m.TicketDetailPage),
  },
  TicketCommentPage: {
    title: 'Ticket',
    address: '/tickets/resposta',
    link: false,
    load: () => import('./TicketCommentPage').then(m => m.TicketCommentPage),
  },
}
