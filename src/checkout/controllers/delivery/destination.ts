import type { UserModel } from '#/core/models/UserModel'
import { push, replace } from '#/routes/stack'

/** Where the customer's orders go: a person's to an address, a company's to one of its companies. */
export function destinationsOf(user: UserModel) {
  const { addresses, mainAddress, companies, mainCompany } = user
  return user.typePerson === 'F'
    ? { main: mainAddress, mainZipCode: mainAddress?.zipCode, zipCodes: addresses.map(address => address.zipCode) }
    : { main: mainCompany, mainZipCode: mainCompany?.address.zipCode, zipCodes: companies.map(({ address }) => address.zipCode) }
}

/** The form for the very first one takes the delivery step's place, and gives it back once that is saved. */
export const openFirstForm = ({ typePerson }: UserModel) =>
  void (typePerson === 'F'
    ? replace('NewAddressPage', { isDeliveryFlow: true, isFirstAddress: true })
    : replace('NewCompanyPage', { isDeliveryFlow: true, isFirstCompany: true }))

export const openNewForm = ({ typePerson }: UserModel) =>
  void (typePerson === 'F' ? push('NewAddressPage', { isDeliveryFlow: true }) : push('NewCompanyPage', { isDeliveryFlow: true }))

export const openEditForm = ({ typePerson, mainAddress, mainCompany }: UserModel) =>
  void (typePerson === 'F'
    ? push('NewAddressPage', { isDeliveryFlow: true, isEdit: true, addressId: mainAddress?.id })
    : push('NewCompanyPage', { isDeliveryFlow: true, isEdit: true, companyId: mainCompany?.idClient }))

export const openList = ({ typePerson }: UserModel) =>
  void (typePerson === 'F' ? push('AddressPage', { isSelection: true }) : push('CompanyPage', { isSelection: true }))
