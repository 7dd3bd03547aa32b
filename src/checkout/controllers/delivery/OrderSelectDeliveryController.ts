import { scope } from '#/appConfig/scope'
import { watchExpressCutOff } from '#/checkout/controllers/expressCutOff'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { Refused } from '#/core/repository/http'
import { openDialog } from '#/routes/dialogs'
import { closePage, push, stack } from '#/routes/stack'
import { getAddress, getCompany } from '#/user/controllers/customerLoaders'
import type { CheckoutController } from '../CheckoutController'
import { changedStepMessages } from '../cart/cartNotices'
import { assignCart, getLastKnownOwner, takeCartAssignmentResult } from '../operations/cartOwner'
import { type DeliveryChoice, isDeliveryAccepted, isSameDestination, toLinesKey } from '../operations/deliveryChoice'
import { takeDateChange, toDatesKey, toPickupDateKey } from '../operations/deliveryDates'
import { mergeLinesByProduct } from '../operations/mergeLinesByProduct'
import { clearShippingAndPickup } from '../operations/reset'
import {
  getResumeOrder as loadOptions,
  loadTotalsForDelivery,
  restoreTotalsOfPaymentStep,
  toCartLine,
} from '../operations/resume'
import {
  getMainDestination,
  getZipCodes,
  openEditDestinationForm,
  openFormForFirstDestination,
  openNewDestinationForm,
  preloadFormForFirstDestination,
} from './destination'

type BuyerAndDestination = Pick<DeliveryChoice, 'buyer' | 'destination' | 'zipCode'>
type MissingData = NonNullable<ReturnType<typeof findMissingDestinationData>>

/** The checkout step where the customer chooses the destination and the delivery. */
export class OrderSelectDeliveryController extends ChangeNotifier {
  isLoading = false
  isSaving = false
  /** In spite of its name, the number of the selected delivery option, starting at 1. Ignored while a pickup store is selected. */
  visibleDetail = 1
  /** True while the address form is open because no address has the postal code of the customer's freight simulation. */
  #hasOpenedAddressForm = false
  /** The buyer and the destination that the delivery options were loaded for. */
  #buyerAndDestination: BuyerAndDestination | undefined
  #ignoreEarlierLoads = createNewestRequestTracker()
  #stopWatchingCutOff = watchExpressCutOff(() => this.load())
  #stopListening = scope.userController.addListener(() => this.#reloadIfDestinationChanged())

  constructor(readonly page: string) {
    super()
    void this.load()
  }

  override dispose() {
    this.#stopWatchingCutOff()
    this.#stopListening()
    // A load that is still running must not request the delivery options any more: that would replace the totals of later steps.
    this.#ignoreEarlierLoads()
    // If the payment step is open below this page, show its totals again, because this page has loaded others.
    restoreTotalsOfPaymentStep(scope.checkoutController)
    super.dispose()
  }

  get canChooseDelivery() {
    const { shippingCalculated, resumeOrderModel } = scope.checkoutController
    return !this.isLoading && shippingCalculated && !!resumeOrderModel
  }

