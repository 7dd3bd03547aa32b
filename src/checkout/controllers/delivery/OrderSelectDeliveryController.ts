import { scope } from '#/appConfig/scope'
import { watchExpressCutOff } from '#/checkout/controllers/expressCutOff'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { showError } from '#/core/OurSnackbar'
import { Refused } from '#/core/repository/http'
import { openDialog } from '#/routes/dialogs'
import { closePage, push, stack } from '#/routes/stack'
import { getAddress, getCompany } from '#/user/controllers/customerLoaders'
import type { CheckoutController } from '../CheckoutController'
import { takeCartAssignmentResult } from '../operations/cartOwner'
import { type DeliveryChoice, isDeliveryAccepted, isSameDestination, toLinesKey } from '../operations/deliveryChoice'
import { mergeLinesByProduct } from '../operations/mergeLinesByProduct'
import { clearShippingAndPickup } from '../operations/reset'
import { getResumeOrder, loadTotalsForDelivery, restoreTotalsOfPaymentStep, toCartLine } from '../operations/resume'
import {
  getDestinations,
  openEditDestinationForm,
  openFirstDestinationForm,
  openNewDestinationForm,
  preloadFirstDestinationForm,
} from './destination'

type BuyerAndDestination = Pick<DeliveryChoice, 'buyer' | 'destination' | 'zipCode'>
type MissingData = NonNullable<ReturnType<typeof findMissingDestinationData>>

/** The checkout step where the customer chooses the destination and the delivery. */
export class OrderSelectDeliveryController extends ChangeNotifier {
  isLoading = false
  isSaving = false
  /** Number of the selected delivery option, starting at 1. Ignored while a pickup store is selected. */
  visibleDetail = 1
  /** True while the customer adds an address for the postal code of their last freight simulation. */
  #isAddressFormOpen = false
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
    const { main, zipCodes } = getDestinations(user)
    const hasAddresses = zipCodes.length > 0
    // If there are no addresses, they may have failed to load, so a retry can help. If there are some but none is the main one,
    // it can't help: the customer has to choose one.
    return !!main || !hasAddresses
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** Undefined if the order is picked up. */
  get selectedOption() {
    const { resumeOrderModel } = scope.checkoutController
    const optionIndex = this.visibleDetail - 1 // `visibleDetail` is the number of the selected option, starting at 1
    return this.isPickup ? undefined : resumeOrderModel?.deliveryOptions[optionIndex]
  }

