import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { UserModel } from '#/core/models/UserModel'
import type { CheckoutController } from '../CheckoutController'

export async function saveOrRestorePartner(checkout: CheckoutController, customer: UserModel | undefined) {
  if (!customer) return
  // This partner was restored from the service, so there is nothing to save.
  if (checkout.isPartnerFromEarlierVisit) return
  const hasOpenedPartnerLink = checkout.partnerLink.length > 0
  if (hasOpenedPartnerLink) await savePartner(checkout, customer)
  else await restoreEarlierPartner(checkout, customer)
}

export async function savePartner({ partnerLink: [code] }: CheckoutController, customer: UserModel | undefined) {
  if (code && customer) await CheckoutRepository.saveAffiliates(code, customer.idClient).catch(() => undefined)
}

async function restoreEarlierPartner(checkout: CheckoutController, { idClient }: UserModel) {
  const [partner] = await CheckoutRepository.getAffiliates(idClient).catch(() => [])
  // `updatedAt` is the time of the customer's latest click on the partner's link.
  const clickedAt = toDateAndTimeText(partner?.updatedAt ?? '')
  if (!partner?.code || !clickedAt) return
  // If the customer has opened another partner's link or signed out during the request, don't restore the earlier partner.
  const hasNewPartner = checkout.partnerLink.length > 0
  const hasSignedOut = scope.userController.code !== idClient
  if (hasNewPartner || hasSignedOut) return
  checkout.earlierPartnerLink = [partner.code, clickedAt]
  checkout.partnerLink = checkout.earlierPartnerLink
}

/** "2026-05-10T15:30:00.000Z" becomes "2026-05-10 15:30:00". Returns undefined for any other text. */
function toDateAndTimeText(isoTime: string) {
  const [, day, time] = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d:\d\d)/.exec(isoTime) ?? []
  return day ? `${day} ${time}` : undefined
}
