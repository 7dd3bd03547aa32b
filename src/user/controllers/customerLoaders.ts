import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { encrypted } from '#/core/functions/Functions'
import { loadUntilUpdated } from '#/core/functions/loadUntilUpdated'
import { runInQueue } from '#/core/functions/runInQueue'
import type { Result } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { countUnread, getRelatedData, isAffiliate, sortMainFirst } from './fetchCustomer'

const retryDelay = 10_000

const failingService: Result<never> = { failure: { reason: 'failing' } }

// Each of these functions loads one part of the customer's data again. If that fails, the part stays as it was.

/** Loads the customer's name, their contact data and the data for their invoices. */
export const loadCustomerRecord = createDataLoader(
  async (code): Promise<Result<UserModel>> => {
    const value = await ClientRepository.getCustomer(code).catch(() => undefined)
    return value ? { value } : failingService
  },
  (user, record) => {
    Object.assign(record, getRelatedData(user))
    // Copy into `user` instead of replacing it, because `fetchCustomer` may still be adding data to it. `Object.assign(user, …)`
    // would throw, because some fields of a customer have only a getter.
    Object.defineProperties(user, Object.getOwnPropertyDescriptors(record))
  },
)

export const getAddress = createDataLoader(ClientRepository.getAllAddress, (user, addresses) => {
  // Nobody can remove their only address. So an empty list proves nothing: a gateway may have answered 404 for the service.
  if (addresses.length) user.addresses = sortMainFirst(addresses)
})

export const getCompany = createDataLoader(ClientRepository.getAllCompany, (user, companies) => {
  if (companies.length) user.companies = sortMainFirst(companies) // nobody can remove a company either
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
 * a newer request has started. If a request fails, it tries again later, except after a refusal or a newer request. If the data
 * lack the customer's latest change, it loads them up to four times, and keeps the app's copy until then.
 */
function createDataLoader<T>(fetchData: (code: number) => Promise<Result<T>>, applyData: (user: UserModel, answer: T) => void) {
  const startRequest = createNewestRequestTracker()
  /**
   * What the customer has changed last. `isCopyOutdated` is true if the app's copy lacks a change. Undefined as soon as the app has
   * loaded data with the change, or has given up.
   */
  let latestChange: { customer: number | undefined; isIn: (data: T) => boolean; isCopyOutdated: boolean } | undefined

  function isOutdated() {
    const { code } = scope.userController
    return code !== undefined && latestChange?.customer === code && latestChange.isCopyOutdated
  }

  async function loadCustomerData(): Promise<Result<T>> {
    const { userController } = scope
    const code = userController.user?.idClient
    if (!code) return customerGone
    const isNewest = startRequest()
    const isStillSignedIn = () => userController.user?.idClient === code
    const answer = await fetchWithLatestChange(code, () => isStillSignedIn() && isNewest())
    const { user } = userController
    if (user?.idClient !== code) return customerGone
    if (!isNewest()) return answer
    if (!answer.failure) showNewData(user, answer.value)
    // try again later, but not after a refusal, because the service would refuse that request too
    else if (answer.failure.reason !== 'refused') reloadCustomerDataLater(code, isNewest)
    return answer
  }

  async function fetchWithLatestChange(code: number, isStillNeeded: () => boolean): Promise<Result<T>> {
    const lacksChange = ({ value }: Result<T>) =>
      value !== undefined && latestChange?.customer === code && !latestChange.isIn(value)
    const answer = await loadUntilUpdated(
      () => fetchData(code),
      newAnswer => isStillNeeded() && lacksChange(newAnswer),
    )
    // The customer has changed an entry, so there must be one. If the list counted as empty, they would have to save it again.
    const isWronglyEmpty = lacksChange(answer) && Array.isArray(answer.value) && answer.value.length === 0
    return isWronglyEmpty ? failingService : answer
  }

  function showNewData(user: UserModel, data: T) {
    // the newest request was sent after the customer's latest change, so the data count as up to date
    latestChange = undefined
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
     * the list again.
     *
     * `isIn` tells whether a list contains the change. Compare as little as possible there: the service may write texts in its own
     * way, and the customer would then wait 6 s after each change.
     *
     * Set `isCopyUpdated` if the app's copy of the list already has the change. Then nobody waits for the list, and the copy can be
     * used even if the list can't be loaded.
     */
    async reloadAfterChange(isIn: (data: T) => boolean, { isCopyUpdated = false } = {}) {
      const { userController } = scope
      userController.zipCodeShippingSimulator = ''
      // an earlier change may be missing too
      latestChange = { customer: userController.code, isIn, isCopyOutdated: !isCopyUpdated || isOutdated() }
      const loading = loadCustomerData()
      if (isCopyUpdated) userController.notifyListeners()
      else await loading
    },
    /** Returns true if the app's data is older than the customer's own last change. */
    isOutdated,
  })
}
