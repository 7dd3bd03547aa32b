import type { UserModel } from '#/core/models/UserModel'
import { changeEmailIfFree, changePersonalData } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedAddress, ConfirmedContact } from './ConfirmedContact'

/**
 * Saves the confirmed contact data at the service desk. Saves a changed e-mail address or phone also in the customer's account.
 * Returns a text for the customer about each change of the account that has failed.
 */
export async function updateContact(user: UserModel, { address, email, phone }: ConfirmedContact) {
  const { isPerson, document } = user
  // each `id` is a code of the service desk for a type of contact, address or phone
  const change = {
    customFields: { c: isPerson ? { cpf: document } : { cnpj: document } },
    contactType: { id: isPerson ? 1 : 2 },
    emails: email ? { address: email, addressType: { id: 0 } } : undefined,
    phones: phone ? { number: phone, phoneType: { id: 1 } } : undefined,
    ...(address?.street && buildAddressFields(address)),
  }
  const sendChange = () => updateContactTicket(Number(user.oracleContactId), change)
  const isSaved = await sendChange()
  // A second request does no harm if the first one has arrived. If it fails too, the customer isn't told.
  if (!isSaved) await sendChange()
  return changeAccountAndGetFaults(user, { email, phone })
}

async function changeAccountAndGetFaults(user: UserModel, { email, phone }: ConfirmedContact) {
  const faults: string[] = []
  if (email) {
    const outcome = await changeEmailIfFree(user, email)
    if (!outcome?.isDone) faults.push('Não foi possível confirmar a alteração do seu e-mail')
  }
  if (phone) {
    const { isDone } = await changePersonalData(user, { phone })
    if (!isDone) faults.push('Não foi possível confirmar a alteração do seu telefone')
  }
  return faults
}

function buildAddressFields(address: ConfirmedAddress) {
  const { street, number, district, complement, additionalInformation } = address
  const place = `${street}, ${number}, ${district}`
  return {
    address: {
      city: address.city,
      postalCode: address.zipCode.replace(/[-.]/g, ''),
      stateOrProvince: { lookupName: address.state },
      street: complement ? `${place}, ${complement}` : place,
    },
    notes: additionalInformation ? { text: additionalInformation } : undefined,
  }
}
