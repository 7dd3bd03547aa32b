import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { applyMask, masks } from '#/core/utils/masks'
import { getZipcode } from '#/user/repository/zipCode'

const zipCodeLength = masks.zipCode.length

/** The fields that tell where something is. The postal code fills in most of them. */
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
  /** What the postal code didn't tell is left to the customer. */
  isStreetEditable = false
  isNeighborhoodEditable = false

  isSearching = false
  /** Nobody answered for the postal code: the customer can ask again. */
  hasSearchFailed = false
  /** What the service refused, until that is changed. */
  refusal: { field: string; message: string } | undefined

  #searchedZipCode = ''
  #isZipCodeUnknown = false
  #startRequest = trackNewestRequest()

  /** Takes what is typed. A new postal code brings its street. */
  setFields = (part: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...part }
    this.clearRefusal(part)
    this.notifyListeners()
    if (part.zipCode?.length !== zipCodeLength || part.zipCode === this.#searchedZipCode) return
    this.hasNoNumber = false
    this.typed.number = ''
    void this.searchZipCode()
  }

  getRefusal = (field: string) => (this.refusal?.field === field ? this.refusal.message : null)

  protected clearRefusal(part: object) {
    if (this.refusal && this.refusal.field in part) this.refusal = undefined
  }

  setNoNumber = (hasNoNumber: boolean) => {
    this.hasNoNumber = hasNoNumber
    this.setFields({ number: hasNoNumber ? 'SN' : '' })
  }

  /** Finds the place of the postal code. Only the answer for the last one counts. */
  searchZipCode = async () => {
    const isNewest = this.#startRequest()
    const { zipCode } = this.typed
    this.#searchedZipCode = zipCode
    this.#isZipCodeUnknown = false
    this.hasSearchFailed = false
    this.isSearching = true
    this.#setFoundPlace(undefined)
    this.notifyListeners()
    const { value: place, failure } = await getZipcode(zipCode)
    if (!isNewest()) return
    this.isSearching = false
    this.hasSearchFailed = !!failure && failure.reason !== 'refused'
    // whoever types it once more asks once more
    if (!place) this.#searchedZipCode = ''
    this.#isZipCodeUnknown = !place && !this.hasSearchFailed
    if (place) this.#setFoundPlace(place)
    this.notifyListeners()
  }

  #setFoundPlace(place: ZipCodeModel | undefined) {
    const { logradouro: street = '', bairro: neighborhood = '', localidade: city = '', uf: state = '' } = place ?? {}
    this.typed = { ...this.typed, street, neighborhood, city, state }
    this.isStreetEditable = !!place && !street
    this.isNeighborhoodEditable = !!place && !neighborhood
  }

  /** Puts in what is on record. What the postal code doesn't tell stays open. */
  protected setSavedPlace(address: Omit<PlaceFieldsController['typed'], 'phone'> & { phone?: string }) {
    const { street, complement, neighborhood, city, state } = address
    const zipCode = applyMask(address.zipCode, masks.zipCode)
    this.hasNoNumber = ['0', 'S/N', 'SN'].includes(address.number)
    const number = this.hasNoNumber ? 'SN' : address.number
    this.typed = {
      zipCode,
      street,
      number,
      complement,
      neighborhood,
      city,
      state,
      phone: applyMask(address.phone ?? '', masks.phone),
    }
    this.#searchedZipCode = zipCode
    this.isStreetEditable = !street
    this.isNeighborhoodEditable = !neighborhood
    const isNewest = this.#startRequest()
    void getZipcode(zipCode).then(({ value: place }) => {
      if (!place || !isNewest()) return
      this.isStreetEditable ||= !place.logradouro
      this.isNeighborhoodEditable ||= !place.bairro
      this.notifyListeners()
    })
  }

  /** What is wrong with the postal code, if anything: nothing is saved until its place is known. */
  validateZipCode = (text: string) => {
    if (!text) return 'Preencha esse campo!'
    if (text.length < zipCodeLength) return 'ex: 12345-678'
    if (this.#isZipCodeUnknown) return 'Cep inválido'
    if (this.hasSearchFailed) return 'Não foi possível buscar o CEP. Tente novamente'
  }
}
