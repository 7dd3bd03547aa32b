import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import { AddressModel } from '#/user/models/AddressModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import type { Outcome } from './listChanges'

/** How a form was opened, and so where it leads once it is saved. */
export interface FormRoad {
  /** The customer is choosing where an order goes. */
  isDeliveryFlow?: boolean
  /** There was nothing to choose from: the form stands in the place of the delivery step. */
  isFirst?: boolean
  /** The list below was opened for a choice too: it closes with the form. */
  isFromList?: boolean
}

const complete = masks.zipCode.length

/** What the forms of an address and of a company share: where something is. The postal code fills in most of it. */
export abstract class PlaceController<Own extends object> extends ChangeNotifier {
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

  isLoading = false
  hasFailed = false
  isSaving = false
  isSearching = false
  /** Nobody answered for the postal code: the customer can ask again. */
  isSearchLost = false
  /** What the service refused, until that is changed. */
  refused: { field: string; message: string } | undefined

  #searched = ''
  #isUnknown = false
  #begin = newestOnly()

  constructor(
    readonly page: string | undefined,
    readonly customer: number,
    readonly road: FormRoad,
    /** Of what else the form asks for. */
    public own: Own,
  ) {
    super()
  }

  /** Takes what is typed. A new postal code brings its street. */
  setPlace = (part: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...part }
    this.#forgetRefusal(part)
    this.notifyListeners()
    if (part.zipCode?.length !== complete || part.zipCode === this.#searched) return
    this.hasNoNumber = false
    this.typed.number = ''
    void this.search()
  }

  setOwn = (part: Partial<Own>) => {
    this.own = { ...this.own, ...part }
    this.#forgetRefusal(part)
    this.notifyListeners()
  }

  refusalOf = (field: string) => (this.refused?.field === field ? this.refused.message : null)

  #forgetRefusal(part: object) {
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
    const place = await ClientRepository.getZipcode(zipCode).catch(() => null)
    if (!isNewest()) return
    this.isSearching = false
    this.isSearchLost = place === null
    // whoever types it once more asks once more
    if (!place) this.#searched = ''
    this.#isUnknown = place === undefined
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
  protected fillIn(address: AddressModel) {
    const { street, complement, neighborhood, city, state } = address
    const zipCode = masked(address.zipCode, masks.zipCode)
    this.hasNoNumber = ['0', 'S/N', 'SN'].includes(address.number)
    const number = this.hasNoNumber ? 'SN' : address.number
    this.typed = { zipCode, street, number, complement, neighborhood, city, state, phone: masked(address.phone, masks.phone) }
    this.#searched = zipCode
    this.isStreetOpen = !street
    this.isNeighborhoodOpen = !neighborhood
    const isNewest = this.#begin()
    void ClientRepository.getZipcode(zipCode)
      .then(place => {
        if (!place || !isNewest()) return
        this.isStreetOpen ||= !place.logradouro
        this.isNeighborhoodOpen ||= !place.bairro
        this.notifyListeners()
      })
      .catch(() => undefined)
  }

  /** The postal code for which the freight was tried is the likeliest one. */
  protected takeTriedZipCode() {
    const tried = scope.checkoutController.zipCodeShippingSimulator
    if (tried) this.setPlace({ zipCode: masked(tried, masks.zipCode) })
  }

  /** What is wrong with the postal code, if anything: nothing is saved until its place is known. */
  zipCodeFault = (text: string) => {
    if (!text) return 'Preencha esse campo!'
    if (text.length < complete) return 'ex: 12345-678'
    if (this.#isUnknown) return 'Cep inválido'
    if (this.isSearchLost) return 'Não foi possível buscar o CEP. Tente novamente'
  }

  /** The address that the form describes, as the service takes it. */
  protected get address(): AddressModel {
    const { zipCode, street, number, complement, neighborhood, city, state, phone } = this.typed
    const { ddd, telefone } = PhoneModel.fromText(phone)
    return {
      ...AddressModel.fromJson({}),
      idClient: this.customer,
      zipCode: zipCode.replace('-', ''),
      street: street.trim(),
      number: this.hasNoNumber ? 'S/N' : number.trim(),
      complement: complement.trim(),
      neighborhood: neighborhood.trim(),
      city,
      state,
      ddd,
      phone: telefone,
    }
  }

  /** Fetches what is to be changed. */
  abstract load: () => Promise<unknown>

  /** Asks the service to keep what the form holds; no outcome when it didn't say. */
  protected abstract send(): Promise<Outcome | undefined>
  protected abstract get words(): { success: string; failure: string }

  save = () =>
    this.during('isSaving', async () => {
      const outcome = await this.send()
      if (!outcome?.response) return this.refuse(outcome?.fault || this.words.failure)
      OurSnackbar.snackBarOf(false, this.words.success)
      this.#leave()
    })

  /** Says what is wrong, also beside the field that the words are about. */
  protected refuse(message: string) {
    const field = fieldOfWords.find(([words]) => words.test(message))?.[1]
    this.refused = field ? { field, message } : undefined
    OurSnackbar.snackBarOf(true, message)
  }

  #leave() {
    const { isDeliveryFlow, isFirst, isFromList } = this.road
    const list = stack.entries.at(-2)
    if (isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (!this.page || stack.top?.id !== this.page) return
    if (isDeliveryFlow && isFirst) return void replace('OrderSelectDeliveryPage')
    closePage(this.page)
    if (isDeliveryFlow && isFromList && list) closePage(list.id)
  }
}

/** Whether the service keeps the address that it was sent: there a phone holds its area code. */
export const isSamePlace = (kept: AddressModel, sent: AddressModel) =>
  kept.phone === sent.ddd + sent.phone &&
  (['zipCode', 'street', 'number', 'complement', 'neighborhood'] as const).every(key => kept[key] === sent[key])

/** The service tells what is wrong in words only. */
const fieldOfWords: [words: RegExp, field: string][] = [
  [/\bcep\b/i, 'zipCode'],
  [/telefone|\bddd\b/i, 'phone'],
  [/\bcnpj\b/i, 'cnpj'],
  [/raz[ãa]o social/i, 'corporateName'],
  [/e-?mail/i, 'invoiceEmail'],
  [/contribuinte/i, 'contributorType'],
  [/inscri[çc][ãa]o estadual/i, 'stateRegistration'],
  [/suframa/i, 'suframaRegistration'],
  [/destinat[áa]rio|respons[áa]vel/i, 'recipient'],
  [/tipo de endere[çc]o/i, 'addressType'],
  [/n[úu]mero/i, 'number'],
  [/bairro/i, 'neighborhood'],
  [/\brua\b|logradouro/i, 'street'],
]
