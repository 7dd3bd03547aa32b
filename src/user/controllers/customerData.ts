import { encrypted } from '#/core/functions/Functions'
import type { UserModel } from '#/core/models/UserModel'
import type { NotificationsModel } from '#/user/models/NotificationsModel'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/**
 * A customer with all that the services keep of them; none when there is no such customer.
 * A part that can't be had stays as it was `before`: it must cost nobody their sign-in.
 */
export async function loadCustomer(code: number, before?: UserModel) {
  const known = before?.idClient === code ? before : undefined
  const ifPossible = <T>(answer: Promise<T>) => answer.catch(() => undefined)
  const related = Promise.all([
    ifPossible(ClientRepository.getPrivacy(code)),
    ifPossible(ClientRepository.getCards(encrypted(String(code)))),
    ifPossible(ClientRepository.getNotifications(code)),
  ])
  const user = await ClientRepository.getCustomer(code)
  if (!user) return

  const addresses = user.typePerson === 'F' ? await ifPossible(ClientRepository.getAllAddress(code)) : []
  const companies = user.typePerson === 'F' ? [] : await ifPossible(ClientRepository.getAllCompany(code))
  const [privacy, cards, notifications] = await related
  return Object.assign(user, {
    addresses: addresses?.length ? mainFirst(addresses) : (known?.addresses ?? []),
    companies: companies?.length ? mainFirst(companies) : (known?.companies ?? []),
    cards: cards ?? known?.cards ?? [],
    isAffiliate: privacy ? isAffiliate(privacy, user.activePartner, user.affiliatePartnerId) : (known?.isAffiliate ?? false),
    isPrizeDrawAccepted: privacy?.termoSorteio ?? known?.isPrizeDrawAccepted ?? false,
    unreadNotifications: notifications ? unread(notifications) : (known?.unreadNotifications ?? -1),
  })
}

export const mainFirst = <T extends { isMain: boolean }>(list: T[]) =>
  list.toSorted((a, b) => Number(b.isMain) - Number(a.isMain))

export const unread = (notifications: NotificationsModel[]) => notifications.filter(({ readed }) => !readed).length

/** Accepted terms alone make no affiliate: the partner has to be active and to have a code. */
export const isAffiliate = (privacy: PrivacyModel | undefined, activePartner: boolean, partnerCode: string) =>
  !!privacy?.termoAceiteAfiliados && activePartner && partnerCode !== ''
