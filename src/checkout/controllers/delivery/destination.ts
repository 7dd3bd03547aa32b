import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { preloadPage, push, replace } from '#/routes/stack'

/** Returns the main address or, if the customer buys for companies, the main company. Undefined if none is marked as main. */
export const getMainDestination = ({ isPerson, mainAddress, mainCompany }: UserModel) => (isPerson ? mainAddress : mainCompany)

export const getZipCodes = ({ isPerson, addresses, companies }: UserModel) =>
  isPerson ? addresses.map(({ zipCode }) => zipCode) : companies.map(({ address }) => address.zipCode)

export const preloadFormForFirstDestination = ({ isPerson }: UserModel) =>
  preloadPage(isPerson ? 'NewAddressPage' : 'NewCompanyPage').catch(() => undefined)

/** Replaces the delivery step with the form for the first address or company. After saving, the form opens the step again. */
export function openFormForFirstDestination({ isPerson }: UserModel) {
  if (isPerson) void replace('NewAddressPage', { isDeliveryFlow: true, isFirstAddress: true })
  else void replace('NewCompanyPage', { isDeliveryFlow: true, isFirstCompany: true })
}

export function openNewDestinationForm({ isPerson }: UserModel) {
  if (isPerson) void push('NewAddressPage', { isDeliveryFlow: true })
  else void push('NewCompanyPage', { isDeliveryFlow: true })
}

export function openEditDestinationForm({ isPerson, mainAddress, mainCompany }: UserModel) {
  if (isPerson) void push('NewAddressPage', { isDeliveryFlow: true, isEdit: true, addressId: mainAddress?.id })
  else void push('NewCompanyPage', { isDeliveryFlow: true, isEdit: true, companyId: mainCompany?.idClient })
}

/** Opens the list where the customer chooses an address or an active company. */
export function openDestinationList({ isPerson, companies }: UserModel) {
  if (isPerson) return void push('AddressPage', { isSelection: true })
  const hasActiveCompany = companies.some(({ isInactive }) => !isInactive)
  if (hasActiveCompany) return void push('CompanyPage', { isSelection: true })
  // Without `isSelection`, the page also lists the inactive companies, so that the customer can activate one.
  void push('CompanyPage')
  // Load the delivery options when the customer comes back, because they may also have made the company the main one.
  scope.userController.revalidateDelivery = true
}
