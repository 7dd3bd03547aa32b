import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { updateWholeRecord } from './outcome'

/** Reads the list `horarios`. It is missing if a customer has never booked, so any JSON without it counts as an empty list. */
function readSchedules<T>(answer: Answer, fromJson: (json: unknown) => T) {
  const isReadable = answer.isEmpty || typeof answer.json === 'object'
  return isReadable ? answer.read('results').list('horarios', fromJson) : undefined
}

/** Returns the customer's appointments. */
export const getMySchedule = (customer: number) =>
  toResult(get(Environment.urlSchedules, path`/meet/${customer}/customer`), answer =>
    readSchedules(answer, ScheduleModel.fromMap),
  )

/** Returns the free hours of a day such as "2027-05-10", in the form "14:00". */
export const getAvailableSchedules = (day: string) =>
  toResult(post(Environment.urlSchedules, '/meet/time', { data: day }), answer => readSchedules(answer, String))

/** Returns the subjects that an appointment can have. */
export const getAllCategories = () =>
  toResult(get(Environment.urlSchedules, '/category/all'), answer =>
    answer.parseList('results', json => read(json).text('description')),
  )

// The functions below return undefined if the answer is lost or unclear. The service may have made the change all the same.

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

export const newSchedule = (schedule: NewSchedule) => awaitOutcome(post(Environment.urlSchedules, '/meet', schedule))

/** Moves an appointment to another time. It is loaded again first, because the specialist may have changed its notes. */
export const moveSchedule = (
  { idMeet, idCustomer }: ScheduleModel,
  touched: Pick<ScheduleModel, 'day' | 'start'>,
  { name, ...details }: { category: string; cpf_cnpj: string | null; name: string },
) =>
  updateWholeRecord({
    queue: `appointment ${idMeet}`,
    read: async () => (await getMySchedule(Number(idCustomer))).value?.find(schedule => schedule.idMeet === idMeet),
    touched,
    write: ({ customer, hashRoom, day, start, status, notes }) => {
      const data = `${day} ${start}:00.000`
      const body = { ...details, idCustomer, customer: customer || name, hashRoom, data, status, notes }
      return awaitOutcome(put(Environment.urlSchedules, path`/meet/${idMeet}/update`, body))
    },
  })

export const deleteSchedule = (idMeet: string) => awaitOutcome(del(Environment.urlSchedules, path`/meet/${idMeet}`))

export const setRateCustomer = (idMeet: string, grade: number, commentAttendant: string) =>
  awaitOutcome(
    put(Environment.urlSchedules, path`/meet/${idMeet}/rate/customer`, { rateAttendant: String(grade), commentAttendant }),
  )

async function awaitOutcome(request: Promise<Answer>) {
  const answer = await request.catch(() => undefined)
  if (!answer || answer.isUnclear) return
  return { response: answer.isOk && answer.read('results').text('status') === 'true' }
}
