import { Loaded } from '#/core/Loaded'
import { wait } from '#/platform/wait'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { getNotifications } from '#/user/controllers/ownData'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

const unheard = () => undefined

/** Milliseconds until the service leaves a deleted message out of its list. */
const settlingTime = 200

/** The customer's messages. Their account's page shows how many are unread, so the list comes by way of their own controller. */
export class NotificationsController extends Loaded<NotificationsModel[]> {
  isDeleting = false

  constructor(readonly customer: number) {
    super(getNotifications)
  }

  get notifications() {
    return this.value ?? []
  }

  async read(notification: NotificationsModel) {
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
    this.during('isDeleting', async () => {
      const notice = noticeForPresent()
      const isDone = await send().catch(unheard)
      await wait(settlingTime)
      await this.load()
      if (this.failure && isDone) this.value = this.notifications.filter(notification => !isMeant(notification))
      if (this.notifications.some(isMeant)) notice(true, 'Falha ao realizar ação')
    })
}
