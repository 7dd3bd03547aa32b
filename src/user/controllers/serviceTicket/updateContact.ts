import type { UserModel } from '#/core/models/UserModel'
import { changeEmailIfFree, changePersonalData } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedAddress, ConfirmedContact } from './ConfirmedContact'

const deskContactTypes = { person: 1, company: 2 }

/**
 * Saves the confirmed contact data at the service desk. Saves a changed e-mail address or phone also in the customer's account.
 * Returns a text for the customer about each change of the account that has failed.
 */
export async function updateContact(user: UserModel, { address, email, phone }: ConfirmedContact) {
  const { isPerson, document } = user
  // each `id` is a code of the service desk: for a person or company, for the kind of e-mail address and for the kind of phone
  const change = {
    customFields: { c: isPerson ? { cpf: document } : { cnpj: document } },
    contactType: { id: isPerson ? deskContactTypes.person : deskContactTypes.company },
    emails: email ? { address: email, addressType: { id: 0 } } : undefined,
    phones: phone ? { number: phone, phoneType: { id: 1 } } : undefined,
    ...(address?.street && buildAddressFields(address)),
  }
  const sendChange = () => updateContactTicket(Number(user.oracleContactId), change)
  const isSaved = await sendChange()
  // A second request does no harm if the first one has arrived. If it fails too, the customer isn't told.
  if (!isSaved) await sendChange()
  return changeAccountContact(user, { email, phone })
}

async function changeAccountContact(user: UserModel, { email, phone }: ConfirmedContact) {
  const failureTexts: string[] = []
  if (email) {
    const outcome = await changeEmailIfFree(user, email) // undefined if an account already has the address
    if (!outcome?.isDone) failureTexts.push('Não foi possível confirmar a alteração do seu e-mail')
  }
  if (phone) {
    const { isDone } = await changePersonalData(user, { phone })
    if (!isDone) failureTexts.push('Não foi possível confirmar a alteração do seu telefone')
  }
  return failureTexts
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
