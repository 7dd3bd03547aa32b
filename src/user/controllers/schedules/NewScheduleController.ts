import { ChangeNotifier } from '#/core/ChangeNotifier'
import { formatDate } from '#/core/functions/dates'
import { runInQueue } from '#/core/functions/runInQueue'
import { Loader } from '#/core/Loader'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { getPushToken } from '#/platform/push'
import { wait } from '#/platform/wait'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { toOutcome } from '#/user/repository/outcome'
import { getAvailableSchedules, getMySchedule, moveAppointment, newSchedule } from '#/user/repository/schedules'
import { getSchedulesQueue, type MySchedulesController, sendScheduleNotification } from './MySchedulesController'

/** Milliseconds in which the customer can read the notice before the page closes. */
const readingTime = 1000

/** Books an appointment, or moves the given `schedule` to another time. */
export class NewScheduleController extends ChangeNotifier {
  selectedHour = ''
  /** The free hours of the selected day. */
  hours: Loader<string[]>
  /** True from the tap until the request has failed or the page closes, so that a second tap doesn't book again. */
  isSaving = false
  #createSchedule: ReturnType<typeof createEntryOnce<ScheduleModel, Time>>

  constructor(
    readonly schedulesController: MySchedulesController,
    readonly category: string,
    readonly schedule?: ScheduleModel,
  ) {
    super()
    this.hours = this.#createHoursLoader(schedulesController.selectedDate)
    this.#createSchedule = createEntryOnce({
      queue: getSchedulesQueue(schedulesController.user),
      getKnownEntries: () => this.schedulesController.value ?? [],
      getCode: ({ idMeet }) => idMeet,
      fetchEntries: async () => (await getMySchedule(schedulesController.user.idClient)).value,
      isSame: isSameTime,
      create: (time: Time) => this.#bookAppointment(time),
      change: async (schedule, time) => toOutcome(await this.#moveAppointment(schedule, time)),
    })
  }

  get selectedDate() {
    return this.schedulesController.selectedDate
  }

  selectDateAndLoadHours(date: Date) {
    this.schedulesController.selectedDate = date
    this.selectedHour = ''
    // this also starts to load the free hours of the new day
    this.hours = this.#createHoursLoader(date)
    this.notifyListeners()
  }

  selectHour(hour: string) {
    this.selectedHour = hour
    this.notifyListeners()
  }

  #createHoursLoader(date: Date) {
    const day = formatIsoDay(date)
    return new Loader(() => getAvailableSchedules(day))
  }

  /** Books or moves the appointment and shows a notice about the result. Returns true if that worked. */
  getSaveSchedule = async () => {
    if (!this.selectedHour) {
      showError('Selecione um dos horários disponíveis')
      return false
    }
    const notice = prepareCustomerNotice()
    return this.runWithFlag('isSaving', async () => {
      const { isDone, isUnclear } = await this.#createOrMoveSchedule()
      const texts = this.#getOutcomeTexts()
      if (isDone) {
        notice.showInfo(texts.success)
        void sendScheduleNotification(this.schedulesController.user, texts.inbox)
        // the page closes after this, so let the customer read the notice first
        await wait(readingTime)
        return true
      }
      // after a refusal, load the hours again: somebody else may have booked the chosen one
      if (!isUnclear) await this.#reloadHoursAndClearTakenHour()
      notice.showError(texts.failure)
      return false
    })
  }

  #getOutcomeTexts() {
    const time = `dia ${formatDate(this.selectedDate)} às ${this.selectedHour}:00`
    if (this.schedule) {
      return {
        success: 'Agendamento atualizado com sucesso',
        failure: 'Falha ao atualizar',
        inbox: `Você teve uma alteração no agendamento para ${time} `,
      }
    }
    return {
      success: 'Agendamento salvo com sucesso',
      failure: 'Falha ao salvar',
      inbox: `Você tem um atendimento agendado para ${time}`,
    }
  }

  #createOrMoveSchedule() {
    const { schedule } = this
    const time = { day: formatIsoDay(this.selectedDate), start: this.selectedHour }
    if (!schedule) return this.#createSchedule(time)
    // `#moveAppointment` can't enter the queue itself: `#createSchedule` calls it inside the queue, and would then wait forever.
    return runInQueue(getSchedulesQueue(this.schedulesController.user), () => this.#moveAppointment(schedule, time))
  }

  async #reloadHoursAndClearTakenHour() {
    await this.hours.load()
    const isHourFree = this.hours.value?.includes(this.selectedHour)
    if (!isHourFree) this.selectedHour = ''
  }

  async #bookAppointment({ day, start }: Time) {
    const { user, idProduct } = this.schedulesController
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

  #moveAppointment(schedule: ScheduleModel, time: Time) {
    const { user } = this.schedulesController
    const details = { category: this.category, cpf_cnpj: formatDocument(user), name: getShortName(user) }
    return moveAppointment(schedule, time, details)
  }
}

type Time = Pick<ScheduleModel, 'day' | 'start'>

const isSameTime = (one: Time, other: Time) => one.day === other.day && one.start === other.start

const getShortName = ({ newName }: UserModel) => newName.split(' ').slice(0, 2).join(' ').toUpperCase()
const formatDocument = ({ document, isPerson }: UserModel) =>
  document ? applyMask(document, isPerson ? masks.cpf : masks.cnpj) : null

/** Returns for example "2027-05-10". */
const formatIsoDay = (date: Date) => formatDate(date).split('/').reverse().join('-')
