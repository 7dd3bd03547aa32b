import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import { waitForIdleNetwork } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/**
 * Milliseconds that a sign-in waits for the addresses or companies. The other related data gets the same time: then `isWhole`
 * becomes true, even if something is still missing. What arrives later is still added.
 */
const maxWait = 2000

/** The fields that the service's record of a customer lacks. They are filled in after it has loaded. */
const relatedFields = [
  'isWhole',
  'addresses',
  'companies',
  'cards',
  'isAffiliate',
  'isPrizeDrawAccepted',
  'unreadNotifications',
] as const
type RelatedData = Pick<UserModel, (typeof relatedFields)[number]>

/**
 * Returns a customer's record with a person's addresses or a buyer's companies. Undefined if there is no such customer. Cards,
 * notifications and consents follow later: `onUpdate` runs whenever some data has been added. Data that can't be loaded keeps its
 * value from `previousUser`.
 */
export async function fetchCustomer(
  code: number,
  isPerson: boolean,
  previousUser: UserModel | undefined,
  onUpdate: (user: UserModel) => void,
) {
  const recordRequest = ClientRepository.getCustomer(code)
  // to save time, don't wait for the record: it may show that `isPerson` was wrong, but that is rare
  const likelyPlacesRequest = fetchAddressesOrCompanies(code, isPerson)
  const user = await recordRequest
  if (!user) return
  if (previousUser?.idClient === code) Object.assign(user, getRelatedData(previousUser))
  const initialData = getRelatedData(user)

  const addRelatedData = async (request: Promise<Partial<RelatedData> | undefined>) => {
    const loadedData = (await request) ?? {}
    for (const field of relatedFields) {
      const isLoaded = field in loadedData
      // a value that has changed meanwhile comes from a newer request: keep it
      const hasNewerValue = user[field] !== initialData[field]
      if (isLoaded && !hasNewerValue) Object.assign(user, { [field]: loadedData[field] })
    }
    onUpdate(user)
  }

  const placesRequest = user.isPerson === isPerson ? likelyPlacesRequest : fetchAddressesOrCompanies(code, user.isPerson)
  const addingPlaces = addRelatedData(placesRequest)
  void waitForIdleNetwork().then(async () => {
    const otherRequests = [fetchCards(code), fetchUnreadCount(code), fetchAffiliationAndConsents(code, user)]
    const allData = Promise.all([addingPlaces, ...otherRequests.map(addRelatedData)])
    await Promise.race([allData, wait(maxWait)])
    user.isWhole = true
    onUpdate(user)
  })
  await Promise.race([addingPlaces, wait(maxWait)])
  return user
}

// Each of these functions returns the fields that it has loaded for the customer, or undefined if they can't be loaded.

/** Returns the places where the customer's orders can go: a person's addresses, or a buyer's companies. */
async function fetchAddressesOrCompanies(code: number, isPerson: boolean): Promise<Partial<RelatedData> | undefined> {
  if (isPerson) {
    const { value: addresses } = await ClientRepository.getAllAddress(code)
    return addresses && { addresses: sortMainFirst(addresses) }
  }
  const { value: companies } = await ClientRepository.getAllCompany(code)
  return companies && { companies: sortMainFirst(companies) }
}

async function fetchCards(code: number) {
  const { value: cards } = await ClientRepository.getCards(encrypted(String(code)))
  return cards && { cards }
}

async function fetchUnreadCount(code: number) {
  const { value: notifications } = await ClientRepository.getNotifications(code)
  return notifications && { unreadNotifications: countUnread(notifications) }
}

async function fetchAffiliationAndConsents(code: number, user: UserModel) {
  const { value: privacy } = await ClientRepository.getPrivacy(code)
  return (
    privacy && {
      isAffiliate: isAffiliate(privacy, user.activePartner, user.affiliatePartnerId),
      isPrizeDrawAccepted: privacy.termoSorteio,
    }
  )
}

export const getRelatedData = (user: UserModel) =>
  Object.fromEntries(relatedFields.map(field => [field, user[field]])) as RelatedData

export const sortMainFirst = <T extends { isMain: boolean }>(list: T[]) =>
  list.toSorted((a, b) => Number(b.isMain) - Number(a.isMain))

export const countUnread = (notifications: NotificationsModel[]) => notifications.filter(({ readed }) => !readed).length

/** The accepted terms alone aren't enough: an affiliate is also an active partner with a code. */
export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
