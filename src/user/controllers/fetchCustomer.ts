import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import { whenNetworkIdle } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** Milliseconds that a customer waits for what belongs to them. What comes later is added then. */
const maxWait = 2000

/**
 * A customer with the places where their orders go; none when there is no such customer. `onUpdate` runs as often as another part
 * arrives, until they are whole. One that can't be had stays as it was in `previousUser`: it must cost nobody their sign-in.
 */
export async function fetchCustomer(
  code: number,
  isPerson: boolean,
  previousUser: UserModel | undefined,
  onUpdate: (user: UserModel) => void,
) {
  const record = ClientRepository.getCustomer(code)
  const expected = fetchDestinations(code, isPerson)
  const user = await record
  if (!user) return
  if (previousUser?.idClient === code) Object.assign(user, getRelatedData(previousUser))
  const known = getRelatedData(user)

  async function addRelatedData(answer: Promise<Partial<RelatedData> | undefined>) {
    for (const [name, value] of Object.entries((await answer) ?? {}) as [keyof RelatedData, never][]) {
      // not over something that was read anew meanwhile
      if (user![name] === known[name]) user![name] = value
    }
    onUpdate(user!)
  }

  const places = addRelatedData(user.isPerson === isPerson ? expected : fetchDestinations(code, user.isPerson))
  const fetchCardsNotificationsAndPrivacy = () => [
    ClientRepository.getCards(encrypted(String(code))).then(({ value: cards }) => cards && { cards }),
    ClientRepository.getNotifications(code).then(({ value: list }) => list && { unreadNotifications: countUnread(list) }),
    ClientRepository.getPrivacy(code).then(
      ({ value: privacy }) =>
        privacy && {
          isAffiliate: isAffiliate(privacy, user.activePartner, user.affiliatePartnerId),
          isPrizeDrawAccepted: privacy.termoSorteio,
        },
    ),
  ]
  void whenNetworkIdle().then(async () => {
    await Promise.race([Promise.all([places, ...fetchCardsNotificationsAndPrivacy().map(addRelatedData)]), wait(maxWait)])
    user.isWhole = true
    onUpdate(user)
  })
  await Promise.race([places, wait(maxWait)])
  return user
}

/** Where their orders go: a person's to an address, a company's to one of its companies. */
async function fetchDestinations(code: number, isPerson: boolean): Promise<Partial<RelatedData> | undefined> {
  if (isPerson) {
    const { value: addresses } = await ClientRepository.getAllAddress(code)
    return addresses && { addresses: sortMainFirst(addresses) }
  }
  const { value: companies } = await ClientRepository.getAllCompany(code)
  return companies && { companies: sortMainFirst(companies) }
}

type RelatedData = ReturnType<typeof getRelatedData>

export const getRelatedData = ({
  isWhole,
  addresses,
  companies,
  cards,
  isAffiliate,
  isPrizeDrawAccepted,
  unreadNotifications,
}: UserModel) => ({
  isWhole,
  addresses,
  companies,
  cards,
  isAffiliate,
  isPrizeDrawAccepted,
  unreadNotifications,
})

export const sortMainFirst = <T extends { isMain: boolean }>(list: T[]) =>
  list.toSorted((a, b) => Number(b.isMain) - Number(a.isMain))

export const countUnread = (notifications: NotificationsModel[]) => notifications.filter(({ readed }) => !readed).length

/** Accepted terms alone make no affiliate: the partner has to be active and to have a code. */
export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
