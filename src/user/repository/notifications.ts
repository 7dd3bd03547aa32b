import { del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { NotificationsModel } from '#/user/models/NotificationsModel'

const noBody = undefined

export const getNotifications = (customer: number) =>
  toResult(get(Environment.urlAux, path`/notifications/user/${customer}`, { token: 'aux' }), answer =>
    // the answer is the list itself, not a record with a list in `results`
    answer.parseWholeList(NotificationsModel.fromJson),
  )

// The functions below return true if the service did what was asked.

/** Marks a message as read. */
export async function readNotification(customer: number, id: string) {
  const answer = await put(Environment.urlAux, path`/notifications/${customer}/${id}`, noBody, { token: 'aux' })
  return answer.isSuccess
}

export async function deleteNotification(id: string) {
  const answer = await del(Environment.urlAux, path`/notifications/${id}`, { token: 'aux' })
  return answer.isSuccess
}

export async function deleteAllNotifications(customer: number) {
  const answer = await del(Environment.urlAux, path`/notifications/all/${customer}`, { token: 'aux' })
  return answer.isSuccess
}

/** Adds a message to the customer's inbox in the app. */
export async function saveNotification(customer: number, message: string, title: string) {
  // `idProduct` and `imgProduct` are empty, because the message isn't about a product
  const body = { codCli: String(customer), title, idProduct: '', imgProduct: '', message }
  const answer = await post(Environment.urlAux, '/notifications', body, { token: 'aux' })
  return answer.isSuccess
}
