import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import { inTurn } from '#/core/functions/inTurn'
import type { Found } from '#/core/models/Found'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { isAffiliate, mainFirst, partsOf, unread } from './customerData'

const retryPause = 10_000
/** Milliseconds by which a service's list may lag behind what was done to it. */
export const listLag = 2000

// Each reads one part of what the services keep of the customer anew. What can't be had stays as it was.

/** Who they are, how they are reached, and whom their invoices are made out to. */
export const getRecord = reader(
  async (code): Promise<Found<UserModel>> => {
    const value = await ClientRepository.getCustomer(code).catch(() => undefined)
    return value ? { value } : { failure: { reason: 'failing' } }
  },
  // into the same object: answers that are still on their way are put there too
  (user, record) => Object.defineProperties(user, Object.getOwnPropertyDescriptors(Object.assign(record, partsOf(user)))),
)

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

export const getAffiliate = reader(ClientRepository.getPrivacy, (user, privacy) => {
  user.isAffiliate = isAffiliate(privacy, user.activePartner, user.affiliatePartnerId)
})

export const getNotifications = reader(ClientRepository.getNotifications, (user, notifications) => {
  user.unreadNotifications = unread(notifications)
})

/** Whether the service took the photo. Where its answer got lost, a new address of the picture says so. */
export const updateProfileImage = (photo: File | undefined, code: number) =>
  inTurn(`photo ${code}`, async () => {
    const { userController } = scope
    // the one that is shown may be older than a try whose answer was lost
    const before = await ClientRepository.getCustomer(code).catch(() => undefined)
    const isTaken = await ClientRepository.updateProfileImage(photo, code)
    await userController.updateUser(code)
    return isTaken || (!!before && userController.user?.photo !== before.photo)
  })

/**
 * An answer counts only while the customer who asked is still there, and is not kept over a newer one. What fails is asked for
 * again, unless something newer was.
 */
function reader<T>(ask: (code: number) => Promise<Found<T>>, keep: (user: UserModel, answer: T) => void) {
  const newest = newestOnly()
  /** The customer who has changed it, until it was read anew. */
  let changer: number | undefined

  async function read(): Promise<Found<T>> {
    const { userController } = scope
    const code = userController.user?.idClient
    if (!code) return { failure: { reason: 'refused' } }
    const isNewest = newest()
    const answer = await ask(code)
    if (userController.user?.idClient !== code) return { failure: { reason: 'refused' } }
    if (!isNewest()) return answer
    if (answer.failure) {
      // a service that says no would say so again
      if (answer.failure.reason === 'refused') return answer
      setTimeout(() => void (isNewest() && userController.user?.idClient === code && read()), retryPause)
      return answer
    }
    changer = undefined
    keep(userController.user, answer.value)
    userController.notifyListeners()
    return answer
  }

  return Object.assign(read, {
    async afterChange() {
      changer = scope.userController.code
      const answer = await read()
      if (!Array.isArray(answer.value) || answer.value.length) return answer
      await wait(listLag)
      return read()
    },
    /** What is known is from before the customer's own change. */
    isOutdated: () => changer !== undefined && changer === scope.userController.code,
  })
}
