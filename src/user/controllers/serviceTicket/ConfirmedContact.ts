import { hiddenEmail } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'

/** The contact data that a customer has confirmed or changed for a ticket. It is saved only after the ticket is created. */
export interface ConfirmedContact {
  /** Undefined if the customer hasn't changed it. */
  email?: string
  /** For example "(11) 91234-5678". Undefined if the customer hasn't changed it. */
  phone?: string
  address?: ConfirmedAddress
}

export interface ConfirmedAddress {
  zipCode: string
  street: string
  /** "SN" if there is none. */
  number: string
  district: string
  city: string
  state: string
  complement: string
  additionalInformation: string
}

/** Adds a part of the contact data that the customer has just confirmed or changed. It is kept until the ticket is created. */
export function addToConfirmedContact(help: AutoServiceController, part: ConfirmedContact) {
  help.contact = { ...help.contact, ...part }
  help.notifyListeners()
}

export const currentPhone = ({ dddCellPhone, cellPhone }: UserModel) => dddCellPhone + cellPhone

/** Returns for example "(11) *****-5678". Empty if the customer has no phone. */
export const hiddenPhone = ({ dddCellPhone, cellPhone }: UserModel) =>
  cellPhone && `(${dddCellPhone}) *****-${cellPhone.slice(-4)}`

export const getDisplayedContact = (user: UserModel, { phone, email }: ConfirmedContact) => ({
  // readable if the customer has just changed them, otherwise partly hidden: "(11) *****-5678"
  phone: phone ?? hiddenPhone(user),
  email: email ?? hiddenEmail(user.email),
})
