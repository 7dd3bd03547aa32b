import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { updateWholeRecord } from './outcome'

/** Whoever has never booked gets an answer without a list. */
const readSchedules =
  <T>(fromJson: (json: unknown) => T) =>
  (answer: Answer) =>
    answer.isEmpty || typeof answer.json === 'object' ? answer.read('results').list('horarios', fromJson) : undefined

/** The customer's appointments. */
export const getMySchedule = (customer: number) =>
  toResult(get(Environment.urlSchedules, path`/meet/${customer}/customer`), readSchedules(ScheduleModel.fromMap))

/** The free hours of a day, "14:00". */
export const getAvailableSchedules = (data: string) =>
  toResult(post(Environment.urlSchedules, '/meet/time', { data }), readSchedules(String))

/** What a talk can be about. */
export const getAllCategories = () =>
  toResult(get(Environment.urlSchedules, '/category/all'), answer =>
    answer.list('results', json => read(json).text('description')),
  )

// These give what the service says; none when it had no say: it may have done it all the same.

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

/** To another time: the specialist may have written on it since it was last read. */
export const moveSchedule = (
  { idMeet, idCustomer }: ScheduleModel,
  touched: Pick<ScheduleModel, 'day' | 'start'>,
  { name, ...about }: { category: string; cpf_cnpj: string | null; name: string },
) =>
  updateWholeRecord({
    queue: `talk ${idMeet}`,
    read: async () => (await getMySchedule(Number(idCustomer))).value?.find(schedule => schedule.idMeet === idMeet),
    touched,
    write: ({ customer, hashRoom, day, start, status, notes }) => {
      const body = { ...about, idCustomer, customer: customer || name, hashRoom, data: `${day} ${start}:00.000`, status, notes }
      return awaitOutcome(put(Environment.urlSchedules, path`/meet/${idMeet}/update`, body))
    },
  })

export const deleteSchedule = (idMeet: string) => awaitOutcome(del(Environment.urlSchedules, path`/meet/${idMeet}`))

export const setRateCustomer = (idMeet: string, grade: number, commentAttendant: string) =>
  awaitOutcome(
    put(Environment.urlSchedules, path`/meet/${idMeet}/rate/customer`, { rateAttendant: String(grade), commentAttendant }),
  )

async function awaitOutcome(answer: Promise<Answer>) {
  const given = await answer.catch(() => undefined)
  if (!given || given.isUnclear) return
  return { response: given.isOk && given.read('results').text('status') === 'true' }
}
