import type { Nothing, PageTable } from '#/routes/table'

export type SchedulesPages = {
  MyShedulesPage: { id: string }
  CategorySchedulesPage: Nothing
  NewSchedulePage: { description: string }
  InstitutionalPage: Nothing
  CallPage: Nothing
  ServiceFeedbackPage: { idMeet: string }
}

export const schedulesPages: PageTable<SchedulesPages> = {
  MyShedulesPage: { title: 'Meus Agendamentos', address: '/agendamentos', link: { id: '000' } },
  CategorySchedulesPage: { title: 'Categorias', address: '/agendamentos/categorias', endsAtReload: true },
  NewSchedulePage: { title: 'Agendamento', address: '/agendamentos/novo', endsAtReload: true },
  InstitutionalPage: { title: 'Atendimento por vídeo', address: '/agendamentos/como-funciona' },
  CallPage: { title: 'Atendimento por vídeo', address: '/agendamentos/chamada', endsAtReload: true },
  ServiceFeedbackPage: { title: 'Avalie o atendimento', address: '/agendamentos/avaliacao/:idMeet' },
}
