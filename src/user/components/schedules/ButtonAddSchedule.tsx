import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { push } from '#/routes/stack'
import type { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'

/** The way to a new talk, or to another time for the one that is given. */
export const ButtonAddSchedule = ({ controller, schedule }: { controller: MySchedulesController; schedule?: ScheduleModel }) => (
  <ButtonOutilneWidget onClick={() => push('CategorySchedulesPage', { controller, schedule })}>
    {schedule ? 'Alterar agendamento' : 'Novo agendamento'}
  </ButtonOutilneWidget>
)
