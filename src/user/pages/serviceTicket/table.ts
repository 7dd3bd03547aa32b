/*
 * Declares the pages and dialogs of the ticket steps twice over: as types that fix the parameters,
 * and as tables that give each one its title, address and loader. The keys of a table must match
 * those of its type, so a new page needs an entry in both.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { PageTable, Returns } from '#/routes/table'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import type { ServiceStep } from '#/user/pages/autoService/table'

export type ServiceTicketPages = {
  DescriptionAndUploadPage: ServiceStep & {
    withDescription: boolean
    descriptionRequired: boolean
    withUpload: boolean
    uploadRequired: boolean
  }
  /**
   * True asks for the address, false for the contact data.
   */
  FormInformationsPage: ServiceStep & { isAddressForm: boolean }
  EmailFormPage: { controller: AutoServiceController }
  PhoneFormPage: { controller: AutoServiceController }
  /**
   * These parameters are plain values rather than live objects, so the table entry of this page
   * lists none as `memoryOnly`.
   */
  TicketPage: {
    success: boolean
    incidentId?: string
    ticketNumber?: string
    customer: number
    /** The code of the order's owner: the customer, or one of their companies. */
    clientId: string
    orderId: string
    orderDate: string
  }
}

export const serviceTicketPages: PageTable<ServiceTicketPages> = {
  DescriptionAndUploadPage: {
    title: 'Descreva o problema',
    address: '/ajuda/descricao',
    // The import runs only when `load` is called, so the code of a page isn't fetched together
    // with this table.
    load: () => import('./DescriptionAndUploadPage'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  FormInformationsPage: {
    title: 'Confirme seus dados',
    address: '/ajuda/dados',
    load: () => import('./FormInformationsPage'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  EmailFormPage: {
    title: 'Alterar E-mail',
    address: '/ajuda/dados/email',
    load: () => import('./EmailFormPage'),
    memoryOnly: ['controller'],
    endsAtReload: true,
  },
  PhoneFormPage: {
    title: 'Alterar Telefone',
    address: '/ajuda/dados/telefone',
    load: () => import('./PhoneFormPage'),
    memoryOnly: ['controller'],
    endsAtReload: true,
  },
  TicketPage: {
    title: 'Ticket',
    address: '/ajuda/ticket',
    link: false,
    load: () => import('./TicketPage'),
  },
}

export type ServiceTicketDialogs = {
  /**
   * This dialog answers its opener with a boolean, whereas `DuplicateTicket` only receives data.
   */
  ConfirmTicket: Returns<boolean>
  DuplicateTicket: { id: string; ticketNumber: string }
}

export const serviceTicketDialogs: DialogTable<ServiceTicketDialogs> = {
  ConfirmTicket: {
    kind: 'dialog',
    load: () => import('#/user/components/serviceTicket/ConfirmTicket'),
  },
  DuplicateTicket: {
    kind: 'dialog',
    load: () => import('#/user/components/serviceTicket/DuplicateTicket'),
  },
}
