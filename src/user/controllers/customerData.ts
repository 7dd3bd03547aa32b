import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** Milliseconds that a customer waits for what belongs to them. What comes later is added then. */
const patience = 2000

/**
 * A customer with all that the services keep of them; none when there is no such customer.
 * A part that can't be had stays as it was `before`: it must cost nobody their sign-in.
 * `onPart` runs as often as a part arrives, also once the customer is there.
 */
export async function loadCustomer(code: number, before: UserModel | undefined, onPart: (user: UserModel) => void) {
  // the record goes first: a browser sends only a few requests at a time. Most customers are persons, and have addresses
  const record = ClientRepository.getCustomer(code)
  const addresses = ClientRepository.getAllAddress(code).catch(unheard)
  const cards = ClientRepository.getCards(encrypted(String(code))).catch(unheard)
  const notifications = ClientRepository.getNotifications(code).catch(unheard)
  const privacy = ClientRepository.getPrivacy(code).catch(unheard)
  const user = await record
  if (!user) return
  if (before?.idClient === code) Object.assign(user, partsOf(before))
  const known = partsOf(user)

  async function add<T>(answer: Promise<T | undefined>, read: (answer: T) => Partial<Parts>) {
    const found = await answer
    if (found === undefined) return
    for (const [name, value] of Object.entries(read(found)) as [keyof Parts, never][]) {
      // not over something that was read anew meanwhile
      if (user![name] === known[name]) user![name] = value
    }
    onPart(user!)
  }

  const parts = [
    user.typePerson === 'F'
      ? add(addresses, addresses => ({ addresses: mainFirst(addresses) }))
      : add(ClientRepository.getAllCompany(code).catch(unheard), companies => ({ companies: mainFirst(companies) })),
    add(cards, cards => ({ cards })),
    add(notifications, notifications => ({ unreadNotifications: unread(notifications) })),
    add(privacy, privacy => ({
      isAffiliate: isAffiliate(privacy, user.activePartner, user.affiliatePartnerId),
      isPrizeDrawAccepted: privacy.termoSorteio,
    })),
  ]
  await Promise.race([Promise.all(parts), wait(patience)])
  return user
}

type Parts = ReturnType<typeof partsOf>

const partsOf = ({ addresses, companies, cards, isAffiliate, isPrizeDrawAccepted, unreadNotifications }: UserModel) => ({
  addresses,
  companies,
  cards,
  isAffiliate,
  isPrizeDrawAccepted,
  unreadNotifications,
})

const unheard = () => undefined

export const mainFirst = <T extends { isMain: boolean }>(list: T[]) =>
  list.toSorted((a, b) => Number(b.isMain) - Number(a.isMain))

export const unread = (notifications: NotificationsModel[]) => notifications.filter(({ readed }) => !readed).length

/** Accepted terms alone make no affiliate: the partner has to be active and to have a code. */
export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
