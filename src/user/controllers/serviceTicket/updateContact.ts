import type { UserModel } from '#/core/models/UserModel'
import { changeData, changeEmail } from '#/user/controllers/myData/accountChanges'
import { updateContactTicket } from '#/user/repository/serviceDesk'
import type { ConfirmedContact } from './ConfirmedContact'

/** Tells the desk how to reach the customer, and the store what was changed. Gives what didn't work, in words for the customer. */
export async function updateContact(user: UserModel, { address, email, phone }: ConfirmedContact) {
  const { isPerson } = user
  const change = {
    customFields: { c: isPerson ? { cpf: user.document } : { cnpj: user.document } },
    contactType: { id: isPerson ? 1 : 2 },
    ...(address?.street && {
      address: {
        city: address.city,
        postalCode: address.zipCode.replace(/[-.]/g, ''),
        stateOrProvince: { lookupName: address.state },
        street: `${address.street}, ${address.number}, ${address.district}${address.complement && `, ${address.complement}`}`,
      },
      ...(address.additionalInformation && { notes: { text: address.additionalInformation } }),
    }),
    ...(email && { emails: { address: email, addressType: { id: 0 } } }),
    ...(phone && { phones: { number: phone, phoneType: { id: 1 } } }),
  }
  const update = () => updateContactTicket(Number(user.oracleContactId), change)
  // it may be told twice
  if (!(await update())) await update()

  const faults: string[] = []
  if (email && !(await changeEmail(user, email))?.isDone) faults.push('Não foi possível confirmar a alteração do seu e-mail')
  if (phone && !(await changeData(user, { phone })).isDone) {
    faults.push('Não foi possível confirmar a alteração do seu telefone')
  }
  return faults
}
