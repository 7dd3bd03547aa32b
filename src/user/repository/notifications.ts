import { del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { NotificationsModel } from '#/user/models/NotificationsModel'

export const getNotifications = (code: number) =>
  toResult(get(Environment.urlAux, path`/notifications/user/${code}`, { token: 'aux' }), answer =>
    answer.parseList(undefined, NotificationsModel.fromJson),
  )

// The functions below return true if the service did what was asked.

export const readNotification = async (code: number, id: string) =>
  (await put(Environment.urlAux, path`/notifications/${code}/${id}`, undefined, { token: 'aux' })).isOk

export const deleteNotification = async (id: string) =>
  (await del(Environment.urlAux, path`/notifications/${id}`, undefined, { token: 'aux' })).isOk

export const deleteAllNotifications = async (code: number) =>
  (await del(Environment.urlAux, path`/notifications/all/${code}`, undefined, { token: 'aux' })).isOk

/** Adds a message to the customer's inbox in the app. */
export async function saveNotification(code: number, message: string, title: string) {
  const body = { codCli: String(code), title, idProduct: '', imgProduct: '', message }
  return (await post(Environment.urlAux, '/notifications', body, { token: 'aux' })).isOk
}
