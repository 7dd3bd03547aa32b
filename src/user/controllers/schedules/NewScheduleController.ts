import { ChangeNotifier } from '#/core/ChangeNotifier'
import { formatDate } from '#/core/functions/dates'
import { Loaded } from '#/core/Loaded'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { pushToken } from '#/platform/push'
import { wait } from '#/platform/wait'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { getAvailableSchedules, getMySchedule, newSchedule, updateSchedule } from '#/user/repository/schedules'
import { type MySchedulesController, noteForCustomer } from './MySchedulesController'

const readingTime = 1000

/** Books a talk, or moves the one that is given. */
export class NewScheduleController extends ChangeNotifier {
  selectedHour = ''
  /** Those that are free on the selected day. */
  hours: Loaded<string[]>
  /** Up until the page has closed: a second tap books nothing. */
  isSaving = false

  constructor(
    readonly list: MySchedulesController,
    readonly category: string,
    readonly schedule?: ScheduleModel,
  ) {
    super()
    this.hours = this.#hoursOfDay()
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
      const isSaved = (await this.#send()) || (await this.#isBooked())
      if (!isSaved) {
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

  async #send() {
    const { user, idProduct } = this.list
    const { isPerson } = user
    const name = user.newName.split(' ').slice(0, 2).join(' ').toUpperCase()
    const cpf_cnpj = user.document ? masked(user.document, isPerson ? masks.cpf : masks.cnpj) : null
    const data = `${isoDay(this.selectedDate)} ${this.selectedHour}:00`
    const { category } = this
    if (this.schedule) return updateSchedule(this.schedule, { category, data, cpf_cnpj, name })
    return newSchedule({
      idCustomer: String(user.idClient),
      customer: name,
      mail: user.email,
      phone: user.dddCellPhone + user.cellPhone,
      productId: idProduct,
      cpf_cnpj,
      data,
      tokenDevice: await pushToken(),
      category,
    })
  }

  /** The reply may be lost, and a second try be refused because of the first: the list tells, and nobody books twice. */
  async #isBooked() {
    const { list, schedule } = this
    const { value } = await getMySchedule(list.user.idClient)
    const isMeant = (id: string) => (schedule ? id === schedule.idMeet : !list.value?.some(({ idMeet }) => idMeet === id))
    const [day, hour] = [isoDay(this.selectedDate), this.selectedHour]
    return !!value?.some(each => isMeant(each.idMeet) && each.day === day && each.start === hour)
  }
}

/** "2027-05-10" */
const isoDay = (date: Date) => formatDate(date).split('/').reverse().join('-')
