import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import type { UserModel } from '#/core/models/UserModel'
import { masked, masks } from '#/core/utils/masks'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { changeAddresses } from './listChanges'
import { type FormRoad, isSamePlace, PlaceController } from './PlaceController'

/** The form for a new address, or for the one whose id it is given. */
export class NewAddressController extends PlaceController<{ addressType: string; recipient: string; additionalInfo: string }> {
  #isMain = false
  /** The addresses that were there before the first try: they may come later than the form. */
  #known?: Set<number>

  constructor(
    page: string | undefined,
    { idClient, isPerson, name, ddd, phone }: UserModel,
    road: FormRoad,
    readonly addressId?: number,
  ) {
    super(page, idClient, road, { addressType: '', recipient: '', additionalInfo: '' })
    if (addressId) {
      void this.load()
      return
    }
    if (isPerson) {
      this.own.recipient = name
      this.typed.phone = ddd && phone && masked(ddd + phone, masks.phone)
    }
    this.takeTriedZipCode()
  }

  load = () =>
    this.during('isLoading', async () => {
      const { value: address, failure } = await ClientRepository.getAddressById(this.addressId!)
      // the page may have been opened by the customer before
      this.failure = failure ?? (address.idClient === this.customer ? undefined : { reason: 'refused' })
      if (!address || this.failure) return
      const { addressType, recipient, additionalInfo, isMain } = address
      this.#isMain = isMain
      this.own = { addressType, recipient, additionalInfo }
      this.fillIn(address)
    })

  protected get words() {
    return this.addressId
      ? { success: 'Endereço atualizado com sucesso', failure: 'Falha ao atualizar endereço' }
      : { success: 'Endereço criado com sucesso', failure: 'Falha ao criar novo endereço' }
  }

  protected send() {
    const { addressType, recipient, additionalInfo } = this.own
    const address: AddressModel = {
      ...this.address,
      addressType,
      recipient: recipient.trim(),
      additionalInfo: additionalInfo.trim(),
      isMain: this.#isMain,
    }
    const { addressId } = this
    this.#known ??= new Set(addresses().map(({ id }) => id))
    const known = this.#known
    return changeAddresses(
      addressId
        ? {
            ask: () => ClientRepository.updateAddress(address, addressId),
            next: () => ClientRepository.setAddress(addressId, this.customer),
            isMade: () => addresses().some(each => each.id === addressId && isSame(each, address)),
          }
        : {
            ask: () => ClientRepository.newAddress(address),
            isMade: () =>
              addresses().some(
                ({ id, zipCode, number }) => !known.has(id) && zipCode === address.zipCode && number === address.number,
              ),
          },
    )
  }
}

const addresses = () => scope.userController.user?.addresses ?? []

/** Whether the service keeps what it was sent. */
const isSame = (kept: AddressModel, sent: AddressModel) =>
  isSamePlace(kept, sent) && (['recipient', 'addressType', 'additionalInfo'] as const).every(key => kept[key] === sent[key])
