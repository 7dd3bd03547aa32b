import { Loader } from '#/core/Loader'
import { wait } from '#/platform/wait'
import { getNotifications } from '#/user/controllers/customerLoaders'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

const ignoreError = () => undefined

/** Milliseconds until the service's list no longer contains a message that was deleted. */
const deletionDelay = 200

/** The messages in the customer's inbox. `getNotifications` also updates the number of unread ones on the account page. */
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
      this.value = this.notifications.map(entry => (entry.id === notification.id ? { ...entry, readed: true } : entry))
      this.notifyListeners()
    }
    await getNotifications()
  }

  delete = ({ id }: NotificationsModel) =>
    this.#deleteAndReload(
      () => ClientRepository.deleteNotification(id),
      notification => notification.id === id,
    )

  deleteAll = () =>
    this.#deleteAndReload(
      () => ClientRepository.deleteAllNotifications(this.customer),
      () => true,
    )

  /** Checks the result in the reloaded list, because the service may have deleted the messages although its answer got lost. */
  #deleteAndReload = (send: () => Promise<boolean>, isToDelete: (notification: NotificationsModel) => boolean) =>
    this.runWithFlag('isDeleting', async () => {
      const notice = prepareCustomerNotice()
      const isDone = await send().catch(ignoreError)
      await wait(deletionDelay)
      await this.load()
      // without a new list, the answer of the service counts
      if (this.failure && isDone) this.value = this.notifications.filter(notification => !isToDelete(notification))
      if (this.notifications.some(isToDelete)) notice(true, 'Falha ao realizar ação')
    })
}
