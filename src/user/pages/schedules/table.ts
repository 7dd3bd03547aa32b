import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable, Returns } from '#/routes/table'
import type { DateDialogParams } from '#/user/components/schedules/DateDialog'
import type { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'

interface Booking {
  controller: MySchedulesController
  /** The video call to reschedule. Undefined for a new one. */
  schedule?: ScheduleModel
}

export type SchedulesPages = {
  /** `id` is the product that a new video call is about, or "000" for none. */
  MyShedulesPage: { id: string }
  CategorySchedulesPage: Booking
  /** Returns true if the video call was booked or moved. */
  NewSchedulePage: Booking & { description: string } & Returns<true>
  InstitutionalPage: NoParams
  CallPage: { schedule: ScheduleModel }
  /** `customer` had the video call. The page closes when they sign out. Undefined if the page was opened by its URL. */
  ServiceFeedbackPage: { idMeet: string; customer?: number }
}

export const schedulesPages: PageTable<SchedulesPages> = {
  MyShedulesPage: {
    title: 'Meus Agendamentos',
    address: '/agendamentos',
    link: { id: '000' },
    load: () => import('./MyShedulesPage'),
  },
  CategorySchedulesPage: {
    title: 'Categorias',
    address: '/agendamentos/categorias',
    load: () => import('./CategorySchedulesPage'),
    memoryOnly: ['controller', 'schedule'],
    endsAtReload: true,
  },
  NewSchedulePage: {
    title: 'Agendamento',
    address: '/agendamentos/novo',
    load: () => import('./NewSchedulePage'),
    memoryOnly: ['controller', 'schedule'],
    endsAtReload: true,
  },
  InstitutionalPage: {
    title: 'Atendimento por vídeo',
    address: '/agendamentos/como-funciona',
    load: () => import('./InstitutionalPage'),
  },
  CallPage: {
    title: 'Atendimento por vídeo',
    address: '/agendamentos/chamada',
    load: () => import('./CallPage'),
    memoryOnly: ['schedule'],
    endsAtReload: true,
  },
  ServiceFeedbackPage: {
    title: 'Avalie o atendimento',
    address: '/agendamentos/avaliacao/:idMeet',
    load: () => import('./ServiceFeedbackPage'),
  },
}

export type SchedulesDialogs = {
  DateDialog: DateDialogParams
}

export const schedulesDialogs: DialogTable<SchedulesDialogs> = {
  DateDialog: { kind: 'dialog', load: () => import('#/user/components/schedules/DateDialog') },
}
