import { ChangeNotifier } from '#/core/ChangeNotifier'
import { formatDate } from '#/core/functions/dates'
import { inTurn } from '#/core/functions/inTurn'
import { Loaded } from '#/core/Loaded'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { pushToken } from '#/platform/push'
import { wait } from '#/platform/wait'
import { newEntry } from '#/user/controllers/newEntry'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { wordOn } from '#/user/repository/outcome'
import { getAvailableSchedules, getMySchedule, moveSchedule, newSchedule } from '#/user/repository/schedules'
import { type MySchedulesController, noteForCustomer, talksOf } from './MySchedulesController'

const readingTime = 1000

/** Books a talk, or moves the one that is given. */
export class NewScheduleController extends ChangeNotifier {
  selectedHour = ''
  /** Those that are free on the selected day. */
  hours: Loaded<string[]>
  /** Up until the page has closed: a second tap books nothing. */
  isSaving = false
  #book: ReturnType<typeof newEntry<ScheduleModel, Time>>

  constructor(
    readonly list: MySchedulesController,
    readonly category: string,
    readonly schedule?: ScheduleModel,
  ) {
    super()
    this.hours = this.#hoursOfDay()
    this.#book = newEntry({
      of: talksOf(list.user),
      before: () => this.list.value ?? [],
      codeOf: ({ idMeet }) => idMeet,
      read: () => this.#read(),
      isSame,
      create: (time: Time) => this.#create(time),
      change: async (schedule, time) => wordOn(await this.#move(schedule, time)),
    })
  }

  get selectedDate() {
    return this.list.selectedDate
  }

  selectDate(date: Date) {
    this.list.selectedDate = date
    this.selectedHour = ''
    this.hours = this.#hoursOfDay()
    this.notifyListeners()
  }

  selectHour(hour: string) {
    this.selectedHour = hour
    this.notifyListeners()
  }

  #hoursOfDay() {
    const day = isoDay(this.selectedDate)
    return new Loaded(() => getAvailableSchedules(day))
  }

  /** Whether the talk stands, after the customer has had time to read so. */
  getSaveSchedule = async () => {
    if (!this.selectedHour) {
      OurSnackbar.snackBarOf(true, 'Selecione um dos horários disponíveis')
      return false
    }
    const notice = noticeForPresent()
    return this.during('isSaving', async () => {
      const { isDone, isUnclear } = await this.#send()
      if (!isDone) {
        if (!isUnclear) await this.#renewHours()
        notice(true, `Falha ao ${this.schedule ? 'atualizar' : 'salvar'}`)
        return false
      }
      notice(false, `Agendamento ${this.schedule ? 'atualizado' : 'salvo'} com sucesso`)
      const time = `dia ${formatDate(this.selectedDate)} às ${this.selectedHour}:00`
      void noteForCustomer(
        this.list.user,
        this.schedule ? `Você teve uma alteração no agendamento para ${time} ` : `Você tem um atendimento agendado para ${time}`,
      )
      await wait(readingTime)
      return true
    })
  }

  #send() {
    const time = { day: isoDay(this.selectedDate), start: this.selectedHour }
    const { schedule } = this
    if (!schedule) return this.#book(time)
    return inTurn(talksOf(this.list.user), () => this.#move(schedule, time))
  }

  /** Somebody else may have been quicker. */
  async #renewHours() {
    await this.hours.load()
    if (!this.hours.value?.includes(this.selectedHour)) this.selectedHour = ''
  }

  async #read() {
    return (await getMySchedule(this.list.user.idClient)).value
  }

  async #create({ day, start }: Time) {
    const { user, idProduct } = this.list
    return newSchedule({
      idCustomer: String(user.idClient),
      customer: nameOf(user),
      mail: user.email,
      phone: user.dddCellPhone + user.cellPhone,
      productId: idProduct,
      cpf_cnpj: documentOf(user),
      data: `${day} ${start}:00`,
      tokenDevice: await pushToken(),
      category: this.category,
    })
  }

  #move(schedule: ScheduleModel, { day, start }: Time) {
    const { user } = this.list
    return moveSchedule(schedule, { day, start }, { category: this.category, cpf_cnpj: documentOf(user), name: nameOf(user) })
  }
}

type Time = Pick<ScheduleModel, 'day' | 'start'>

const isSame = (one: Time, other: Time) => one.day === other.day && one.start === other.start

const nameOf = ({ newName }: UserModel) => newName.split(' ').slice(0, 2).join(' ').toUpperCase()
const documentOf = ({ document, isPerson }: UserModel) => (document ? masked(document, isPerson ? masks.cpf : masks.cnpj) : null)

/** "2027-05-10" */
const isoDay = (date: Date) => formatDate(date).split('/').reverse().join('-')
