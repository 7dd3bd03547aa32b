import type { UserModel } from '#/core/models/UserModel'
import { changeEmailIfFree, changePersonalData } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedAddress, ConfirmedContact } from './ConfirmedContact'

/**
 * Saves the confirmed contact data at the service desk. Saves a changed e-mail address or phone also in the customer's account.
 * Returns a text for the customer about each change of the account that has failed.
 */
export async function updateContact(user: UserModel, { address, email, phone }: ConfirmedContact) {
  const { isPerson } = user
  const change = {
    customFields: { c: isPerson ? { cpf: user.document } : { cnpj: user.document } },
    contactType: { id: isPerson ? 1 : 2 },
    ...(address?.street && buildAddressFields(address)),
    ...(email && { emails: { address: email, addressType: { id: 0 } } }),
    ...(phone && { phones: { number: phone, phoneType: { id: 1 } } }),
  }
  const update = () => updateContactTicket(Number(user.oracleContactId), change)
  // a second request does no harm if the first one has arrived
  if (!(await update())) await update()

  const faults: string[] = []
  if (email && !(await changeEmailIfFree(user, email))?.isDone)
    faults.push('Não foi possível confirmar a alteração do seu e-mail')
  if (phone && !(await changePersonalData(user, { phone })).isDone) {
    faults.push('Não foi possível confirmar a alteração do seu telefone')
  }
  return faults
}

const buildAddressFields = (address: ConfirmedAddress) => ({
  address: {
    city: address.city,
    postalCode: address.zipCode.replace(/[-.]/g, ''),
    stateOrProvince: { lookupName: address.state },
    street: `${address.street}, ${address.number}, ${address.district}${address.complement && `, ${address.complement}`}`,
  },
  ...(address.additionalInformation && { notes: { text: address.additionalInformation } }),
})
