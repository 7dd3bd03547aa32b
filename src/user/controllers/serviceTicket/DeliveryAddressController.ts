import { PlaceFieldsController } from '#/user/controllers/address/PlaceFieldsController'
import type { ConfirmedAddress } from './ConfirmedContact'

/** The delivery address of an order, which the customer confirms or corrects. */
export class DeliveryAddressController extends PlaceFieldsController {
  additionalInformation: string
  /** "Correct" is a verb here: true if the customer can correct the address, false if they can only confirm it. */
  isCorrectForm: boolean

  constructor(address: ConfirmedAddress) {
    super()
    this.setSavedPlace({ ...address, neighborhood: address.district })
    this.additionalInformation = address.additionalInformation
    // "correct" is a verb here: the customer must correct the address if one of these fields is empty
    this.isCorrectForm = [address.zipCode, address.street, address.number, address.district].includes('')
  }

  setIsCorrectForm = () => {
    // "correct" is a verb here: the page now lets the customer correct the address
    this.isCorrectForm = true
    this.notifyListeners()
  }

  setAdditionalInformation = (text: string) => {
    this.additionalInformation = text
    this.notifyListeners()
  }

  get address(): ConfirmedAddress {
    const { zipCode, street, number, complement, neighborhood, city, state } = this.typed
    return {
      zipCode,
      street: street.trim(),
      number: number.trim(),
      district: neighborhood.trim(),
      city,
      state,
      complement: complement.trim(),
      additionalInformation: this.additionalInformation.trim(),
    }
  }
}
