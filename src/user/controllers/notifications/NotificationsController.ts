import { Loader } from '#/core/Loader'
import { wait } from '#/platform/wait'
import { getNotifications } from '#/user/controllers/customerLoaders'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

const ignoreError = () => undefined

/** Milliseconds until the service leaves a deleted message out of its list. */
const deletionDelay = 200

/** The customer's messages. Their account's page shows how many are unread, so the list comes by way of their own controller. */
export class NotificationsController extends Loader<NotificationsModel[]> {
  isDeleting = false

  constructor(readonly customer: number) {
    super(getNotifications)
  }

  get notifications() {
    return this.value ?? []
  }

  async markAsRead(notification: NotificationsModel) {
    if (notification.readed) return
    const isRead = await ClientRepository.readNotification(this.customer, notification.id).catch(() => false)
    if (isRead) {
      this.value = this.notifications.map(each => (each.id === notification.id ? { ...each, readed: true } : each))
      this.notifyListeners()
    }
    await getNotifications()
  }

  delete = ({ id }: NotificationsModel) =>
    this.#delete(
      () => ClientRepository.deleteNotification(id),
      notification => notification.id === id,
    )

  deleteAll = () =>
    this.#delete(
      () => ClientRepository.deleteAllNotifications(this.customer),
      () => true,
    )

  /** The list tells whether they are gone, whatever became of the answer; where it can't be read, a yes does. */
  #delete = (send: () => Promise<boolean>, isMeant: (notification: NotificationsModel) => boolean) =>
    this.runWithFlag('isDeleting', async () => {
      const notice = noticeForCurrentCustomer()
      const isDone = await send().catch(ignoreError)
      await wait(deletionDelay)
      await this.load()
      if (this.failure && isDone) this.value = this.notifications.filter(notification => !isMeant(notification))
      if (this.notifications.some(isMeant)) notice(true, 'Falha ao realizar ação')
    })
}
