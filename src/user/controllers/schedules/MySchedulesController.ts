import { dayFromToday, formatDate, shopDateParts } from '#/core/functions/dates'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveNotification } from '#/user/repository/notifications'
import { sendAndVerify } from '#/user/repository/outcome'
import { deleteSchedule, getMySchedule } from '#/user/repository/schedules'

/** The customer's talks with specialists. */
export class MySchedulesController extends Loader<ScheduleModel[]> {
  isRemoving = false
  /** For which a new time was last looked for: whoever comes back to that page finds it so. */
  selectedDate = getFirstWorkday()

  constructor(
    readonly user: UserModel,
    /** What a new talk is about; "000" for nothing in particular. */
    readonly idProduct: string,
  ) {
    super(() => getMySchedule(user.idClient))
  }

  deleteMySchedule = (schedule: ScheduleModel) =>
    this.runWithFlag('isRemoving', async () => {
      const notice = noticeForCurrentCustomer()
      const isOther = ({ idMeet }: ScheduleModel) => idMeet !== schedule.idMeet
      const { isDone } = await sendAndVerify({
        queue: getSchedulesQueue(this.user),
        send: () => deleteSchedule(schedule.idMeet),
        isApplied: async () => (await getMySchedule(this.user.idClient)).value?.every(isOther),
      })
      if (!isDone) return notice(true, 'Falha ao remover agendamento')
      this.value = this.value?.filter(isOther)
      notice(false, 'Agendamento removido com sucesso')
      const text = `Você removeu um agendamento do dia ${formatDate(schedule.date)} às ${schedule.start}:00 `
      void sendScheduleNotification(this.user, text)
    })
}

/** Today; on a Sunday, when nobody works, the day after. */
const getFirstWorkday = () => dayFromToday(shopDateParts().weekday === 0 ? 1 : 0)

/** How changes of them are named. */
export const getSchedulesQueue = ({ idClient }: UserModel) => `talks ${idClient}`

/** Into the customer's own inbox. */
export const sendScheduleNotification = ({ idClient }: UserModel, text: string) =>
  saveNotification(idClient, text, 'Agendamento Online').catch(() => false)
