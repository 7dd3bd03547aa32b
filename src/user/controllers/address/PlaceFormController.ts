import { scope } from '#/appConfig/scope'
import type { Failure } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { applyMask, masks, removeMask } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import { stripAccents } from '#/user/controllers/fieldValidators'
import type { Place } from '#/user/repository/addresses'
import { isPartOf } from '#/user/repository/outcome'
import { PlaceFieldsController } from './PlaceFieldsController'

/** How the form was opened. This decides where the customer gets after saving it. */
export interface FormOrigin {
  /** The customer opened the form to choose where an order goes. */
  isDeliveryFlow?: boolean
  /** This is the customer's first address or company. In an order, the delivery step needs it, and opens after this form. */
  isFirst?: boolean
  /** The form changes a saved address or company. */
  isEdit?: boolean
  /** The form was opened from a list of addresses or companies to choose from. That list closes together with the form. */
  isFromList?: boolean
}

/** The common part of the forms for an address and for a company. */
export abstract class PlaceFormController<ExtraFields extends Record<string, string>> extends PlaceFieldsController {
  isLoading = false
  /** Why the saved address or company couldn't be loaded. */
  failure?: Failure
  isSaving = false

  constructor(
    readonly pageId: string | undefined,
    readonly customer: number,
    readonly origin: FormOrigin,
    /** The fields that the forms don't share: an address has for example a recipient, and a company a tax id. */
    public extraFields: ExtraFields,
  ) {
    super()
  }

  setExtraFields = (changes: Partial<ExtraFields>) => {
    this.extraFields = { ...this.extraFields, ...changes }
    this.clearRefusalOfFields(changes)
    this.notifyListeners()
  }

  /**
   * Fills in the postal code of the last freight simulation, because the new place is probably there. If a saved place has this
   * postal code, the simulation was about that place, and the form begins empty.
   */
  protected prefillSimulatedZipCode(savedPlaces: Pick<Place, 'zipCode'>[]) {
    const simulatedZipCode = scope.userController.zipCodeShippingSimulator
    const isSaved = savedPlaces.some(({ zipCode }) => zipCode === simulatedZipCode)
    if (simulatedZipCode && !isSaved) this.setFields({ zipCode: applyMask(simulatedZipCode, masks.zipCode) })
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

  /** `AsyncContent` shows the form only if this is defined. It is undefined until the saved address or company has loaded. */
  get value() {
    return this.isLoading || this.failure ? undefined : this.typed
  }

  /** False if the customer has signed out since the form was opened, even if somebody else has signed in. */
  protected get isStillSignedIn() {
    return scope.userController.code === this.customer
  }

  abstract load: () => Promise<unknown>

  /** If it fails, `fault` tells the customer what is wrong with the typed texts. */
  protected abstract createOrUpdate(): Promise<{ isDone: boolean; fault?: string }>
  protected abstract get outcomeTexts(): { success: string; failure: string }
  /** The form for addresses overrides this: if the address was removed on another phone, it says so, closes and returns true. */
  protected closeIfDeleted = async () => false

  saveAndClose = () =>
    this.runWithFlag('isSaving', async () => {
      const { isDone, fault } = await this.createOrUpdate()
      // if somebody else has signed in meanwhile, the result doesn't concern them
      if (!this.isStillSignedIn) return
      if (isDone) {
        showInfo(this.outcomeTexts.success)
        return this.#closeFormOrContinueOrder()
      }
      if (fault) return this.showRefusal(fault)
      // the address may have been removed on another phone
      const isDeleted = await this.closeIfDeleted()
      if (!isDeleted) this.showRefusal(this.outcomeTexts.failure)
    })

  /** Shows the message as a notice, and also at the field that it is about. */
  protected showRefusal(message: string) {
    const field = findRefusedField(message)
    this.refusal = field ? { field, message } : undefined
    showError(message)
  }

  #closeFormOrContinueOrder() {
    const { pageId } = this
    const { isDeliveryFlow, isFirst, isFromList } = this.origin
    if (isDeliveryFlow) scope.userController.revalidateDelivery = true
    if (!pageId) return
    if (!isDeliveryFlow) return closePage(pageId)
    // this form has replaced the delivery step, which needs an address or a company: now open that step again
    const mustOpenDeliveryStep = isFirst && stack.top?.id === pageId
    if (mustOpenDeliveryStep) return void replace('OrderSelectDeliveryPage')
    // by saving a place, the customer has also chosen it for the order: they don't need the list of places any more
    const listPage = isFromList ? findPageBelow(pageId) : undefined
    closePage(pageId)
    if (listPage) closePage(listPage.id)
  }
}

function findPageBelow(pageId: string) {
  const position = stack.entries.findIndex(({ id }) => id === pageId)
  return stack.entries[position - 1]
}

/**
 * If one of these has changed, all are sent. Otherwise a new house number could end up with a street that was changed on another
 * phone meanwhile.
 */
export const placeFieldNames = ['zipCode', 'street', 'number', 'complement', 'neighborhood', 'city', 'state'] as const

const trimTexts = <T extends Record<string, string>>(texts: T) =>
  Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, text.trim()])) as T

/**
 * Returns true if a saved record contains what the form has sent. City and state don't count: the service may spell them
 * differently, and they follow from the postal code anyway.
 */
export const matchesForm = <Form extends Place>(saved: Form, { city, state, ...sent }: Form) => isPartOf<Place>(sent, saved)

/**
 * Returns true if a list shows the customer's `changes` of a place. For that, the place must only differ from how it was `before`,
 * because the service may write the new texts in its own way. Also returns true if the changes are only about capitals, accents or
 * separators, because the service may ignore these.
 */
export function areChangesListed<Form extends Record<string, string>>(
  listed: Form,
  before: Form | undefined,
  changes: Partial<Form>,
) {
  if (!before) return true
  const names = Object.keys(changes).filter(name => !fieldsNotListed.includes(name))
  const isDifferent = names.some(name => listed[name] !== before[name])
  const areTextsSame = names.every(name => toComparable(changes[name]) === toComparable(before[name]))
  return isDifferent || areTextsSame
}

/**
 * City and state follow from the postal code, and the service may spell them differently. No list shows `additionalInfo`, so the
 * service may leave it out there.
 */
const fieldsNotListed = ['city', 'state', 'additionalInfo']

const toComparable = (text = '') => removeMask(stripAccents(text)).toLowerCase()

/** The service names a refused field only in the text of its message. The first pattern that matches the text decides. */
const fieldPatterns = [
  { field: 'zipCode', words: /\bcep\b/i },
  { field: 'phone', words: /telefone|\bddd\b/i },
  { field: 'cnpj', words: /\bcnpj\b/i },
  { field: 'corporateName', words: /raz[ãa]o social/i },
  { field: 'invoiceEmail', words: /e-?mail/i },
  { field: 'contributorType', words: /contribuinte/i },
  { field: 'stateRegistration', words: /inscri[çc][ãa]o estadual/i },
  { field: 'suframaRegistration', words: /suframa/i },
  { field: 'recipient', words: /destinat[áa]rio|respons[áa]vel/i },
  { field: 'addressType', words: /tipo de endere[çc]o/i },
  { field: 'number', words: /n[úu]mero/i },
  { field: 'neighborhood', words: /bairro/i },
  { field: 'street', words: /\brua\b|logradouro/i },
]

const findRefusedField = (message: string) => fieldPatterns.find(({ words }) => words.test(message))?.field
