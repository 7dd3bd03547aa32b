import { isRecord, read } from '#/core/models/read'
import { type Answer, del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'

const asked = (answer: Promise<Answer>) => answer.catch(() => undefined)

/** The customer's appointments; none, not even an empty list, when the service doesn't tell. */
export async function getMySchedule(customer: number) {
  const answer = await asked(get(Environment.urlSchedules, path`/meet/${customer}/customer`))
  // who has never booked gets none
  return answer?.isOk && isRecord(answer.json) ? answer.read('results').list('horarios', ScheduleModel.fromMap) : undefined
}

/** The free hours of a day, "14:00"; none when the service doesn't tell. */
export async function getAvailableSchedules(data: string) {
  const answer = await asked(post(Environment.urlSchedules, '/meet/time', { data }))
  return answer?.isOk && isRecord(answer.json) ? answer.read('results').list('horarios', String) : undefined
}

/** What a talk can be about; none when the service doesn't tell. */
export async function getAllCategories() {
  const answer = await asked(get(Environment.urlSchedules, '/category/all'))
  return answer?.isOk ? answer.list('results', json => read(json).text('description')) : undefined
}

// These give whether the service did it; none when it had no say: it may have done it all the same.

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

export const newSchedule = (schedule: NewSchedule) => outcome(post(Environment.urlSchedules, '/meet', schedule))

export const updateSchedule = (
  { idMeet, idCustomer, customer, hashRoom, status, notes }: ScheduleModel,
  changes: { category: string; data: string; cpf_cnpj: string | null; name: string },
) => {
  const { category, data, cpf_cnpj, name } = changes
  const body = { category, idCustomer, cpf_cnpj, customer: customer || name, hashRoom, data: `${data}.000`, status, notes }
  return outcome(put(Environment.urlSchedules, path`/meet/${idMeet}/update`, body))
}

export const deleteSchedule = (idMeet: string) => outcome(del(Environment.urlSchedules, path`/meet/${idMeet}`))

export const setRateCustomer = (idMeet: string, grade: number, commentAttendant: string) =>
  outcome(put(Environment.urlSchedules, path`/meet/${idMeet}/rate/customer`, { rateAttendant: String(grade), commentAttendant }))

async function outcome(answer: Promise<Answer>) {
  const given = await asked(answer)
  if (!given || given.status >= 500) return
  return given.isOk && given.read('results').text('status') === 'true'
}
