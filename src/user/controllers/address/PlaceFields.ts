import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { masked, masks } from '#/core/utils/masks'
import { getZipcode } from '#/user/repository/zipCode'

const complete = masks.zipCode.length

/** The fields that tell where something is. The postal code fills in most of them. */
export class PlaceFields extends ChangeNotifier {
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
  isStreetOpen = false
  isNeighborhoodOpen = false

  isSearching = false
  /** Nobody answered for the postal code: the customer can ask again. */
  isSearchLost = false
  /** What the service refused, until that is changed. */
  refused: { field: string; message: string } | undefined

  #searched = ''
  #isUnknown = false
  #begin = newestOnly()

  /** Takes what is typed. A new postal code brings its street. */
  setPlace = (part: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...part }
    this.forgetRefusal(part)
    this.notifyListeners()
    if (part.zipCode?.length !== complete || part.zipCode === this.#searched) return
    this.hasNoNumber = false
    this.typed.number = ''
    void this.search()
  }

  refusalOf = (field: string) => (this.refused?.field === field ? this.refused.message : null)

  protected forgetRefusal(part: object) {
    if (this.refused && this.refused.field in part) this.refused = undefined
  }

  setNoNumber = (hasNoNumber: boolean) => {
    this.hasNoNumber = hasNoNumber
    this.setPlace({ number: hasNoNumber ? 'SN' : '' })
  }

  /** Finds the place of the postal code. Only the answer for the last one counts. */
  search = async () => {
    const isNewest = this.#begin()
    const { zipCode } = this.typed
    this.#searched = zipCode
    this.#isUnknown = false
    this.isSearchLost = false
    this.isSearching = true
    this.#showPlace(undefined)
    this.notifyListeners()
    const { value: place, failure } = await getZipcode(zipCode)
    if (!isNewest()) return
    this.isSearching = false
    this.isSearchLost = !!failure && failure.reason !== 'refused'
    // whoever types it once more asks once more
    if (!place) this.#searched = ''
    this.#isUnknown = !place && !this.isSearchLost
    if (place) this.#showPlace(place)
    this.notifyListeners()
  }

  #showPlace(place: ZipCodeModel | undefined) {
    const { logradouro: street = '', bairro: neighborhood = '', localidade: city = '', uf: state = '' } = place ?? {}
    this.typed = { ...this.typed, street, neighborhood, city, state }
    this.isStreetOpen = !!place && !street
    this.isNeighborhoodOpen = !!place && !neighborhood
  }

  /** Puts in what is on record. What the postal code doesn't tell stays open. */
  protected fillIn(address: Omit<PlaceFields['typed'], 'phone'> & { phone?: string }) {
    const { street, complement, neighborhood, city, state } = address
    const zipCode = masked(address.zipCode, masks.zipCode)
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
      phone: masked(address.phone ?? '', masks.phone),
    }
    this.#searched = zipCode
    this.isStreetOpen = !street
    this.isNeighborhoodOpen = !neighborhood
    const isNewest = this.#begin()
    void getZipcode(zipCode).then(({ value: place }) => {
      if (!place || !isNewest()) return
      this.isStreetOpen ||= !place.logradouro
      this.isNeighborhoodOpen ||= !place.bairro
      this.notifyListeners()
    })
  }

  /** What is wrong with the postal code, if anything: nothing is saved until its place is known. */
  zipCodeFault = (text: string) => {
    if (!text) return 'Preencha esse campo!'
    if (text.length < complete) return 'ex: 12345-678'
    if (this.#isUnknown) return 'Cep inválido'
    if (this.isSearchLost) return 'Não foi possível buscar o CEP. Tente novamente'
  }
}
