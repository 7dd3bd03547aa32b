import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import type { AddressModel } from '#/core/models/AddressModel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage } from '#/routes/stack'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { getAddress as loadAddresses } from '#/user/controllers/customerLoaders'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import type { AddressForm } from '#/user/repository/addresses'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { toOutcome } from '#/user/repository/outcome'
import { type FormOrigin, matchesForm, PlaceFormController, placeFieldNames } from './PlaceFormController'

/** The form for a new address. With an `addressId`, it changes that address. */
export class NewAddressController extends PlaceFormController<{
  addressType: string
  recipient: string
  additionalInfo: string
}> {
  #getTouchedFields = trackTouchedFields<AddressForm>({})
  #createAddress = createEntryOnce({
    queue: `addresses ${this.customer}`,
    getKnownEntries: () => scope.userController.user?.addresses ?? [],
    getCode: ({ id }) => id,
    fetchEntries: async () => (await ClientRepository.getAllAddress(this.customer)).value,
    isSame: matchesForm,
    create: (address: AddressForm) => ClientRepository.newAddress(this.customer, address),
    change: async ({ id }, address) => toOutcome(await ClientRepository.updateAddress(id, address)),
  })

  constructor(
    pageId: string | undefined,
    { idClient, isPerson, name, ddd, phone }: UserModel,
    origin: FormOrigin,
    readonly addressId?: number,
  ) {
    super(pageId, idClient, origin, { addressType: '', recipient: '', additionalInfo: '' })
    if (addressId) {
      void this.load()
      return
    }
    if (isPerson) {
      this.extraFields.recipient = name
      this.typed.phone = ddd && phone ? applyMask(ddd + phone, masks.phone) : ''
    }
    this.prefillSimulatedZipCode()
  }

  load = () => this.runWithFlag('isLoading', () => this.#loadAddress(this.addressId!))

  async #loadAddress(id: number) {
    const { value: address, failure } = await ClientRepository.getAddressById(id)
    if (failure) {
      const isDeleted = await this.closeIfDeleted()
      if (!isDeleted) this.failure = failure
      return
    }
    // the id may come from the page of an earlier customer: never show their address to the one who is signed in now
    if (address.idClient !== this.customer) {
      this.failure = { reason: 'refused' }
      return
    }
    this.failure = undefined
    this.#fillInAddress(address)
  }

  #fillInAddress(address: AddressModel) {
    const { addressType, recipient, additionalInfo } = address
    this.extraFields = { addressType, recipient, additionalInfo }
    this.setSavedPlace(address)
    // from now on, note which fields the customer changes: only these are sent
    this.#getTouchedFields = trackTouchedFields(this.formData, placeFieldNames)
  }

  protected get outcomeTexts() {
    return this.addressId
      ? { success: 'Endereço atualizado com sucesso', failure: 'Falha ao atualizar endereço' }
      : { success: 'Endereço criado com sucesso', failure: 'Falha ao criar novo endereço' }
  }

  protected override closeIfDeleted = async () => {
    const isNewAddress = !this.addressId
    if (isNewAddress) return false
    const { value: addresses } = await loadAddresses()
    const isDeleted = addresses?.every(({ id }) => id !== this.addressId)
    if (!isDeleted) return false
    showError('Este endereço não existe mais')
    if (this.origin.isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (this.pageId) closePage(this.pageId)
    return true
  }

  protected async createOrUpdate() {
    const { addressId } = this
    const outcome = await (addressId ? this.#updateAddressAndMakeMain(addressId) : this.#createAddress(this.formData))
    if (outcome.isDone && this.isStillSignedIn) await loadAddresses.reloadAfterChange()
    return outcome
  }

  #updateAddressAndMakeMain = (id: number) =>
    runInQueue(`addresses ${this.customer}`, async () => {
      const makeMain = () => ClientRepository.setAddress(id, this.customer)
      const outcome = await ClientRepository.updateAddress(id, this.#getTouchedFields(this.formData))
      // if `makeMain` fails, the customer's changes are saved all the same
      if (outcome.isDone) await makeMain().catch(() => undefined)
      return outcome
    })
}
