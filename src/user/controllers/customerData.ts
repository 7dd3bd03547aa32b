import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import { whenLineIsFree } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** Milliseconds that a customer waits for what belongs to them. What comes later is added then. */
const patience = 2000

/**
 * A customer with the places where their orders go; none when there is no such customer. `onPart` runs as often as another part
 * arrives, until they are whole. One that can't be had stays as it was `before`: it must cost nobody their sign-in.
 */
export async function loadCustomer(
  code: number,
  isPerson: boolean,
  before: UserModel | undefined,
  onPart: (user: UserModel) => void,
) {
  const record = ClientRepository.getCustomer(code)
  const expected = placesOf(code, isPerson)
  const user = await record
  if (!user) return
  if (before?.idClient === code) Object.assign(user, partsOf(before))
  const known = partsOf(user)

  async function add(answer: Promise<Partial<Parts> | undefined>) {
    for (const [name, value] of Object.entries((await answer) ?? {}) as [keyof Parts, never][]) {
      // not over something that was read anew meanwhile
      if (user![name] === known[name]) user![name] = value
    }
    onPart(user!)
  }

  const places = add(user.isPerson === isPerson ? expected : placesOf(code, user.isPerson))
  const askOthers = () => [
    ClientRepository.getCards(encrypted(String(code))).then(({ value: cards }) => cards && { cards }),
    ClientRepository.getNotifications(code).then(({ value: list }) => list && { unreadNotifications: unread(list) }),
    ClientRepository.getPrivacy(code).then(
      ({ value: privacy }) =>
        privacy && {
          isAffiliate: isAffiliate(privacy, user.activePartner, user.affiliatePartnerId),
          isPrizeDrawAccepted: privacy.termoSorteio,
        },
    ),
  ]
  void whenLineIsFree().then(async () => {
    await Promise.race([Promise.all([places, ...askOthers().map(add)]), wait(patience)])
    user.isWhole = true
    onPart(user)
  })
  await Promise.race([places, wait(patience)])
  return user
}

/** Where their orders go: a person's to an address, a company's to one of its companies. */
async function placesOf(code: number, isPerson: boolean): Promise<Partial<Parts> | undefined> {
  if (isPerson) {
    const { value: addresses } = await ClientRepository.getAllAddress(code)
    return addresses && { addresses: mainFirst(addresses) }
  }
  const { value: companies } = await ClientRepository.getAllCompany(code)
  return companies && { companies: mainFirst(companies) }
}

type Parts = ReturnType<typeof partsOf>

export const partsOf = ({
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

export const mainFirst = <T extends { isMain: boolean }>(list: T[]) =>
  list.toSorted((a, b) => Number(b.isMain) - Number(a.isMain))

export const unread = (notifications: NotificationsModel[]) => notifications.filter(({ readed }) => !readed).length

/** Accepted terms alone make no affiliate: the partner has to be active and to have a code. */
export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
