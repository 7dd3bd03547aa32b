import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { UserModel } from '#/core/models/UserModel'
import type { CheckoutController } from '../CheckoutController'

export async function getDeeplinkSaved(checkout: CheckoutController, customer: UserModel | undefined) {
  if (!customer || checkout.partnerLink === checkout.earlierPartnerLink) return
  const [code] = checkout.partnerLink
  if (code) return CheckoutRepository.saveAffiliates(code, customer.idClient).catch(() => undefined)

  const [known] = await CheckoutRepository.getAffiliates(customer.idClient).catch(() => [])
  const [, day, time] = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d:\d\d)/.exec(known?.updatedAt ?? '') ?? []
  // a link may have opened the app meanwhile
  if (!known?.code || !day || checkout.partnerLink.length || scope.userController.code !== customer.idClient) return
  checkout.earlierPartnerLink = [known.code, `${day} ${time}`]
  checkout.partnerLink = checkout.earlierPartnerLink
}
