import { PlaceFields } from '#/user/controllers/address/PlaceFields'
import type { ConfirmedAddress } from './ConfirmedContact'

/** Where an order went, which the customer confirms or corrects. */
export class DeliveryAddressController extends PlaceFields {
  additionalInformation: string
  isCorrectForm: boolean

  constructor(address: ConfirmedAddress) {
    super()
    this.fillIn({ ...address, neighborhood: address.district })
    this.additionalInformation = address.additionalInformation
    // what is missing can't be confirmed
    this.isCorrectForm = [address.zipCode, address.street, address.number, address.district].includes('')
  }

  setIsCorrectForm = () => {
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
