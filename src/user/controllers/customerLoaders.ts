import { scope } from '#/appConfig/scope'
import { trackNewestRequest } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import { runInQueue } from '#/core/functions/runInQueue'
import type { Result } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { countUnread, getRelatedData, isAffiliate, sortMainFirst } from './fetchCustomer'

const retryDelay = 10_000
/** Milliseconds by which a service's list may lag behind what was done to it. */
export const listUpdateDelay = 2000

// Each reads one part of what the services keep of the customer anew. What can't be had stays as it was.

/** Who they are, how they are reached, and whom their invoices are made out to. */
export const loadCustomerRecord = createDataLoader(
  async (code): Promise<Result<UserModel>> => {
    const value = await ClientRepository.getCustomer(code).catch(() => undefined)
    return value ? { value } : { failure: { reason: 'failing' } }
  },
  // into the same object: answers that are still on their way are put there too
  (user, record) => Object.defineProperties(user, Object.getOwnPropertyDescriptors(Object.assign(record, getRelatedData(user)))),
)

export const getAddress = createDataLoader(ClientRepository.getAllAddress, (user, addresses) => {
  user.addresses = sortMainFirst(addresses)
})

export const getCompany = createDataLoader(ClientRepository.getAllCompany, (user, companies) => {
  user.companies = sortMainFirst(companies)
})

export const updateCards = createDataLoader(
  code => ClientRepository.getCards(encrypted(String(code))),
  (user, cards) => {
    user.cards = cards
  },
)

export const getAffiliate = createDataLoader(ClientRepository.getPrivacy, (user, privacy) => {
  user.isAffiliate = isAffiliate(privacy, user.activePartner, user.affiliatePartnerId)
})

export const getNotifications = createDataLoader(ClientRepository.getNotifications, (user, notifications) => {
  user.unreadNotifications = countUnread(notifications)
})

/** Whether the service took the photo. Where its answer got lost, a new address of the picture says so. */
export const updateProfileImage = (photo: File | undefined, code: number) =>
  runInQueue(`photo ${code}`, async () => {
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
function createDataLoader<T>(fetchData: (code: number) => Promise<Result<T>>, applyData: (user: UserModel, answer: T) => void) {
  const startRequest = trackNewestRequest()
  /** The customer who has changed it, until it was read anew. */
  let changedBy: number | undefined

  async function load(): Promise<Result<T>> {
    const { userController } = scope
    const code = userController.user?.idClient
    if (!code) return { failure: { reason: 'refused' } }
    const isNewest = startRequest()
    const answer = await fetchData(code)
    if (userController.user?.idClient !== code) return { failure: { reason: 'refused' } }
    if (!isNewest()) return answer
    if (answer.failure) {
      // a service that says no would say so again
      if (answer.failure.reason === 'refused') return answer
      setTimeout(() => void (isNewest() && userController.user?.idClient === code && load()), retryDelay)
      return answer
    }
    changedBy = undefined
    applyData(userController.user, answer.value)
    userController.notifyListeners()
    return answer
  }

  return Object.assign(load, {
    async reloadAfterChange() {
      changedBy = scope.userController.code
      const answer = await load()
      if (!Array.isArray(answer.value) || answer.value.length) return answer
      await wait(listUpdateDelay)
      return load()
    },
    /** What is known is from before the customer's own change. */
    isOutdated: () => changedBy !== undefined && changedBy === scope.userController.code,
  })
}
