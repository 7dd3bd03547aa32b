import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatHour, ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { saveTouchedFields } from './outcome'

/** Reads appointments or free hours: the service sends both in a list called `horarios`. */
function readTimeSlots<T>(answer: Answer, fromJson: (json: unknown) => T) {
  // the service may answer with nothing if the customer has never booked: that counts as an empty list
  const isReadable = answer.hasFoundNothing || typeof answer.json === 'object'
  if (!isReadable) return undefined
  return answer.read('results').list('horarios', fromJson)
}

export const getMySchedule = (customer: number) =>
  toResult(get(Environment.urlSchedules, path`/meet/${customer}/customer`), answer =>
    readTimeSlots(answer, ScheduleModel.fromMap),
  )

/** Returns the free hours of a day such as "2027-05-10", in the form "14:00". */
export const getAvailableSchedules = (day: string) =>
  toResult(post(Environment.urlSchedules, '/meet/time', { data: day }), answer =>
    readTimeSlots(answer, hour => formatHour(String(hour))),
  )

/** Returns the subjects that an appointment can have. */
export const getAllCategories = () =>
  toResult(get(Environment.urlSchedules, '/category/all'), answer =>
    answer.parseList('results', json => read(json).text('description')),
  )

// If the answer is lost or unclear, the service may have made the change. The functions below then throw or return undefined,
// except for `moveAppointment`, whose result has `isUnclear`.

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

export const newSchedule = (schedule: NewSchedule) => post(Environment.urlSchedules, '/meet', schedule).then(readAcceptance)

/** Moves an appointment. The request also replaces its notes, so this loads them first: the specialist may have changed them. */
export function moveAppointment(
  { idMeet, idCustomer }: ScheduleModel,
  newTime: Pick<ScheduleModel, 'day' | 'start'>,
  { category, cpf_cnpj, name }: { category: string; cpf_cnpj: string | null; name: string },
) {
  return saveTouchedFields({
    queue: `appointment ${idMeet}`,
    read: () => findAppointment(Number(idCustomer), idMeet),
    touched: newTime,
    write: ({ customer: savedName, day, start, hashRoom, status, notes }) => {
      const customer = savedName || name // the appointment may lack the customer's name
      const data = `${day} ${start}:00.000`
      const body = { category, cpf_cnpj, idCustomer, customer, hashRoom, data, status, notes }
      return put(Environment.urlSchedules, path`/meet/${idMeet}/update`, body).then(readAcceptance)
    },
  })
}

async function findAppointment(customer: number, idMeet: string) {
  const { value: schedules } = await getMySchedule(customer)
  return schedules?.find(schedule => schedule.idMeet === idMeet)
}

export async function deleteSchedule(idMeet: string) {
  const answer = await del(Environment.urlSchedules, path`/meet/${idMeet}`)
  // this may be the 404 of a gateway while the service is down, so don't take it for the service's own refusal
  if (answer.isRefusal) return undefined
  return readAcceptance(answer)
}

/** Saves how the customer rates the specialist of a video call. */
export function setRateCustomer(idMeet: string, grade: number, commentAttendant: string) {
  const rating = { rateAttendant: String(grade), commentAttendant }
  return put(Environment.urlSchedules, path`/meet/${idMeet}/rate/customer`, rating).then(readAcceptance)
}

/** Returns undefined after an error, or if the answer is unclear. */
function readAcceptance(answer: Answer) {
  const { flag, has } = answer.read('results')
  // unlike the other services, this one says yes or no in the field `status`, if at all
  const saysYes = has('status') ? flag('status', null) : true
  const isUnclear = answer.isFailing || saysYes === null
  return isUnclear ? undefined : { isAccepted: saysYes && answer.isSuccess }
}
