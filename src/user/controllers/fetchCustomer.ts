import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import { waitForIdleNetwork } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { ignoreEmptyList } from '#/user/repository/outcome'

/**
 * Milliseconds that a sign-in waits for the customer's addresses or companies. If these take longer, they are added when they
 * arrive. Cards and other data are requested later. If these take longer too, `isWhole` becomes true although some are missing.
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
 * Returns a customer's record with their addresses or, for a business customer, the companies for which they order. Undefined if
 * there is no such customer. Cards, notifications and consents follow later: `onUpdate` runs whenever some data has been added.
 * Data that can't be loaded keeps its value from `previousUser`.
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

  const addToUserWhenLoaded = async (request: LoadedFields) => {
    const loadedData = (await request) ?? {}
    for (const field of Object.keys(loadedData) as (keyof RelatedData)[]) {
      // if a value differs from `initialData`, a newer request has changed it meanwhile: keep it
      const hasChangedMeanwhile = user[field] !== initialData[field]
      if (!hasChangedMeanwhile) Object.assign(user, { [field]: loadedData[field] })
    }
    onUpdate(user)
  }

  const placesRequest = user.isPerson === isPerson ? likelyPlacesRequest : fetchAddressesOrCompanies(code, user.isPerson)
  const addingPlaces = addToUserWhenLoaded(placesRequest)
  void waitForIdleNetwork().then(async () => {
    const otherRequests = [fetchCards(code), fetchUnreadNotificationCount(code), fetchAffiliationAndPrizeDrawConsent(code, user)]
    const allData = Promise.all([addingPlaces, ...otherRequests.map(addToUserWhenLoaded)])
    await Promise.race([allData, wait(maxWait)])
    user.isWhole = true
    onUpdate(user)
  })
  await Promise.race([addingPlaces, wait(maxWait)])
  return user
}

type LoadedFields = Promise<Partial<RelatedData> | undefined>

/** Loads where orders can go: a private customer's addresses, or the companies for which a business customer orders. */
async function fetchAddressesOrCompanies(code: number, isPerson: boolean): LoadedFields {
  if (isPerson) {
    const addresses = ignoreEmptyList((await ClientRepository.getAllAddress(code)).value)
    return addresses && { addresses: sortMainFirst(addresses) }
  }
  const companies = ignoreEmptyList((await ClientRepository.getAllCompany(code)).value)
  return companies && { companies: sortMainFirst(companies) }
}

async function fetchCards(code: number): LoadedFields {
  const { value: cards } = await ClientRepository.getCards(encrypted(String(code)))
  return cards && { cards }
}

async function fetchUnreadNotificationCount(code: number): LoadedFields {
  const { value: notifications } = await ClientRepository.getNotifications(code)
  return notifications && { unreadNotifications: countUnread(notifications) }
}

async function fetchAffiliationAndPrizeDrawConsent(code: number, user: UserModel): LoadedFields {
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

export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
