import { ChangeNotifier } from '#/core/ChangeNotifier'
import { formatDate } from '#/core/functions/dates'
import { runInQueue } from '#/core/functions/runInQueue'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { getPushToken } from '#/platform/push'
import { wait } from '#/platform/wait'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { toOutcome } from '#/user/repository/outcome'
import { getAvailableSchedules, getMySchedule, moveSchedule, newSchedule } from '#/user/repository/schedules'
import { getSchedulesQueue, type MySchedulesController, sendScheduleNotification } from './MySchedulesController'

/** Milliseconds in which the customer can read the notice before the page closes. */
const readingTime = 1000

/** Books an appointment, or moves the given `schedule` to another time. */
export class NewScheduleController extends ChangeNotifier {
  selectedHour = ''
  /** The free hours of the selected day. */
  hours: Loader<string[]>
  /** Stays true until the page closes, so that a second tap doesn't book again. */
  isSaving = false
  #createSchedule: ReturnType<typeof createEntryOnce<ScheduleModel, Time>>

  constructor(
    readonly list: MySchedulesController,
    readonly category: string,
    readonly schedule?: ScheduleModel,
  ) {
    super()
    this.hours = this.#createHoursLoader()
    this.#createSchedule = createEntryOnce({
      queue: getSchedulesQueue(list.user),
      getKnownEntries: () => this.list.value ?? [],
      getCode: ({ idMeet }) => idMeet,
      fetchEntries: () => this.#fetchSchedules(),
      isSame: isSameTime,
      create: (time: Time) => this.#sendNewSchedule(time),
      change: async (schedule, time) => toOutcome(await this.#sendScheduleChange(schedule, time)),
    })
  }

  get selectedDate() {
    return this.list.selectedDate
  }

  selectDateAndLoadHours(date: Date) {
    this.list.selectedDate = date
    this.selectedHour = ''
    this.hours = this.#createHoursLoader()
    this.notifyListeners()
  }

  selectHour(hour: string) {
    this.selectedHour = hour
    this.notifyListeners()
  }

  #createHoursLoader() {
    const day = formatIsoDay(this.selectedDate)
    return new Loader(() => getAvailableSchedules(day))
  }

  /** Books or moves the appointment. Returns true if that is done, after a pause in which the customer can read the notice. */
  getSaveSchedule = async () => {
    if (!this.selectedHour) {
      OurSnackbar.snackBarOf(true, 'Selecione um dos horários disponíveis')
      return false
    }
    const notice = prepareCustomerNotice()
    return this.runWithFlag('isSaving', async () => {
      const { isDone, isUnclear } = await this.#createOrMoveSchedule()
      if (!isDone) {
        if (!isUnclear) await this.#reloadHours()
        notice(true, `Falha ao ${this.schedule ? 'atualizar' : 'salvar'}`)
        return false
      }
      notice(false, `Agendamento ${this.schedule ? 'atualizado' : 'salvo'} com sucesso`)
      void sendScheduleNotification(this.list.user, this.#getInboxText())
      await wait(readingTime)
      return true
    })
  }

  #getInboxText() {
    const time = `dia ${formatDate(this.selectedDate)} às ${this.selectedHour}:00`
    return this.schedule
      ? `Você teve uma alteração no agendamento para ${time} `
      : `Você tem um atendimento agendado para ${time}`
  }

  #createOrMoveSchedule() {
    const time = { day: formatIsoDay(this.selectedDate), start: this.selectedHour }
    const { schedule } = this
    if (!schedule) return this.#createSchedule(time)
    return runInQueue(getSchedulesQueue(this.list.user), () => this.#sendScheduleChange(schedule, time))
  }

  /** Loads the free hours again, because somebody else may have booked the chosen one. */
  async #reloadHours() {
    await this.hours.load()
    if (!this.hours.value?.includes(this.selectedHour)) this.selectedHour = ''
  }

  async #fetchSchedules() {
    return (await getMySchedule(this.list.user.idClient)).value
  }

  async #sendNewSchedule({ day, start }: Time) {
    const { user, idProduct } = this.list
    return newSchedule({
      idCustomer: String(user.idClient),
      customer: getShortName(user),
      mail: user.email,
      phone: user.dddCellPhone + user.cellPhone,
      productId: idProduct,
      cpf_cnpj: formatDocument(user),
      data: `${day} ${start}:00`,
      tokenDevice: await getPushToken(),
      category: this.category,
    })
  }

  #sendScheduleChange(schedule: ScheduleModel, { day, start }: Time) {
    const { user } = this.list
    return moveSchedule(
      schedule,
      { day, start },
      { category: this.category, cpf_cnpj: formatDocument(user), name: getShortName(user) },
    )
  }
}

type Time = Pick<ScheduleModel, 'day' | 'start'>

const isSameTime = (one: Time, other: Time) => one.day === other.day && one.start === other.start

const getShortName = ({ newName }: UserModel) => newName.split(' ').slice(0, 2).join(' ').toUpperCase()
const formatDocument = ({ document, isPerson }: UserModel) =>
  document ? applyMask(document, isPerson ? masks.cpf : masks.cnpj) : null

/** Returns for example "2027-05-10". */
const formatIsoDay = (date: Date) => formatDate(date).split('/').reverse().join('-')
