import type { UserModel } from '#/core/models/UserModel'
import { preload, push, replace } from '#/routes/stack'

/** Where the customer's orders go: a person's to an address, a company's to one of its companies. */
export function getDestinations(user: UserModel) {
  const { isPerson, destination, addresses, mainAddress, companies, mainCompany } = user
  const places = isPerson ? addresses : companies.map(({ address }) => address)
  return {
    main: isPerson ? mainAddress : mainCompany,
    mainZipCode: destination?.zipCode,
    zipCodes: places.map(({ zipCode }) => zipCode),
  }
}

export const preloadFirstForm = ({ isPerson }: UserModel) =>
  preload(isPerson ? 'NewAddressPage' : 'NewCompanyPage').catch(() => undefined)

/** The form for the very first one takes the delivery step's place, and gives it back once that is saved. */
export const openFirstForm = ({ isPerson }: UserModel) =>
  void (isPerson
    ? replace('NewAddressPage', { isDeliveryFlow: true, isFirstAddress: true })
    : replace('NewCompanyPage', { isDeliveryFlow: true, isFirstCompany: true }))

export const openNewForm = ({ isPerson }: UserModel) =>
  void (isPerson ? push('NewAddressPage', { isDeliveryFlow: true }) : push('NewCompanyPage', { isDeliveryFlow: true }))

export const openEditForm = ({ isPerson, mainAddress, mainCompany }: UserModel) =>
  void (isPerson
    ? push('NewAddressPage', { isDeliveryFlow: true, isEdit: true, addressId: mainAddress?.id })
    : push('NewCompanyPage', { isDeliveryFlow: true, isEdit: true, companyId: mainCompany?.idClient }))

export const openDestinationList = ({ isPerson }: UserModel) =>
  void (isPerson ? push('AddressPage', { isSelection: true }) : push('CompanyPage', { isSelection: true }))