  /** True if no delivery options are shown, and loading them again may help. */
  get canRetryLoading() {
    const { user } = scope.userController
    if (!user || this.isLoading || this.canChooseDelivery) return false
    // If there are addresses but none is the main one, a retry can't help: the customer has to choose one. If there are none at
    // all, a retry may help, because the addresses may have failed to load.
    const mustChooseAddress = hasDestinations(user) && !getMainDestination(user)
    return !mustChooseAddress
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** The delivery option that the customer has chosen. Undefined for a pickup. */
  get selectedOption() {
    if (this.isPickup) return undefined
    return scope.checkoutController.resumeOrderModel?.deliveryOptions[this.visibleDetail - 1]
  }

  get totals() {
    const { selectedOption, isPickup } = this
    const { resumeOrderModel: resume, shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
    // While no delivery can be chosen, the loaded freight is that of an earlier choice, so leave it out.
    if (!resume || !this.canChooseDelivery) return getTotalsWithoutFreight()
    if (selectedOption?.optionZuno) return getExpressTotals(selectedOption)
    if (selectedOption?.isAlternativeOption) return getAlternativeTotals(resume)
    if (isPickup) return getPickupTotals(resume)
    return toShownTotals({ shipping: shippingValue, cashPrice: totalValue, priceInInstalments: totalValueDeadline })
  }

  /** Finds out where the order goes and loads the delivery options for it. First clears the freight and the pickup store. */
  load = async () => {
    const isNewestLoad = this.#ignoreEarlierLoads()
    const { checkoutController: checkout, userController } = scope
    userController.revalidateDelivery = false // other pages set this to make this page load again, which happens now
    this.#buyerAndDestination = undefined
    clearShippingAndPickup(checkout)
    this.isLoading = true
    this.notifyListeners()
    try {
      await this.#findDestinationAndLoadOptions(isNewestLoad)
    } catch (error) {
      if (isNewestLoad()) this.#clearOptionsAndShowFailure(error)
    } finally {
      if (isNewestLoad()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  async #findDestinationAndLoadOptions(isNewestLoad: () => boolean) {
    const user = await scope.userController.waitForCustomer()
    if (!user) return
    const buyerAndDestination = await this.#findDestinationOrOpenForm(user)
    if (!buyerAndDestination || !isNewestLoad()) return
    this.#buyerAndDestination = buyerAndDestination
    await this.#assignCartAndLoadOptions(buyerAndDestination, isNewestLoad)
  }

  #clearOptionsAndShowFailure(error: unknown) {
    const { checkoutController: checkout } = scope
    // Hide the delivery options. The service sends them even if the cart isn't the buyer's, who then couldn't pay.
    clearShippingAndPickup(checkout)
    const isCartEmpty = !checkout.cartProducts.length
    if (isCartEmpty) {
      // The cart was ordered or emptied elsewhere, for example on the store's site. The cart's page tells the customer.
      if (this.#isOnTop) closePage(this.page)
    } else showRefusalOrDefault(error, 'Frete não calculado. Tente novamente')
  }

  /** True if the customer now has another destination than the one that the options were loaded for. */
  get #hasDestinationChanged() {
    const { user } = scope.userController
    if (!user || !this.#buyerAndDestination) return false
    return !isSameDestination(this.#buyerAndDestination.destination, getMainDestination(user))
  }

  /**
   * Does nothing while another page covers this one, or while the choice is being saved: `reloadIfOutdated` checks again when the
   * customer comes back to this page, and `continueToPayment` once the choice is saved.
   */
  #reloadIfDestinationChanged() {
    if (this.#hasDestinationChanged && this.#isOnTop && !this.isSaving) void this.load()
  }

  /**
   * Returns undefined if the customer first has to enter a destination, or to choose one of several. If they have to enter one,
   * opens the form for it.
   */
  async #findDestinationOrOpenForm(user: UserModel): Promise<BuyerAndDestination | undefined> {
    await loadDestinationsIfNeeded(user)
    const missing = findMissingDestinationData(user)
    if (!missing) return getBuyerAndDestination(user)
    await this.#openFormForMissingData(user, missing)
  }

  async #openFormForMissingData(user: UserModel, missing: MissingData) {
    // Download the form's JavaScript before `isLoading` ends. Otherwise the page would briefly show no delivery options.
    if (missing === 'firstAddress') await preloadFormForFirstDestination(user)
    if (!this.#isOnTop) return
    if (missing === 'firstAddress') openFormForFirstDestination(user)
    if (missing === 'zipCode') openEditDestinationForm(user)
    if (missing === 'addressForSimulatedZipCode') {
      // When the customer comes back from the form, `reloadIfOutdated` checks whether they have added the address.
      this.#hasOpenedAddressForm = true
      openNewDestinationForm(user)
    }
  }

  async #assignCartAndLoadOptions({ buyer, zipCode }: BuyerAndDestination, isNewestLoad: () => boolean) {
    const { checkoutController: checkout } = scope
    const { mustCheckOwner, error: assignmentError } = await assignCartToBuyer(checkout, buyer)
    if (!isNewestLoad()) return
    // Continue after an error too: the service may have assigned the cart. The answer with the options tells whose cart it is.
    await loadDeliveryOptions(checkout, buyer, zipCode)
    if (!isNewestLoad()) return
    // If the service names no owner, it is whoever it has accepted last.
    const owner = checkout.resumeOrderModel!.customerId ?? getLastKnownOwner(checkout)
    const isCartOfOther = mustCheckOwner && owner !== buyer
    if (isCartOfOther) throw assignmentError ?? new Error('The cart isn’t assigned to the buyer')
    const canBeDelivered = checkout.shippingCalculated && checkout.cartProducts.length > 0
    if (!canBeDelivered) throw new Error('There is no delivery for this cart')
    this.#preselectOption()
  }

  #preselectOption() {
    const { deliveryZunoOption: expressOption, deliveryOptions } = scope.checkoutController.resumeOrderModel!
    // An express delivery that costs extra is always option 1, so preselect option 2. A free one comes last, and may be option 2.
    const isExpressOneOfSeveral = !!expressOption && deliveryOptions.length > 1
    this.selectOption(isExpressOneOfSeveral ? 2 : 1)
  }

  /** Selects the delivery option with this number, starting at 1. Deselects the pickup store. */
  selectOption = (optionNumber: number) => {
    this.visibleDetail = optionNumber
    scope.checkoutController.establishmentPickup = null // the order is delivered, not picked up
    this.notifyListeners()
  }

  /** Runs when the customer comes back from another page, which may have changed the destination or the delivery options. */
  reloadIfOutdated = () => {
    if (this.#hasOpenedAddressForm) return this.#loadOrCloseAfterAddressForm()
    // Other pages set `revalidateDelivery` if the options must load again, for example after the customer has saved an address.
    const hasChanged = scope.userController.revalidateDelivery || this.#hasDestinationChanged
    if (hasChanged || this.#areOptionsGone) return this.load()
  }

  /**
   * True if the delivery options couldn't be loaded, or if the cart's page was opened above this one. The cart's totals have then
   * replaced those of this page, and contain only a simulated freight.
   */
  get #areOptionsGone() {
    const wereOptionsLoaded = !!this.#buyerAndDestination && !this.isLoading
    return wereOptionsLoaded && !this.canChooseDelivery
  }

  #loadOrCloseAfterAddressForm() {
    const { user } = scope.userController
    this.#hasOpenedAddressForm = false
    // If the customer has left the form without saving or choosing an address, close this page as well.
    const wouldOpenFormAgain = !!user && findMissingDestinationData(user) === 'addressForSimulatedZipCode'
    return wouldOpenFormAgain ? closePage(this.page) : this.load()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Returns the selected delivery or pickup with its buyer and destination. Undefined while nothing can be chosen. */
  #buildDeliveryChoice(): DeliveryChoice | undefined {
    const { checkoutId, resumeOrderModel: resume, establishmentPickup: pickupStore } = scope.checkoutController
    const method = this.#chosenMethod
    if (!this.canChooseDelivery || !method || !this.#buyerAndDestination || !resume || checkoutId === null) return
    // `resume` may list a product on several lines, the cart never does. Merge them, so that `findStepToRedo` can compare both.
    const lines = mergeLinesByProduct(resume.items.map(toCartLine))
    const datesKey = pickupStore ? toPickupDateKey(pickupStore) : toDatesKey(this.selectedOption?.deliveries ?? [])
    return { ...this.#buyerAndDestination, checkoutId, linesKey: toLinesKey({ lines }), method, pickupStore, datesKey }
  }

  get #chosenMethod(): DeliveryChoice['method'] | undefined {
    const { isPickup, selectedOption } = this
    if (isPickup) return 'pickup'
    return selectedOption && getDeliveryMethod(selectedOption)
  }

  /** Saves the choice. The payment step opens only if the service has accepted the chosen kind of delivery. */
  continueToPayment = async () => {
    await this.runWithFlag('isSaving', this.#saveChoiceAndOpenPayment)
    // While the choice is being saved, changes of the destination are ignored. So check for them now.
    this.#reloadIfDestinationChanged()
  }

  #saveChoiceAndOpenPayment = async () => {
    const { checkoutController: checkout } = scope
    const choice = this.#buildDeliveryChoice()
    if (!choice) return
    const { outcome, failure } = await saveDelivery(checkout, choice)
    if (!this.#isOnTop) return
    if (outcome !== 'accepted') {
      return this.#showFailureAndReloadOptions({ failure, areOptionsOutdated: outcome === 'refused' })
    }
    const haveDatesChanged = takeDateChange(choice) // for example because the options were loaded before midnight
    if (!haveDatesChanged) return openPaymentStep(choice)
    showError(changedStepMessages.delivery)
    await this.load()
  }

  async #showFailureAndReloadOptions({ failure, areOptionsOutdated }: { failure: unknown; areOptionsOutdated: boolean }) {
    const { cartProducts, pickupUnavailable } = scope.checkoutController
    // If the cart is empty, close this page. The cart's page appears, and tells the customer.
    if (!cartProducts.length) return closePage(this.page)
    // The service's answer has set `pickupUnavailable` if the customer can't pick the order up at the chosen store.
    if (pickupUnavailable) await openDialog('WithdrawalModal', { quantity: cartProducts.length })
    else showRefusalOrDefault(failure, 'Falha ao escolher opção de entrega. Tente novamente')
    if (areOptionsOutdated) await this.load()
  }
}

type SaveResult = { outcome: 'accepted' | 'refused' | 'failed'; failure?: unknown }

async function saveDelivery(checkout: CheckoutController, choice: DeliveryChoice): Promise<SaveResult> {
  try {
    // This request for the totals also saves the chosen delivery.
    const totals = await loadTotalsForDelivery(checkout, choice, 'opcoes-pagamento')
    if (!totals) return { outcome: 'failed' } // a newer request has started, or the cart was replaced or is being ordered
    const isAccepted = checkout.shippingCalculated && isDeliveryAccepted(choice, totals)
    return { outcome: isAccepted ? 'accepted' : 'refused' }
  } catch (failure) {
    return { outcome: 'failed', failure }
  }
}

const loadDeliveryOptions = (checkout: CheckoutController, buyer: number, zipCode: string) =>
  loadOptions(checkout, {
    clientId: buyer,
    screen: 'opcoes-entrega',
    calculatesShipping: true,
    zipCode,
    isAlternativeOption: false,
    saveOptionZuno: false, // the customer hasn't chosen the express delivery yet
  })

function openPaymentStep(choice: DeliveryChoice) {
  const { checkoutController: checkout, userController } = scope
  checkout.deliveryChoice = choice
  // If the customer comes back from the payment step, the options are loaded again, and they have to choose again.
  userController.revalidateDelivery = true
  void push('Paymentpage')
}

const hasDestinations = ({ isPerson, addresses, companies }: UserModel) => (isPerson ? addresses : companies).length > 0

/** Loads the customer's addresses or companies if they are missing or outdated. */
async function loadDestinationsIfNeeded(user: UserModel) {
  const loadDestinations = user.isPerson ? getAddress : getCompany
  const areOutdated = loadDestinations.isOutdated() // the customer has changed one of them since they were loaded
  if (hasDestinations(user) && !areOutdated) return
  const { failure } = await loadDestinations()
  if (failure) throw new Error('The customer’s addresses can’t be loaded')
}

/** Returns what the customer has to enter before the delivery options can be loaded. Undefined if nothing is missing. */
function findMissingDestinationData(user: UserModel) {
  const { zipCodeShippingSimulator: simulatedZipCode } = scope.userController
  if (!hasDestinations(user)) return 'firstAddress'
  if (simulatedZipCode && !getZipCodes(user).includes(simulatedZipCode)) return 'addressForSimulatedZipCode'
  if (user.destination?.zipCode === '') return 'zipCode'
}

/**
 * Tells the service that the cart is the buyer's. Returns `mustCheckOwner: true` if the cart may still have another owner: the
 * caller then has to check the owner in the service's next answer. Also returns the `error` of a failed request.
 */
async function assignCartToBuyer(checkout: CheckoutController, buyer: number) {
  if (checkout.checkoutId === null) throw new Error('There is no cart any more')
  const wasAssignedAtSignIn = await takeCartAssignmentResult(checkout, buyer)
  // Don't assign the cart again, but let the caller check its owner: another device may have assigned it to somebody else since.
  if (wasAssignedAtSignIn) return { mustCheckOwner: true }
  try {
    const isAccepted = await assignCart(checkout, checkout.checkoutId, buyer)
    return { mustCheckOwner: !isAccepted }
  } catch (error) {
    // Don't throw the error, because the service may have assigned the cart to the buyer in spite of it.
    return { mustCheckOwner: true, error }
  }
}

function getBuyerAndDestination(user: UserModel): BuyerAndDestination | undefined {
  const destination = getMainDestination(user)
  if (!destination) return // the customer first has to choose one of their addresses
  return {
    // The customer number of the person or company. Don't use the one in a person's address, which may be somebody else's.
    buyer: user.isPerson ? user.idClient : destination.idClient,
    // Copy it, because the app changes the customer's addresses in place. `isSameDestination` later compares the copy with them.
    destination: structuredClone(destination),
    zipCode: user.destination!.zipCode.replaceAll('-', ''), // for a company, `user.destination` is its address
  }
}

function getDeliveryMethod({ optionZuno, isAlternativeOption }: DeliveryOptionsResumeOrderModel) {
  if (optionZuno) return 'express'
  return isAlternativeOption ? 'alternative' : 'ordinary'
}

function showRefusalOrDefault(error: unknown, defaultText: string) {
  const isRefusal = error instanceof Refused
  showError(isRefusal ? error.message : defaultText)
}

interface OptionTotals {
  shipping: number
  /** The total if it is paid in a single payment. */
  cashPrice: number
  priceInInstalments: number
  /** The amount of one instalment in the plan with the most instalments. */
  instalmentValue?: number
}

/** The `…Optional` fields of an option are the order's totals with that option. */
const getExpressTotals = (option: DeliveryOptionsResumeOrderModel) =>
  toShownTotals({
    shipping: option.optionValue,
    cashPrice: option.totalValueOptional,
    priceInInstalments: option.totalValueDeadlineOptional,
    instalmentValue: option.installmentValueMaximumQuantity,
  })

function getPickupTotals(resume: ResumeOrderModel) {
  // The service sends the totals of a pickup only if there is no alternative delivery. Otherwise use the totals without freight,
  // because a pickup costs none.
  const hasAlternative = resume.deliveryOptions.some(option => option.isAlternativeOption)
  return hasAlternative ? getTotalsWithoutFreight() : getAlternativeTotals(resume)
}

/** Returns the totals of the alternative delivery (fewer parcels, but later) or, if it isn't offered, those of a pickup. */
const getAlternativeTotals = (resume: ResumeOrderModel) =>
  toShownTotals({
    shipping: resume.optionalShippingValue,
    cashPrice: resume.totalValueOptional,
    priceInInstalments: resume.totalValueDeadlineOptional,
    instalmentValue: resume.installmentValueMaximumQuantityOptional,
  })

function getTotalsWithoutFreight() {
  const { shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
  // `shippingValue` is negative if nobody delivers to the postal code.
  const freight = Math.max(0, shippingValue)
  return toShownTotals({ shipping: 0, cashPrice: totalValue - freight, priceInInstalments: totalValueDeadline - freight })
}

function toShownTotals({ shipping, cashPrice, priceInInstalments, instalmentValue }: OptionTotals) {
  const plan = findInterestFreePlan(priceInInstalments, instalmentValue)
  // If a voucher covers the freight too, the totals without the freight are negative. Show R$ 0,00 then.
  return { shipping, cashPrice: Math.max(0, cashPrice), priceInInstalments: Math.max(0, priceInInstalments), plan }
}

function findInterestFreePlan(total: number, instalmentValue?: number) {
  const { totalValueDeadline: currentTotal, resumeOrderModel } = scope.checkoutController
  // The service sends the interest-free plan only for the current total.
  const isCurrentTotal = total === currentTotal
  return isCurrentTotal ? resumeOrderModel?.interestFreePlan : deriveInterestFreePlan(total, instalmentValue)
}

/** Finds out the number of interest-free instalments: R$ 300,00 in instalments of R$ 100,00 make 3. */
function deriveInterestFreePlan(total: number, instalmentValue = 0) {
  if (instalmentValue <= 0) return
  const exactCount = total / instalmentValue
  const count = Math.round(exactCount)
  // Without interest, the instalments add up to the total, so the count is whole. Allow a small difference, because instalments
  // are rounded to cents: R$ 100,00 in instalments of R$ 33,33 make 3.0003.
  const isInterestFree = count > 0 && Math.abs(exactCount - count) < 0.01
  return isInterestFree ? { count, value: instalmentValue } : undefined
}

export function selectPickupStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  // Don't let the delivery step load its options again when the customer comes back to it: it would forget the chosen store.
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.notifyListeners()
}
