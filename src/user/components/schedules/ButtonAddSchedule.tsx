import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { push } from '#/routes/stack'
import type { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'

/** Opens the booking of a new video call or, with `schedule`, of another time for that call. */
export const ButtonAddSchedule = ({ controller, schedule }: { controller: MySchedulesController; schedule?: ScheduleModel }) => (
  <ButtonOutilneWidget onClick={() => push('CategorySchedulesPage', { controller, schedule })}>
    {schedule ? 'Alterar agendamento' : 'Novo agendamento'}
  </ButtonOutilneWidget>
)