  get totals() {
    const { selectedOption, isPickup } = this
    const { resumeOrderModel: resume, shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
    // While no delivery can be chosen, the loaded freight is that of an earlier choice, so leave it out.
    if (!resume || !this.canChooseDelivery) return getTotalsWithoutFreight()
    if (selectedOption?.optionZuno) return getExpressTotals(selectedOption)
    if (selectedOption?.isAlternativeOption) return getAlternativeOrPickupTotals(resume)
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
      if (isNewestLoad()) this.#showLoadFailureOrClosePage(error)
    } finally {
      if (isNewestLoad()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  async #findDestinationAndLoadOptions(isNewestLoad: () => boolean) {
    const user = await scope.userController.waitForCustomer()
    const buyerAndDestination = user && (await this.#findDestinationOrOpenForm(user))
    if (!buyerAndDestination || !isNewestLoad()) return
    this.#buyerAndDestination = buyerAndDestination
    await this.#assignCartAndLoadOptions(buyerAndDestination, isNewestLoad)
  }

  #showLoadFailureOrClosePage(error: unknown) {
    const { checkoutController: checkout } = scope
    // The cart may not be assigned to the buyer, who then can't pay for it. The service sends delivery options all the same, so
    // remove them.
    clearShippingAndPickup(checkout)
    const isCartEmpty = !checkout.cartProducts.length
    if (isCartEmpty) {
      // The cart was ordered or emptied elsewhere, for example on the store's site. The cart's page tells the customer.
      if (this.#isOnTop) closePage(this.page)
      return
    }
    showRefusalOrDefault(error, 'Frete não calculado. Tente novamente')
  }

  /** True if the customer now has another destination than the one that the options were loaded for. */
  get #hasDestinationChanged() {
    const { user } = scope.userController
    if (!user || !this.#buyerAndDestination) return false
    const { main: currentDestination } = getDestinations(user)
    return !isSameDestination(this.#buyerAndDestination.destination, currentDestination)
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
    if (missing) {
      await this.#openFormForMissingData(user, missing)
      return
    }
    const { main, mainZipCode } = getDestinations(user)
    // If none of the addresses is the main one, the customer first has to choose one on this page.
    return main && toBuyerAndDestination(user, main, mainZipCode!)
  }

  async #openFormForMissingData(user: UserModel, missing: MissingData) {
    if (missing === 'firstAddress') {
      // Download the form's JavaScript before `isLoading` ends. Otherwise the page would briefly show no delivery options.
      await preloadFirstDestinationForm(user)
      if (this.#isOnTop) openFirstDestinationForm(user)
      return
    }
    if (!this.#isOnTop) return
    if (missing === 'zipCode') return openEditDestinationForm(user)
    // No address has the postal code of the customer's freight simulation. When they come back from the address form,
    // `reloadIfOutdated` checks whether they have added one.
    this.#isAddressFormOpen = true
    openNewDestinationForm(user)
  }

  async #assignCartAndLoadOptions({ buyer, zipCode }: BuyerAndDestination, isNewestLoad: () => boolean) {
    const { checkoutController: checkout } = scope
    // Continue even if this fails: the cart may have been assigned although no answer came. The totals below tell whose it is.
    const { isOwnerCertain, error: assignmentError } = await assignCartToBuyer(checkout, buyer)
    if (!isNewestLoad()) return
    await getResumeOrder(checkout, {
      clientId: buyer,
      screen: 'opcoes-entrega',
      calculatesShipping: true,
      zipCode,
      isAlternativeOption: false,
      saveOptionZuno: false,
    })
    if (!isNewestLoad()) return
    // A cart can only be paid if it is assigned to the buyer.
    const isCartOfBuyer = isOwnerCertain || checkout.resumeOrderModel!.customerId === buyer
    if (!isCartOfBuyer) throw assignmentError ?? new Error('The cart isn’t assigned to the buyer')
    if (!checkout.shippingCalculated || !checkout.cartProducts.length) throw new Error('There is no delivery for this cart')
    this.#preselectOption()
  }

  #preselectOption() {
    const { deliveryZunoOption: expressOption, deliveryOptions } = scope.checkoutController.resumeOrderModel!
    // An express delivery that costs extra is option 1, so preselect option 2. A free one is the last option. It may be
    // preselected, so option 2 is right then too.
    const isExpressOneOfSeveral = !!expressOption && deliveryOptions.length > 1
    this.selectOption(isExpressOneOfSeveral ? 2 : 1)
  }

  /** Selects the delivery option with this number, starting at 1. Deselects the pickup store. */
  selectOption = (optionNumber: number) => {
    this.visibleDetail = optionNumber // in spite of its name, this is the selected option
    scope.checkoutController.establishmentPickup = null
    this.notifyListeners()
  }

  /** Runs when the customer comes back from another page, which may have changed the destination or the delivery options. */
  reloadIfOutdated = () => {
    const mustReload = scope.userController.revalidateDelivery || this.#hasDestinationChanged
    // The address form sets `revalidateDelivery` if the customer has saved an address.
    if (this.#isAddressFormOpen) return this.#loadOrCloseAfterAddressForm({ hasNewDestination: mustReload })
    const wereOptionsLoaded = !!this.#buyerAndDestination && !this.isLoading
    // If the cart's page was opened above this one, it has loaded its own totals, which come without delivery options.
    const areOptionsOverwritten = wereOptionsLoaded && !this.canChooseDelivery
    if (mustReload || areOptionsOverwritten) return this.load()
  }

  #loadOrCloseAfterAddressForm({ hasNewDestination }: { hasNewDestination: boolean }) {
    const { userController } = scope
    this.#isAddressFormOpen = false
    if (hasNewDestination) {
      // Forget the simulated postal code. If the new address has another postal code, `load` would ask for an address again.
      userController.setZipCodeShippingSimulator('')
    } else if (userController.zipCodeShippingSimulator) {
      // The customer has closed the address form without adding an address for the simulated postal code. Close this page as
      // well, because `load` would ask for that address again.
      return closePage(this.page)
    }
    return this.load()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Returns what the page shows as selected, or undefined while there is nothing to choose. */
  #buildDeliveryChoice(): DeliveryChoice | undefined {
    const { checkoutId, resumeOrderModel: resume, establishmentPickup: store } = scope.checkoutController
    if (!this.canChooseDelivery || !this.#buyerAndDestination || !resume || checkoutId === null) return
    const { selectedOption } = this
    const method = store ?? (selectedOption && getDeliveryMethod(selectedOption)) // for a pickup, `method` is the store
    if (!method) return
    // `resume` may list a product on several lines, the cart never does. Merge them, so that `findStepToRedo` can compare both.
    const lines = mergeLinesByProduct(resume.items.map(toCartLine))
    return { ...this.#buyerAndDestination, checkoutId, linesKey: toLinesKey({ lines }), method }
  }

  /** Saves the choice. The payment step opens only if the service has accepted the chosen kind of delivery. */
  continueToPayment = async () => {
    await this.runWithFlag('isSaving', this.#saveChoiceAndOpenPayment)
    // While the choice was being saved, a change of the destination was ignored. If this page is still on top, reload for it now.
    this.#reloadIfDestinationChanged()
  }

  #saveChoiceAndOpenPayment = async () => {
    const { checkoutController: checkout } = scope
    const choice = this.#buildDeliveryChoice()
    if (!choice) return
    const { totals, failure } = await saveDelivery(checkout, choice)
    if (!this.#isOnTop) return
    const isAccepted = totals && checkout.shippingCalculated && isDeliveryAccepted(choice, totals)
    if (isAccepted) return openPaymentStep(choice)
    // If the service has answered, but without the selected delivery, the options on the page are outdated.
    const areOptionsOutdated = !!totals
    await this.#showFailureAndReloadOptions({ failure, areOptionsOutdated })
  }

  async #showFailureAndReloadOptions({ failure, areOptionsOutdated }: { failure: unknown; areOptionsOutdated: boolean }) {
    const { cartProducts, pickupUnavailable } = scope.checkoutController
    // The cart's page, which is below this one, says that the cart is empty.
    if (!cartProducts.length) return closePage(this.page)
    if (pickupUnavailable) await openDialog('WithdrawalModal', { quantity: cartProducts.length })
    else showRefusalOrDefault(failure, 'Falha ao escolher opção de entrega. Tente novamente')
    if (areOptionsOutdated) await this.load()
  }
}

async function saveDelivery(checkout: CheckoutController, choice: DeliveryChoice) {
  try {
    // This request for the totals also saves the chosen delivery.
    return { totals: await loadTotalsForDelivery(checkout, choice, 'opcoes-pagamento') }
  } catch (failure) {
    return { failure }
  }
}

function openPaymentStep(choice: DeliveryChoice) {
  const { checkoutController: checkout, userController } = scope
  checkout.deliveryChoice = choice
  // If the customer comes back from the payment step, the options are loaded again, and they have to choose again.
  userController.revalidateDelivery = true
  void push('Paymentpage')
}

/** Loads the customer's addresses or companies if they are missing, or older than the customer's last change. */
async function loadDestinationsIfNeeded(user: UserModel) {
  const loadDestinations = user.isPerson ? getAddress : getCompany
  const areMissing = !getDestinations(user).zipCodes.length
  const mustLoad = areMissing || loadDestinations.isOutdated()
  if (!mustLoad) return
  const { failure } = await loadDestinations()
  if (failure) throw new Error('The customer’s addresses can’t be loaded')
}

/** Returns what the customer has to enter before the delivery options can be loaded. Undefined if nothing is missing. */
function findMissingDestinationData(user: UserModel) {
  const { main, mainZipCode, zipCodes } = getDestinations(user)
  const { zipCodeShippingSimulator: simulatedZipCode } = scope.userController
  const hasAddress = zipCodes.length > 0 // an address without a postal code has an entry too
  if (!hasAddress) return 'firstAddress'
  if (simulatedZipCode && !zipCodes.includes(simulatedZipCode)) return 'simulatedAddress'
  if (main && !mainZipCode) return 'zipCode'
}

/**
 * Tells the service whose cart it is. Returns `isOwnerCertain`: if it is false, the caller has to check the owner in the next
 * answer of the service. Also returns the `error` of a failed request.
 */
async function assignCartToBuyer(checkout: CheckoutController, buyer: number) {
  if (checkout.checkoutId === null) throw new Error('There is no cart any more')
  const wasJustAssigned = await takeCartAssignmentResult(checkout, buyer)
  // Signing in has just assigned the cart to this buyer, so don't assign it again. The owner is uncertain all the same, because
  // another device may have changed it since.
  if (wasJustAssigned) return { isOwnerCertain: false }
  try {
    return { isOwnerCertain: await CheckoutRepository.updateOrder(checkout.checkoutId, buyer) }
  } catch (error) {
    // Don't throw the error, because the service may have assigned the cart all the same.
    return { isOwnerCertain: false, error }
  }
}

const toBuyerAndDestination = (user: UserModel, destination: DeliveryChoice['destination'], zipCode: string) => ({
  // A company orders under the code in its `destination`. The code in a person's address may be somebody else's, so don't use it.
  buyer: user.isPerson ? user.idClient : destination.idClient,
  // Copy it, because the app changes the customer's addresses in place. `isSameDestination` later compares the copy with them.
  destination: structuredClone(destination),
  zipCode: zipCode.replaceAll('-', ''),
})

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
  // The service sends the totals of a pickup in the same fields as those of an alternative delivery. If there is an alternative,
  // use the totals without freight for the pickup, because it costs none.
  const hasAlternative = resume.deliveryOptions.some(option => option.isAlternativeOption)
  return hasAlternative ? getTotalsWithoutFreight() : getAlternativeOrPickupTotals(resume)
}

/** The service's second set of totals: for the alternative delivery (fewer parcels, but later) or, without one, for a pickup. */
const getAlternativeOrPickupTotals = (resume: ResumeOrderModel) =>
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
  // Without interest, the instalments add up to the total, so it is a multiple of one instalment. They are rounded to cents, so
  // allow a small difference: R$ 100,00 in instalments of R$ 33,33 make 3.0003.
  const maxDifference = 0.01
  const isMultiple = count > 0 && Math.abs(exactCount - count) < maxDifference
  return isMultiple ? { count, value: instalmentValue } : undefined
}

export function selectPickupStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  // Otherwise the delivery step would load its options again when it is shown, and forget the store.
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.notifyListeners()
}
