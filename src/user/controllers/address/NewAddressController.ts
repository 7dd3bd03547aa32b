import { scope } from '#/appConfig/scope'
import { inTurn } from '#/core/functions/inTurn'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { closePage } from '#/routes/stack'
import { newEntry } from '#/user/controllers/newEntry'
import { getAddress } from '#/user/controllers/ownData'
import { touchedSince } from '#/user/controllers/touchedSince'
import type { AddressForm } from '#/user/repository/addresses'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { wordOn } from '#/user/repository/outcome'
import { type FormRoad, holdsForm, PlaceController, placeKeys } from './PlaceController'

/** The form for a new address, or for the one whose id it is given. */
export class NewAddressController extends PlaceController<{ addressType: string; recipient: string; additionalInfo: string }> {
  #touched = touchedSince<AddressForm>({})
  #create = newEntry({
    of: `addresses ${this.customer}`,
    before: () => scope.userController.user?.addresses ?? [],
    codeOf: ({ id }) => id,
    read: async () => (await ClientRepository.getAllAddress(this.customer)).value,
    isSame: holdsForm,
    create: (address: AddressForm) => ClientRepository.newAddress(this.customer, address),
    change: async ({ id }, address) => wordOn(await ClientRepository.updateAddress(id, address)),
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
      if (failure && (await this.isGone())) return
      // the page may have been opened by the customer before
      this.failure = failure ?? (address.idClient === this.customer ? undefined : { reason: 'refused' })
      if (!address || this.failure) return
      const { addressType, recipient, additionalInfo } = address
      this.own = { addressType, recipient, additionalInfo }
      this.fillIn(address)
      this.#touched = touchedSince(this.form, placeKeys)
    })

  protected get words() {
    return this.addressId
      ? { success: 'Endereço atualizado com sucesso', failure: 'Falha ao atualizar endereço' }
      : { success: 'Endereço criado com sucesso', failure: 'Falha ao criar novo endereço' }
  }

  protected override isGone = async () => {
    const { value: addresses } = this.addressId ? await getAddress() : {}
    if (!addresses || addresses.some(({ id }) => id === this.addressId)) return false
    OurSnackbar.snackBarOf(true, 'Este endereço não existe mais')
    if (this.road.isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (this.page) closePage(this.page)
    return true
  }

  protected async send() {
    const outcome = await (this.addressId ? this.#change(this.addressId) : this.#create(this.form))
    if (outcome.isDone) await getAddress.afterChange()
    return outcome
  }

  /** It becomes the main one too. */
  #change = (id: number) =>
    inTurn(`addresses ${this.customer}`, async () => {
      const outcome = await ClientRepository.updateAddress(id, this.#touched(this.form))
      if (outcome.isDone) await ClientRepository.setAddress(id, this.customer).catch(() => undefined)
      return outcome
    })
}
