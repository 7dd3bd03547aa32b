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

export function openDestinationList({ isPerson }: UserModel) {
  if (isPerson) void push('AddressPage', { isSelection: true })
  else void push('CompanyPage', { isSelection: true })
}
