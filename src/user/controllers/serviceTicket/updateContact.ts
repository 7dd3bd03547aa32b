import type { UserModel } from '#/core/models/UserModel'
import { changeEmailIfFree, changePersonalData } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedAddress, ConfirmedContact } from './ConfirmedContact'

/** The service desk's codes for the type of a contact (`person` or `company`), of an e-mail address and of a phone number. */
const deskTypes = { person: 1, company: 2, email: 0, phone: 1 }

/**
 * Saves the confirmed contact data at the service desk. Saves a changed e-mail address or phone also in the customer's account.
 * Returns a text for the customer about each change of the account that has failed.
 */
export async function updateContact(user: UserModel, contact: ConfirmedContact) {
  const change = buildDeskContactChange(user, contact)
  const sendChange = () => updateContactTicket(Number(user.oracleContactId), change)
  const isSaved = await sendChange()
  // try a second time: this does no harm if the first request has arrived although its answer got lost
  if (!isSaved) await sendChange()
  return changeAccountContact(user, contact)
}

const buildDeskContactChange = ({ isPerson, document }: UserModel, { address, email, phone }: ConfirmedContact) => ({
  customFields: { c: isPerson ? { cpf: document } : { cnpj: document } },
  contactType: { id: isPerson ? deskTypes.person : deskTypes.company },
  emails: email ? { address: email, addressType: { id: deskTypes.email } } : undefined,
  phones: phone ? { number: phone, phoneType: { id: deskTypes.phone } } : undefined,
  ...(address?.street && buildAddressFields(address)),
})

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
