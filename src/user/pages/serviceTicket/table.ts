import type { DialogTable } from '#/routes/dialogs'
import type { Nothing, PageTable } from '#/routes/table'

export type ServiceTicketPages = {
  DescriptionAndUploadPage: {
    withDescription: boolean
    descriptionRequired: boolean
    withUpload: boolean
    uploadRequired: boolean
  }
  FormInformationsPage: { isAddressForm: boolean }
  EmailFormPage: Nothing
  PhoneFormPage: Nothing
  TicketPage: { incidentId?: string; success: boolean; ticketNumber?: string; clientId: string }
}

export const serviceTicketPages: PageTable<ServiceTicketPages> = {
  DescriptionAndUploadPage: { title: 'Descreva o problema', address: '/ajuda/descricao', endsAtReload: true },
  FormInformationsPage: { title: 'Confirme seus dados', address: '/ajuda/dados', endsAtReload: true },
  EmailFormPage: { title: 'Alterar E-mail', address: '/ajuda/dados/email', endsAtReload: true },
  PhoneFormPage: { title: 'Alterar Telefone', address: '/ajuda/dados/telefone', endsAtReload: true },
  TicketPage: { title: 'Ticket', address: '/ajuda/ticket', link: false },
}

export type ServiceTicketDialogs = Nothing

export const serviceTicketDialogs: DialogTable<ServiceTicketDialogs> = {}
