import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { applyMask, masks } from '#/core/utils/masks'
import type { FieldError } from '#/user/controllers/fieldValidators'
import { getZipcode } from '#/user/repository/zipCode'

const zipCodeLength = masks.zipCode.length

/** The address fields of a form. The postal code fills in most of them. */
export class PlaceFieldsController extends ChangeNotifier {
  typed = {
    zipCode: '',
    street: '',
    number: '',
    complement: '',
    neighborhood: '',
    city: '',
    state: '',
    phone: '',
  }
  hasNoNumber = false
  /** True for a field that the customer can edit, because the postal code doesn't determine it. */
  isStreetEditable = false
  isNeighborhoodEditable = false

  /** The refused field, and the message about it. Removed when the customer changes the field. */
  refusal: { field: string; message: string } | undefined

  #searchedZipCode = ''
  #searchStatus: 'notStarted' | 'running' | 'found' | 'unknownZipCode' | 'failed' = 'notStarted'
  #startRequest = createNewestRequestTracker()

  get isSearching() {
    return this.#searchStatus === 'running'
  }

  /** True if the postal code couldn't be looked up. The customer can then try again. */
  get hasSearchFailed() {
    return this.#searchStatus === 'failed'
  }

  /** Sets what the customer has typed. Looks up a new postal code as soon as it is complete. */
  setFields = (changes: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...changes }
    this.clearRefusalOfFields(changes)
    const isZipCodeComplete = changes.zipCode?.length === zipCodeLength
    const isZipCodeNew = changes.zipCode !== this.#searchedZipCode
    if (isZipCodeComplete && isZipCodeNew) this.#clearNumberAndLoadAddress()
    this.notifyListeners()
  }

  #clearNumberAndLoadAddress() {
    // the typed house number belongs to the earlier street
    this.hasNoNumber = false
    this.typed.number = ''
    void this.loadAddressByZipCode()
  }

  getRefusal = (field: string) => (this.refusal?.field === field ? this.refusal.message : null)

  protected clearRefusalOfFields(changes: object) {
    const hasChangedRefusedField = !!this.refusal && this.refusal.field in changes
    if (hasChangedRefusedField) this.refusal = undefined
  }

  setHasNoNumber = (hasNoNumber: boolean) => {
    this.hasNoNumber = hasNoNumber
    this.setFields({ number: hasNoNumber ? 'SN' : '' })
  }

  /** Looks up the postal code and fills in the street, neighborhood, city and state. If searches overlap, the newest counts. */
  loadAddressByZipCode = async () => {
    const isNewest = this.#startRequest()
    const { zipCode } = this.typed
    this.#searchedZipCode = zipCode
    this.#searchStatus = 'running'
    this.#clearFoundPlace()
    this.notifyListeners()
    const { value: place, failure } = await getZipcode(zipCode)
    if (!isNewest()) return
    if (place) {
      this.#searchStatus = 'found'
      this.#setFoundPlace(place)
    } else {
      // for an unknown postal code, the service either answers without an address or refuses the request
      const isZipCodeUnknown = !failure || failure.reason === 'refused'
      this.#searchStatus = isZipCodeUnknown ? 'unknownZipCode' : 'failed'
      // `setFields` searches only if the postal code is new: forget this one, so that typing it again starts a search
      this.#searchedZipCode = ''
    }
    this.notifyListeners()
  }

  /** Fills in the fields that the postal code determines. The customer types the others. */
  #setFoundPlace({ logradouro: street, bairro: neighborhood, localidade: city, uf: state }: ZipCodeModel) {
    this.typed = { ...this.typed, street, neighborhood, city, state }
    this.isStreetEditable = !street
    this.isNeighborhoodEditable = !neighborhood
  }

  #clearFoundPlace() {
    this.typed = { ...this.typed, street: '', neighborhood: '', city: '', state: '' }
    // the customer can type these two only if the search finds a place without them
    this.isStreetEditable = false
    this.isNeighborhoodEditable = false
  }

  /** Fills in a saved place. Its postal code is looked up only to find out which fields the customer can edit. */
  protected setSavedPlace(address: Omit<PlaceFieldsController['typed'], 'phone'> & { phone?: string }) {
    const { street, complement, neighborhood, city, state } = address
    const zipCode = applyMask(address.zipCode, masks.zipCode)
    const phone = applyMask(address.phone ?? '', masks.phone)
    this.hasNoNumber = ['0', 'S/N', 'SN'].includes(address.number)
    const number = this.hasNoNumber ? 'SN' : address.number
    this.typed = { zipCode, street, number, complement, neighborhood, city, state, phone }
    this.#searchedZipCode = zipCode
    this.isStreetEditable = !street
    this.isNeighborhoodEditable = !neighborhood
    void this.#unlockFieldsNotSetByZipCode(zipCode)
  }

  /** Lets the customer edit the street or the neighborhood if the postal code doesn't determine it. */
  async #unlockFieldsNotSetByZipCode(zipCode: string) {
    const isNewest = this.#startRequest()
    const { value: place } = await getZipcode(zipCode)
    if (!place || !isNewest()) return
    if (!place.logradouro) this.isStreetEditable = true
    if (!place.bairro) this.isNeighborhoodEditable = true
    this.notifyListeners()
  }

  /**
   * Also returns an error if the postal code is unknown or couldn't be looked up. No error is needed while the search is running:
   * the form can't be sent then, because its button is disabled.
   */
  validateZipCode = (text: string): FieldError => {
    if (!text) return 'Preencha esse campo!'
    if (text.length < zipCodeLength) return 'ex: 12345-678'
    if (this.#searchStatus === 'unknownZipCode') return 'Cep inválido'
    if (this.#searchStatus === 'failed') return 'Não foi possível buscar o CEP. Tente novamente'
  }
}
