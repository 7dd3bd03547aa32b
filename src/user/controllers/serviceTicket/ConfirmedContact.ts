import { hiddenEmail } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'

/** What a customer confirmed or changed on the way to a ticket. Nobody hears of it before the ticket exists. */
export interface ConfirmedContact {
  /** Only when it was changed. */
  email?: string
  /** Only when it was changed: "(11) 91234-5678". */
  phone?: string
  address?: ConfirmedAddress
}

export interface ConfirmedAddress {
  zipCode: string
  street: string
  /** "SN" without one. */
  number: string
  district: string
  city: string
  state: string
  complement: string
  additionalInformation: string
}

/** Keeps what the customer has changed for the ticket. */
export function setConfirmedContact(help: AutoServiceController, part: ConfirmedContact) {
  help.contact = { ...help.contact, ...part }
  help.notifyListeners()
}

export const currentPhone = ({ dddCellPhone, cellPhone }: UserModel) => dddCellPhone + cellPhone

/** "(11) *****-5678"; empty for who has none. */
export const hiddenPhone = ({ dddCellPhone, cellPhone }: UserModel) =>
  cellPhone && `(${dddCellPhone}) *****-${cellPhone.slice(-4)}`

/** How the customer is reached: what they changed in clear, the rest half hidden. */
export const getDisplayedContact = (user: UserModel, { phone, email }: ConfirmedContact) => ({
  phone: phone ?? hiddenPhone(user),
  email: email ?? hiddenEmail(user.email),
})
