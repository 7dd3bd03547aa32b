import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import type { Found } from '#/core/models/Found'
import type { UserModel } from '#/core/models/UserModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { isAffiliate, mainFirst, unread } from './customerData'

// Each reads one part of what the services keep of the customer anew. What can't be had stays as it was.

export const getAddress = reader(ClientRepository.getAllAddress, (user, addresses) => {
  user.addresses = mainFirst(addresses)
})

export const getCompany = reader(ClientRepository.getAllCompany, (user, companies) => {
  user.companies = mainFirst(companies)
})

export const updateCards = reader(
  code => ClientRepository.getCards(encrypted(String(code))),
  (user, cards) => {
    user.cards = cards
  },
)

/** Takes the partner's data because the customer's own may be older than the change that asks. */
export const getAffiliate = (activePartner: boolean, partnerCode: string) =>
  reader(ClientRepository.getPrivacy, (user, privacy) => {
    user.isAffiliate = isAffiliate(privacy, activePartner, partnerCode)
  })()

export const getNotifications = reader(ClientRepository.getNotifications, (user, notifications) => {
  user.unreadNotifications = unread(notifications)
})

/** Whether the service took the photo: without its word a new address tells. */
export async function updateProfileImage(photo: File | undefined, code: number) {
  const { userController } = scope
  const before = userController.user?.photo
  const isTaken = await ClientRepository.updateProfileImage(photo, code)
  await userController.updateUser(code)
  return isTaken || userController.user?.photo !== before
}

/** An answer counts only while the customer who asked is still there, and is not kept over a newer one. */
function reader<T>(ask: (code: number) => Promise<Found<T>>, keep: (user: UserModel, answer: T) => void) {
  const newest = newestOnly()
  return async (): Promise<Found<T>> => {
    const { userController } = scope
    const code = userController.user?.idClient
    if (!code) return { failure: { reason: 'refused' } }
    const isNewest = newest()
    const answer = await ask(code)
    if (userController.user?.idClient !== code) return { failure: { reason: 'refused' } }
    if (answer.failure || !isNewest()) return answer
    keep(userController.user, answer.value)
    userController.notifyListeners()
    return answer
  }
}
