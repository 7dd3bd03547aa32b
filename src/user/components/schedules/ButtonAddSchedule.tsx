import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { push } from '#/routes/stack'
import type { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'

/** Opens the pages on which the customer books a video call or, with `schedule`, moves a booked one. */
export const ButtonAddSchedule = ({ controller, schedule }: { controller: MySchedulesController; schedule?: ScheduleModel }) => (
  <ButtonOutilneWidget onClick={() => push('CategorySchedulesPage', { controller, schedule })}>
    {schedule ? 'Alterar agendamento' : 'Novo agendamento'}
  </ButtonOutilneWidget>
)
