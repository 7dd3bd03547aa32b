/*
 * Loads, prefills and saves the form of a single address. Without an `addressId` the constructor
 * fills in what is known about the customer; with one it starts `load`, which also sets the
 * baseline for finding changed fields. The inherited `saveAndClose` calls `createOrUpdate`, which
 * goes through `#saver` and then refreshes the shared address list. A failed load, or a failed
 * save without a `fault`, leads to `closeIfDeleted`.
 */
import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage } from '#/routes/stack'
import { getAddress as loadAddresses } from '#/user/controllers/customerLoaders'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import type { AddressForm } from '#/user/repository/addresses'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { createPlaceSaver } from './createPlaceSaver'
import { isAddressRemoved } from './isAddressRemoved'
import { type FormOrigin, matchesForm, PlaceFormController, placeFieldNames } from './PlaceFormController'

/** The form for a new address. With an `addressId`, it changes that address. */
export class NewAddressController extends PlaceFormController<{
  addressType: string
  recipient: string
  additionalInfo: string
}> {
  /**
   * The empty baseline is only a placeholder until `#fillInAddress` replaces it.
   */
  #getTouchedFields = trackTouchedFields<AddressForm>({})
  /**
   * Field initializers run after `super` returns, so `this.customer` is already set here.
   */
  #saver = createPlaceSaver<AddressModel, AddressForm>({
    queue: `addresses ${this.customer}`,
    getKnownEntries: getKnownAddresses,
    getCode: ({ id }) => id,
    toForm: address => address,
    fetchEntries: () => ClientRepository.getAllAddress(this.customer),
    create: address => this.#createUnlessSaved(address),
    update: ClientRepository.updateAddress,
    makeMain: id => ClientRepository.setAddress(id, this.customer),
  })

  constructor(
    pageId: string | undefined,
    { idClient, isPerson, name, ddd, phone }: UserModel,
    origin: FormOrigin,
    readonly addressId?: number,
  ) {
    super(pageId, idClient, origin, { addressType: '', recipient: '', additionalInfo: '' })
    // An id of 0 counts as no id, here and in the methods below.
    if (addressId) {
      void this.load()
      return
    }
    if (isPerson) {
      this.extraFields.recipient = name
      // Area code and number are joined before masking: "11" and "987654321" go in as
      // "11987654321". If either is missing, the field stays empty.
      this.typed.phone = ddd && phone ? applyMask(ddd + phone, masks.phone) : ''
    }
    this.prefillSimulatedZipCode(getKnownAddresses())
  }

  /**
   * If the app knows no address of the customer, looks for this one first. It may have been saved just before a restart, when the
   * service's list was still empty, or the list couldn't be loaded.
   */
  async #createUnlessSaved(address: AddressForm) {
    const mayBeSaved = !getKnownAddresses().length
    // A skipped lookup and one without a value both give an empty list, so the address is then
    // sent.
    const { value: addresses = [] } = mayBeSaved ? await ClientRepository.getAllAddress(this.customer) : {}
    const isSaved = addresses.some(saved => matchesForm(saved, address))
    return isSaved ? { isAccepted: true } : ClientRepository.newAddress(this.customer, address)
  }

  load = () => this.runWithFlag('isLoading', () => this.#loadAddress(this.addressId!))

  async #loadAddress(id: number) {
    const { value: address, failure } = await ClientRepository.getAddressById(id)
    if (failure) {
      // The failure is kept only if the list doesn't show that the address is gone.
      const isDeleted = await this.closeIfDeleted()
      if (!isDeleted) this.failure = failure
      return
    }
    // the id may come from the page of an earlier customer: never show their address to the one who is signed in now
    if (address.idClient !== this.customer) {
      this.failure = { reason: 'refused' }
      return
    }
    // After a successful retry, an old failure would still keep `value` undefined and the form
    // hidden.
    this.failure = undefined
    this.#fillInAddress(address)
  }

  #fillInAddress(address: AddressModel) {
    const { addressType, recipient, additionalInfo } = address
    this.extraFields = { addressType, recipient, additionalInfo }
    // Must come before the tracking starts, because the baseline is read from `formData`. A saved
    // number "0" is therefore tracked as "S/N".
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
    // If the removal isn't confirmed, the caller reports its own failure.
    if (!isAddressRemoved(addresses, this.addressId!)) return false
    showError('Este endereço não existe mais')
    if (this.origin.isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (this.pageId) closePage(this.pageId)
    return true
  }

  protected async createOrUpdate() {
    const { addressId } = this
    const { isSaved, ...outcome } = addressId
      ? await this.#saver.updateAndMakeMain(addressId, () => this.#getTouchedFields(this.formData))
      : await this.#saver.create(this.formData)
    // The reload is awaited, so the form closes only afterwards. It is skipped for another
    // customer, whose list would be loaded instead.
    if (outcome.isDone && this.isStillSignedIn) {
      await loadAddresses.reloadAfterChange(addresses => addresses.some(isSaved))
    }
    return outcome
  }
}

/**
 * Read anew on each call; also empty when nobody is signed in.
 */
const getKnownAddresses = () => scope.userController.user?.addresses ?? []
