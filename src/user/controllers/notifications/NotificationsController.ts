import { Loader } from '#/core/Loader'
import { wait } from '#/platform/wait'
import { getNotifications as reloadNotifications } from '#/user/controllers/customerLoaders'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { isRemoved, sendAndVerify } from '#/user/repository/outcome'

/** Milliseconds until the service's list no longer contains a message that was deleted. */
const deletionDelay = 200

interface Deletion {
  sendDeletion: () => Promise<boolean>
  isToDelete: (notification: NotificationsModel) => boolean
}

/** The messages in the customer's inbox. Loading them also updates the number of unread ones on the account page. */
export class NotificationsController extends Loader<NotificationsModel[]> {
  isDeleting = false

  constructor(readonly customer: number) {
    super(reloadNotifications)
  }

  get notifications() {
    return this.value ?? []
  }

  async markAsRead(notification: NotificationsModel) {
    if (notification.readed) return
    const isSaved = await ClientRepository.readNotification(this.customer, notification.id).catch(() => false)
    if (isSaved) this.replaceValue(this.value?.map(entry => (entry.id === notification.id ? { ...entry, readed: true } : entry)))
    // updates the number of unread messages on the account page
    await reloadNotifications()
  }

  delete = ({ id }: NotificationsModel) =>
    this.#deleteAndReload({
      sendDeletion: () => ClientRepository.deleteNotification(id),
      isToDelete: notification => notification.id === id,
    })

  deleteAll = () => {
    const ids = new Set(this.notifications.map(({ id }) => id)) // without messages that arrive meanwhile
    return this.#deleteAndReload({
      sendDeletion: () => ClientRepository.deleteAllNotifications(this.customer),
      isToDelete: notification => ids.has(notification.id),
    })
  }

  #deleteAndReload = ({ sendDeletion, isToDelete }: Deletion) =>
    this.runWithFlag('isDeleting', async () => {
      const notice = prepareCustomerNotice()
      const isOther = (notification: NotificationsModel) => !isToDelete(notification)
      const { isDone } = await sendAndVerify({
        queue: `notifications ${this.customer}`,
        send: async () => ((await sendDeletion()) ? { isAccepted: true } : undefined),
        isApplied: async reply => {
          await wait(deletionDelay)
          return isRemoved(await ClientRepository.getNotifications(this.customer), isOther, reply)
        },
      })
      if (!isDone) return notice.showError('Falha ao realizar ação')
      await wait(deletionDelay)
      await this.load()
      // if the new list can't be loaded, or is a moment behind, it still contains the deleted messages
      this.value = this.value?.filter(isOther)
    })
}
