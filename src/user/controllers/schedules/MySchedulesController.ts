import { formatDate, getDayFromToday, getShopDateParts } from '#/core/functions/dates'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveNotification } from '#/user/repository/notifications'
import { isRemoved, sendAndVerify } from '#/user/repository/outcome'
import { deleteSchedule, getMySchedule } from '#/user/repository/schedules'

/** The customer's appointments for video calls with specialists. */
export class MySchedulesController extends Loader<ScheduleModel[]> {
  isRemoving = false
  /** The day that the customer has last chosen for an appointment. It is still chosen when they open `NewSchedulePage` again. */
  selectedDate = getFirstWorkday()

  constructor(
    readonly user: UserModel,
    /** The product that a new appointment is about, or "000" for none. */
    readonly idProduct: string,
  ) {
    super(() => getMySchedule(user.idClient))
  }

  deleteMySchedule = (schedule: ScheduleModel) =>
    this.runWithFlag('isRemoving', async () => {
      const notice = prepareCustomerNotice()
      const isOther = ({ idMeet }: ScheduleModel) => idMeet !== schedule.idMeet
      const { isDone } = await sendAndVerify({
        queue: getSchedulesQueue(this.user),
        send: () => deleteSchedule(schedule.idMeet),
        isApplied: async reply => isRemoved(await getMySchedule(this.user.idClient), isOther, reply),
      })
      if (!isDone) return notice.showError('Falha ao remover agendamento')
      this.replaceValue(this.value?.filter(isOther))
      notice.showInfo('Agendamento removido com sucesso')
      const text = `Você removeu um agendamento do dia ${formatDate(schedule.date)} às ${schedule.start}:00 `
      void sendScheduleNotification(this.user, text)
    })
}

/** Returns today, or Monday if today is a Sunday, because nobody works then. */
const getFirstWorkday = () => getDayFromToday(getShopDateParts().weekday === 0 ? 1 : 0)

export const getSchedulesQueue = ({ idClient }: UserModel) => `appointments ${idClient}`

/** Puts a message about an appointment into the customer's inbox in the app. */
export const sendScheduleNotification = ({ idClient }: UserModel, text: string) =>
  saveNotification(idClient, text, 'Agendamento Online').catch(() => false)
