import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import type { UserModel } from '#/core/models/UserModel'
import { masked, masks } from '#/core/utils/masks'
import { newEntry } from '#/user/controllers/newEntry'
import { getAddress } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'
import { type FormRoad, isSamePlace, PlaceController } from './PlaceController'

/** The form for a new address, or for the one whose id it is given. */
export class NewAddressController extends PlaceController<{ addressType: string; recipient: string; additionalInfo: string }> {
  #isMain = false
  #create = newEntry({
    before: () => scope.userController.user?.addresses ?? [],
    codeOf: ({ id }) => id,
    read: async () => (await getAddress()).value,
    isSame,
    create: ClientRepository.newAddress,
    change: ({ id, isMain }, address: AddressModel) => ClientRepository.updateAddress({ ...address, isMain }, id),
  })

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

  protected async send() {
    const { addressType, recipient, additionalInfo } = this.own
    const address: AddressModel = {
      ...this.address,
      addressType,
      recipient: recipient.trim(),
      additionalInfo: additionalInfo.trim(),
      isMain: this.#isMain,
    }
    const outcome = await (this.addressId ? this.#change(address, this.addressId) : this.#create(address))
    if (outcome.isDone) await getAddress()
    return outcome
  }

  /** It becomes the main one too. */
  async #change(address: AddressModel, id: number) {
    const outcome = await settled({
      ask: () => ClientRepository.updateAddress(address, id),
      holds: async () => (await getAddress()).value?.some(each => each.id === id && isSame(each, address)),
    })
    if (outcome.isDone) await ClientRepository.setAddress(id, this.customer).catch(() => undefined)
    return outcome
  }
}

/** Whether the service keeps what it was sent. */
const isSame = (kept: AddressModel, sent: AddressModel) =>
  isSamePlace(kept, sent) && (['recipient', 'addressType', 'additionalInfo'] as const).every(key => kept[key] === sent[key])
