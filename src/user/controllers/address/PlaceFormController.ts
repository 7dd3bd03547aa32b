import { scope } from '#/appConfig/scope'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import type { Place } from '#/user/repository/addresses'
import { isPartOf } from '#/user/repository/outcome'
import { PlaceFieldsController } from './PlaceFieldsController'

/** How the form was opened. This decides where the customer gets after saving it. */
export interface FormOrigin {
  /** The customer opened it to choose where an order goes. */
  isDeliveryFlow?: boolean
  /** It has replaced the delivery step, because the customer had no place to choose from. The delivery step follows it. */
  isFirst?: boolean
  /** It was opened from a list of places to choose from. That list closes together with the form. */
  isFromList?: boolean
}

/** The common part of the forms for an address and for a company. */
export abstract class PlaceFormController<Own extends Record<string, string>> extends PlaceFieldsController {
  isLoading = false
  /** Why the saved address or company couldn't be loaded. */
  failure?: Failure
  isSaving = false

  constructor(
    readonly page: string | undefined,
    readonly customer: number,
    readonly origin: FormOrigin,
    /** The fields that only one of the two forms has, such as the recipient or the tax id. */
    public extraFields: Own,
  ) {
    super()
  }

  setExtraFields = (changes: Partial<Own>) => {
    this.extraFields = { ...this.extraFields, ...changes }
    this.clearRefusal(changes)
    this.notifyListeners()
  }

  /** Fills in the postal code of the last freight simulation, because the new place is probably there. */
  protected prefillSimulatedZipCode() {
    const zipCode = scope.userController.zipCodeShippingSimulator
    if (zipCode) this.setFields({ zipCode: applyMask(zipCode, masks.zipCode) })
  }

  /** The content of the form as the service expects it. */
  protected get formData() {
    const form = trimTexts({ ...this.typed, ...this.extraFields })
    return {
      ...form,
      zipCode: form.zipCode.replace('-', ''),
      number: this.hasNoNumber ? 'S/N' : form.number,
      phone: form.phone.replace(/\D/g, ''),
    }
  }

  /** For `AsyncContent`: undefined until the saved address or company has loaded. */
  get value() {
    return this.isLoading || this.failure ? undefined : this.typed
  }

  /** Loads the saved address or company. */
  abstract load: () => Promise<unknown>

  /** Sends the content of the form to the service. */
  protected abstract createOrUpdate(): Promise<{ isDone: boolean; fault?: string }>
  protected abstract get outcomeTexts(): { success: string; failure: string }
  /** If the record was removed on another phone, tells the customer, closes the form and returns true. */
  protected closeIfDeleted = async () => false

  saveAndClose = () =>
    this.runWithFlag('isSaving', async () => {
      const { isDone, fault } = await this.createOrUpdate()
      // if somebody else has signed in meanwhile, the result doesn't concern them
      if (scope.userController.code !== this.customer) return
      if (!isDone) {
        if (!fault && (await this.closeIfDeleted())) return
        return this.showRefusal(fault || this.outcomeTexts.failure)
      }
      OurSnackbar.snackBarOf(false, this.outcomeTexts.success)
      this.#closeForm()
    })

  /** Shows the message as a notice, and also at the field that it is about. */
  protected showRefusal(message: string) {
    const field = fieldPatterns.find(([words]) => words.test(message))?.[1]
    this.refusal = field ? { field, message } : undefined
    OurSnackbar.snackBarOf(true, message)
  }

  #closeForm() {
    const { isDeliveryFlow, isFirst, isFromList } = this.origin
    if (isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (!this.page) return
    const mustOpenDelivery = isDeliveryFlow && isFirst && stack.top?.id === this.page
    if (mustOpenDelivery) return void replace('OrderSelectDeliveryPage')
    const pageBelow = stack.entries[stack.entries.findIndex(({ id }) => id === this.page) - 1]
    closePage(this.page)
    if (isDeliveryFlow && isFromList && pageBelow) closePage(pageBelow.id)
  }
}

/** If one of these has changed, all are sent, so that a new house number is never combined with a street from another phone. */
export const placeFieldNames = ['zipCode', 'street', 'number', 'complement', 'neighborhood', 'city', 'state'] as const

const trimTexts = <T extends Record<string, string>>(texts: T) =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text.trim()])) as T

/**
 * Returns true if a saved record contains what the form has sent. City and state don't count: the service may spell them
 * differently, and they follow from the postal code anyway.
 */
export const matchesForm = <Form extends Place>(saved: Form, { city, state, ...sent }: Form) => isPartOf<Place>(sent, saved)

/** The service doesn't name the field that it refuses: these patterns recognize it in the message. */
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
