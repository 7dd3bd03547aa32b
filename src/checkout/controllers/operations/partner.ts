import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { UserModel } from '#/core/models/UserModel'
import type { CheckoutController } from '../CheckoutController'

export async function saveOrRestorePartner(checkout: CheckoutController, customer: UserModel | undefined) {
  if (!customer || checkout.partnerLink === checkout.earlierPartnerLink) return
  const [newCode] = checkout.partnerLink
  if (newCode) return CheckoutRepository.saveAffiliates(newCode, customer.idClient).catch(() => undefined)

  const [earlier] = await CheckoutRepository.getAffiliates(customer.idClient).catch(() => [])
  const [, day, time] = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d:\d\d)/.exec(earlier?.updatedAt ?? '') ?? []
  if (!earlier?.code || !day) return
  // Meanwhile a partner's link may have opened the app, or the customer may have signed out.
  if (checkout.partnerLink.length || scope.userController.code !== customer.idClient) return
  checkout.earlierPartnerLink = [earlier.code, `${day} ${time}`]
  checkout.partnerLink = checkout.earlierPartnerLink
}
