import { ChangeNotifier } from '#/core/ChangeNotifier'
import { dayFromToday, formatDate } from '#/core/functions/dates'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveNotification } from '#/user/repository/notifications'
import { deleteSchedule, getMySchedule } from '#/user/repository/schedules'

/** The customer's talks with specialists. */
export class MySchedulesController extends ChangeNotifier {
  schedules: ScheduleModel[] = []
  isLoading = false
  hasFailed = false
  isRemoving = false
  /** For which a new time was last looked for: whoever comes back to that page finds it so. */
  selectedDate = firstDay()

  constructor(
    readonly user: UserModel,
    /** What a new talk is about; "000" for nothing in particular. */
    readonly idProduct: string,
  ) {
    super()
    void this.getMySchedules()
  }

  getMySchedules = () =>
    this.during('isLoading', async () => {
      const schedules = await getMySchedule(this.user.idClient)
      this.hasFailed = !schedules
      this.schedules = schedules ?? this.schedules
    })

  deleteMySchedule = (schedule: ScheduleModel) =>
    this.during('isRemoving', async () => {
      const isRemoved = await deleteSchedule(schedule.idMeet)
      await this.getMySchedules()
      // without a word of the service the list tells
      const isGone = isRemoved ?? (!this.hasFailed && !this.schedules.some(({ idMeet }) => idMeet === schedule.idMeet))
      if (!isGone) return OurSnackbar.snackBarOf(true, 'Falha ao remover agendamento')
      OurSnackbar.snackBarOf(false, 'Agendamento removido com sucesso')
      const text = `Você removeu um agendamento do dia ${formatDate(schedule.date)} às ${schedule.start}:00 `
      void noteForCustomer(this.user, text)
    })
}

/** Today; on a Sunday, when nobody works, the day after. */
const firstDay = () => dayFromToday(new Date().getDay() === 0 ? 1 : 0)

/** Into the customer's own inbox. */
export const noteForCustomer = ({ idClient }: UserModel, text: string) =>
  saveNotification(idClient, text, 'Agendamento Online').catch(() => false)
