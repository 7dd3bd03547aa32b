import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import { runInQueue } from '#/core/functions/runInQueue'
import type { Result } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { countUnread, getRelatedData, isAffiliate, sortMainFirst } from './fetchCustomer'

const retryDelay = 10_000
/** Milliseconds that a service may take to show a change in its lists. */
export const listUpdateDelay = 2000

// Each of these functions loads one part of the customer's data again. If that fails, the part stays as it was.

/** Loads the customer's name, their contact data and the data for their invoices. */
export const loadCustomerRecord = createDataLoader(
  async (code): Promise<Result<UserModel>> => {
    const value = await ClientRepository.getCustomer(code).catch(() => undefined)
    return value ? { value } : { failure: { reason: 'failing' } }
  },
  (user, record) => {
    Object.assign(record, getRelatedData(user))
    // Copy into `user` instead of replacing it, because `fetchCustomer` may still be adding data to it. `Object.assign(user, …)`
    // would throw, because some fields of a customer have only a getter.
    Object.defineProperties(user, Object.getOwnPropertyDescriptors(record))
  },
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

/** Sends a profile photo and returns true if it was saved. */
export const updateProfileImage = (photo: File, code: number) =>
  runInQueue(`photo ${code}`, async () => {
    const { userController } = scope
    // If the answer to the upload gets lost, comparing the photos before and after tells whether the new one was saved. Load the
    // old photo for this, because the app's copy of the record may be outdated.
    const oldRecord = await ClientRepository.getCustomer(code).catch(() => undefined)
    const isAccepted = await ClientRepository.updateProfileImage(photo, code)
    // this sends nothing: it loads the record again, with the photo that the service has now
    await userController.updateUser(code)
    const hasPhotoChanged = !!oldRecord && userController.user?.photo !== oldRecord.photo
    return isAccepted || hasPhotoChanged
  })

/** A function that loads one part of the customer's data again, and has a `reloadAfterChange`. */
export type DataLoader<T> = ReturnType<typeof createDataLoader<T>>

/** The result if nobody is signed in, or if the customer has signed out while their data was loading. */
const customerGone: Result<never> = { failure: { reason: 'refused' } }

/**
 * Creates a function that loads one part of the customer's data. It ignores an answer if the customer has signed out meanwhile or
 * a newer request has started. If a request fails, it tries again later, except after a refusal or a newer request.
 */
function createDataLoader<T>(fetchData: (code: number) => Promise<Result<T>>, applyData: (user: UserModel, answer: T) => void) {
  const startRequest = createNewestRequestTracker()
  /** The code of the customer who has saved an entry that the app hasn't loaded yet. Undefined if there is none. */
  let customerWithOutdatedData: number | undefined

  async function loadCustomerData(): Promise<Result<T>> {
    const { userController } = scope
    const code = userController.user?.idClient
    if (!code) return customerGone
    const isNewest = startRequest()
    const answer = await fetchData(code)
    const { user } = userController
    if (user?.idClient !== code) return customerGone
    if (!isNewest()) return answer
    if (!answer.failure) showNewData(user, answer.value)
    // try again later, but not after a refusal, because the service would refuse that request too
    else if (answer.failure.reason !== 'refused') reloadCustomerDataLater(code, isNewest)
    return answer
  }

  function showNewData(user: UserModel, data: T) {
    // the newest request was sent after the customer's latest change, so the data count as up to date
    customerWithOutdatedData = undefined
    applyData(user, data)
    scope.userController.notifyListeners()
  }

  function reloadCustomerDataLater(customer: number, isNewest: () => boolean) {
    setTimeout(() => {
      const isSameCustomer = scope.userController.user?.idClient === customer
      if (isSameCustomer && isNewest()) void loadCustomerData()
    }, retryDelay)
  }

  return Object.assign(loadCustomerData, {
    /**
     * Call this when the customer has saved, chosen, removed, activated or deactivated an address or a company. Forgets the postal
     * code of their last freight simulation, because what they have said about their places since then counts instead. Then loads
     * the list again. Set `isCopyUpdated` if the app's copy of the list already has the change: the copy can then be used even if
     * the list can't be loaded.
     */
    async reloadAfterChange({ isCopyUpdated = false } = {}) {
      // Don't notify listeners before the list has loaded. Otherwise the page is drawn with the change and, if the service's list
      // doesn't have it yet, once more without it: a switch would move back.
      scope.userController.zipCodeShippingSimulator = ''
      // the copy lacks the change until `loadCustomerData` succeeds
      if (!isCopyUpdated) customerWithOutdatedData = scope.userController.code
      const answer = await loadCustomerData()
      // An empty list lacks the entry that was just saved, because the service hasn't updated it yet. After a removal, the list may
      // really be empty: then it does no harm to load it once more.
      const isEntryMissing = Array.isArray(answer.value) && answer.value.length === 0
      if (!isEntryMissing) return answer
      await wait(listUpdateDelay)
      return loadCustomerData()
    },
    /** Returns true if the app's data is older than the customer's own last change. */
    isOutdated: () => customerWithOutdatedData !== undefined && customerWithOutdatedData === scope.userController.code,
  })
}
