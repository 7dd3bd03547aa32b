import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { NotificationsModel } from '#/user/models/NotificationsModel'

/** In the service's order; empty when it has none or doesn't tell. */
export async function getNotifications(code: number) {
  const answer = await get(Environment.urlAux, path`/notifications/user/${code}`, { token: 'aux' })
  return (answer.isOk && answer.list(undefined, NotificationsModel.fromJson)) || []
}
