import type { UserModel } from '#/core/models/UserModel'
import { changeEmailIfFree, changePersonalData } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedAddress, ConfirmedContact } from './ConfirmedContact'

/** The service desk's codes for types of contacts. */
const contactTypes = { person: 1, company: 2 }

/**
 * Saves the confirmed contact data at the service desk. Saves a changed e-mail address or phone also in the customer's account.
 * Returns a text for the customer about each change of the account that has failed.
 */
export async function updateContact(user: UserModel, { address, email, phone }: ConfirmedContact) {
  const { isPerson, document } = user
  // each `id` is a code of the service desk: a contact may have several e-mail addresses and phones, each of another type
  const change = {
    customFields: { c: isPerson ? { cpf: document } : { cnpj: document } },
    contactType: { id: isPerson ? contactTypes.person : contactTypes.company },
    emails: email ? { address: email, addressType: { id: 0 } } : undefined,
    phones: phone ? { number: phone, phoneType: { id: 1 } } : undefined,
    ...(address?.street && buildAddressFields(address)),
  }
  const sendChange = () => updateContactTicket(Number(user.oracleContactId), change)
  const isSaved = await sendChange()
  // A second request does no harm if the first one has arrived. If it fails too, the customer isn't told.
  if (!isSaved) await sendChange()
  return changeAccountContactAndGetFaults(user, { email, phone })
}

async function changeAccountContactAndGetFaults(user: UserModel, { email, phone }: ConfirmedContact) {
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
