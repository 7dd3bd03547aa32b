import type { PageTable } from '#/routes/table'

export type TicketsPages = {
  TicketsPage: { orderNumber?: string }
  /** Opened by `openTicket` only. */
  TicketDetailPage: {
    idTicket: string
    ticketNumber: string
    /** The code of whoever it was opened for: nobody else gets to see it. */
    customer: number
  }
  TicketCommentPage: { idTicket: string; ticketNumber: string; isFinalize: boolean; isReopen: boolean }
}

export const ticketsPages: PageTable<TicketsPages> = {
  TicketsPage: { title: 'Meus Tickets', address: ['/tickets/pedido/:orderNumber', '/tickets'] },
  TicketDetailPage: { title: 'Ticket', address: '/tickets/detalhes', link: false },
  TicketCommentPage: { title: 'Ticket', address: '/tickets/resposta', link: false },
}
