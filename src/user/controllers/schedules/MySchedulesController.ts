import { dayFromToday, formatDate, shopClock } from '#/core/functions/dates'
import { Loaded } from '#/core/Loaded'
import type { UserModel } from '#/core/models/UserModel'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveNotification } from '#/user/repository/notifications'
import { settled } from '#/user/repository/outcome'
import { deleteSchedule, getMySchedule } from '#/user/repository/schedules'

/** The customer's talks with specialists. */
export class MySchedulesController extends Loaded<ScheduleModel[]> {
  isRemoving = false
  /** For which a new time was last looked for: whoever comes back to that page finds it so. */
  selectedDate = firstDay()

  constructor(
    readonly user: UserModel,
    /** What a new talk is about; "000" for nothing in particular. */
    readonly idProduct: string,
  ) {
    super(() => getMySchedule(user.idClient))
  }

  deleteMySchedule = (schedule: ScheduleModel) =>
    this.during('isRemoving', async () => {
      const notice = noticeForPresent()
      const isOther = ({ idMeet }: ScheduleModel) => idMeet !== schedule.idMeet
      const { isDone } = await settled({
        of: talksOf(this.user),
        ask: () => deleteSchedule(schedule.idMeet),
        holds: async () => (await getMySchedule(this.user.idClient)).value?.every(isOther),
      })
      if (!isDone) return notice(true, 'Falha ao remover agendamento')
      this.value = this.value?.filter(isOther)
      notice(false, 'Agendamento removido com sucesso')
      const text = `Você removeu um agendamento do dia ${formatDate(schedule.date)} às ${schedule.start}:00 `
      void noteForCustomer(this.user, text)
    })
}

/** Today; on a Sunday, when nobody works, the day after. */
const firstDay = () => dayFromToday(shopClock().weekday === 0 ? 1 : 0)

/** How changes of them are named. */
export const talksOf = ({ idClient }: UserModel) => `talks ${idClient}`

/** Into the customer's own inbox. */
export const noteForCustomer = ({ idClient }: UserModel, text: string) =>
  saveNotification(idClient, text, 'Agendamento Online').catch(() => false)
