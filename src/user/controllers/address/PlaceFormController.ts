import { scope } from '#/appConfig/scope'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import type { Place } from '#/user/repository/addresses'
import { isPartOf } from '#/user/repository/outcome'
import { PlaceFieldsController } from './PlaceFieldsController'

/** How a form was opened, and so where it leads once it is saved. */
export interface FormOrigin {
  /** The customer is choosing where an order goes. */
  isDeliveryFlow?: boolean
  /** There was nothing to choose from: the form stands in the place of the delivery step. */
  isFirst?: boolean
  /** The list below was opened for a choice too: it closes with the form. */
  isFromList?: boolean
}

/** What the forms of an address and of a company share. */
export abstract class PlaceFormController<Own extends Record<string, string>> extends PlaceFieldsController {
  isLoading = false
  /** Why what is to be changed can't be had. */
  failure?: Failure
  isSaving = false

  constructor(
    readonly page: string | undefined,
    readonly customer: number,
    readonly origin: FormOrigin,
    /** Of what else the form asks for. */
    public ownFields: Own,
  ) {
    super()
  }

  setOwnFields = (part: Partial<Own>) => {
    this.ownFields = { ...this.ownFields, ...part }
    this.clearRefusal(part)
    this.notifyListeners()
  }

  /** The postal code for which the freight was tried is the likeliest one. */
  protected prefillSimulatedZipCode() {
    const tried = scope.userController.zipCodeShippingSimulator
    if (tried) this.setFields({ zipCode: applyMask(tried, masks.zipCode) })
  }

  /** What the form holds, as the service takes it. */
  protected get formData() {
    const form = trimTexts({ ...this.typed, ...this.ownFields })
    return {
      ...form,
      zipCode: form.zipCode.replace('-', ''),
      number: this.hasNoNumber ? 'S/N' : form.number,
      phone: form.phone.replace(/\D/g, ''),
    }
  }

  /** None until the form knows what it starts from. */
  get value() {
    return this.isLoading || this.failure ? undefined : this.typed
  }

  /** Fetches what is to be changed. */
  abstract load: () => Promise<unknown>

  /** Asks the service to keep what the form holds. */
  protected abstract send(): Promise<{ isDone: boolean; fault?: string }>
  protected abstract get messages(): { success: string; failure: string }
  /** What is to be changed was removed elsewhere: then the customer has been told, and the form is closed. */
  protected closeIfDeleted = async () => false

  save = () =>
    this.runWithFlag('isSaving', async () => {
      const { isDone, fault } = await this.send()
      // whoever has come since has saved nothing
      if (scope.userController.code !== this.customer) return
      if (!isDone && !fault && (await this.closeIfDeleted())) return
      if (!isDone) return this.showRefusal(fault || this.messages.failure)
      OurSnackbar.snackBarOf(false, this.messages.success)
      this.#closeForm()
    })

  /** Says what is wrong, also beside the field that the words are about. */
  protected showRefusal(message: string) {
    const field = fieldPatterns.find(([words]) => words.test(message))?.[1]
    this.refusal = field ? { field, message } : undefined
    OurSnackbar.snackBarOf(true, message)
  }

  #closeForm() {
    const { isDeliveryFlow, isFirst, isFromList } = this.origin
    if (isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (!this.page) return
    if (isDeliveryFlow && isFirst && stack.top?.id === this.page) return void replace('OrderSelectDeliveryPage')
    const list = stack.entries[stack.entries.findIndex(({ id }) => id === this.page) - 1]
    closePage(this.page)
    if (isDeliveryFlow && isFromList && list) closePage(list.id)
  }
}

/** They go together: a street that was changed elsewhere, with the number that is typed here, would be no place. */
export const placeFieldNames = ['zipCode', 'street', 'number', 'complement', 'neighborhood', 'city', 'state'] as const

const trimTexts = <T extends Record<string, string>>(texts: T) =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text.trim()])) as T

/** Whether the service keeps what a form has sent. Town and state follow from the postal code, and it may spell them otherwise. */
export const matchesForm = <Form extends Place>(kept: Form, { city, state, ...sent }: Form) => isPartOf<Place>(sent, kept)

/** The service tells what is wrong in words only. */
const fieldPatterns: [words: RegExp, field: string][] = [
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
