import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveTouchedFields } from './outcome'

function readAppointmentsOrFreeHours<T>(answer: Answer, fromJson: (json: unknown) => T) {
  // the answer is empty if the customer has never booked: then the list is empty too
  const isReadable = answer.hasFoundNothing || typeof answer.json === 'object'
  if (!isReadable) return undefined
  return answer.read('results').list('horarios', fromJson)
}

export const getMySchedule = (customer: number) =>
  toResult(get(Environment.urlSchedules, path`/meet/${customer}/customer`), answer =>
    readAppointmentsOrFreeHours(answer, ScheduleModel.fromMap),
  )

/** Returns the free hours of a day such as "2027-05-10", in the form "14:00". */
export const getAvailableSchedules = (day: string) =>
  toResult(post(Environment.urlSchedules, '/meet/time', { data: day }), answer => readAppointmentsOrFreeHours(answer, String))

/** Returns the subjects that an appointment can have. */
export const getAllCategories = () =>
  toResult(get(Environment.urlSchedules, '/category/all'), answer =>
    answer.parseList('results', json => read(json).text('description')),
  )

// The functions below return undefined if the answer is lost or unclear. The service may still have made the change. Only
// `moveAppointment` returns a result with `isUnclear` then.

interface NewSchedule {
  idCustomer: string
  customer: string
  mail: string
  phone: string
  productId: string
  cpf_cnpj: string | null
  /** "2027-05-10 14:00:00" */
  data: string
  tokenDevice: string
  category: string
}

export const newSchedule = (schedule: NewSchedule) => readAcceptance(post(Environment.urlSchedules, '/meet', schedule))

/**
 * Moves an appointment. Loads its notes first, because the request overwrites them and the specialist may have changed them.
 */
export function moveAppointment(
  { idMeet, idCustomer }: ScheduleModel,
  newTime: Pick<ScheduleModel, 'day' | 'start'>,
  { category, cpf_cnpj, name: customerName }: { category: string; cpf_cnpj: string | null; name: string },
) {
  return saveTouchedFields({
    queue: `appointment ${idMeet}`,
    read: () => findAppointment(Number(idCustomer), idMeet),
    touched: newTime,
    write: ({ customer, hashRoom, day, start, status, notes }) => {
      // `day` and `start` are the new ones
      const dateTime = `${day} ${start}:00.000`
      // the appointment may lack the customer's name
      const body = { category, cpf_cnpj, idCustomer, customer: customer || customerName, hashRoom, data: dateTime, status, notes }
      return readAcceptance(put(Environment.urlSchedules, path`/meet/${idMeet}/update`, body))
    },
  })
}

async function findAppointment(customer: number, idMeet: string) {
  const { value: schedules } = await getMySchedule(customer)
  return schedules?.find(schedule => schedule.idMeet === idMeet)
}

export const deleteSchedule = (idMeet: string) => readAcceptance(del(Environment.urlSchedules, path`/meet/${idMeet}`))

/** Saves how the customer rates the specialist of a video call. */
export function setRateCustomer(idMeet: string, grade: number, commentAttendant: string) {
  const rating = { rateAttendant: String(grade), commentAttendant }
  return readAcceptance(put(Environment.urlSchedules, path`/meet/${idMeet}/rate/customer`, rating))
}

async function readAcceptance(request: Promise<Answer>) {
  const answer = await request.catch(() => undefined)
  if (!answer || answer.isFailing) return undefined // the service may have made the change
  const isAccepted = answer.isOk && answer.read('results').text('status') === 'true'
  return { isAccepted }
}
