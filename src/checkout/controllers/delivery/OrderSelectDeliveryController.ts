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
import { wasCartJustAssigned } from '../operations/cartOwner'
import { type DeliveryChoice, isDeliveryAccepted, isSameDestination, toLinesKey } from '../operations/deliveryChoice'
import { mergeLinesByProduct } from '../operations/mergeLinesByProduct'
import { clearDelivery } from '../operations/reset'
import { getResumeOrder, loadTotalsForDelivery, restoreTotalsForDelivery, toCartLine } from '../operations/resume'
import {
  getDestinations,
  openEditDestinationForm,
  openFirstDestinationForm,
  openNewDestinationForm,
  preloadFirstDestinationForm,
} from './destination'

type Recipient = Pick<DeliveryChoice, 'buyer' | 'destination' | 'zipCode'>

/** The delivery step: where the order goes, and how. */
export class OrderSelectDeliveryController extends ChangeNotifier {
  isLoading = false
  isSaving = false
  /** Number of the selected delivery option, starting at 1. It doesn't count while a pickup store is selected. */
  visibleDetail = 1
  /** True while the form for an address with the simulated postal code is open. */
  #isAddressFormOpen = false
  /** The buyer and the destination that the delivery options were loaded for. */
  #recipient: Recipient | undefined
  #startLoading = createNewestRequestTracker()
  #stopWatchingCutOff = watchExpressCutOff(() => this.load())
  #stopListening = scope.userController.addListener(() => this.#reloadIfDestinationChanged())

  constructor(readonly page: string) {
    super()
    void this.load()
  }

  override dispose() {
    this.#stopWatchingCutOff()
    this.#stopListening()
    // Ends a load that is still running. Its next request would change the totals of later steps.
    this.#startLoading()
    restoreTotalsForDelivery(scope.checkoutController)
    super.dispose()
  }

  /** True if the customer can choose a delivery now. */
  get canChooseDelivery() {
    const { shippingCalculated, resumeOrderModel } = scope.checkoutController
    return !this.isLoading && shippingCalculated && !!resumeOrderModel
  }

  /** True if loading the options again may help. It can't if the customer first has to choose one of several addresses. */
  get canReloadOptions() {
    const { user } = scope.userController
    if (!user || this.isLoading || this.canChooseDelivery) return false
    const { main, zipCodes } = getDestinations(user)
    const mustChooseAddress = !main && zipCodes.length > 0
    return !mustChooseAddress
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** The selected delivery option. Undefined if the order is picked up. */
  get selectedOption() {
    const { resumeOrderModel } = scope.checkoutController
    const optionIndex = this.visibleDetail - 1
    return this.isPickup ? undefined : resumeOrderModel?.deliveryOptions[optionIndex]
  }

  /** What the order costs with the selected delivery. */
  get totals() {
    const { selectedOption, isPickup } = this
    const { resumeOrderModel: resume, shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
    // Leave out the freight, because it belongs to an earlier choice.
    if (!resume || !this.canChooseDelivery) return getTotalsWithoutFreight()
    if (selectedOption?.optionZuno) return getExpressTotals(selectedOption)
    // The service's optional totals are those of the alternative delivery. Only if there is none, they are those of a pickup.
    const hasAlternative = resume.deliveryOptions.some(option => option.isAlternativeOption)
    if (isPickup && hasAlternative) return getTotalsWithoutFreight()
    if (isPickup || selectedOption?.isAlternativeOption) return getOptionalTotals(resume)
    return addInterestFreePlan({ shipping: shippingValue, cash: totalValue, deadline: totalValueDeadline })
  }

  /** Finds out where the order goes and loads the delivery options for it. Clears the earlier choice first. */
  load = async () => {
    const isNewest = this.#startLoading()
    const { checkoutController: checkout, userController } = scope
    userController.revalidateDelivery = false
    this.#recipient = undefined
    clearDelivery(checkout)
    this.isLoading = true
    this.notifyListeners()
    try {
      const user = await userController.waitForCustomer()
      if (!user) return
      const recipient = await this.#findRecipientOrOpenForm(user)
      if (!recipient || !isNewest()) return
      this.#recipient = recipient
      await this.#assignCartAndLoadOptions(recipient, isNewest)
    } catch (error) {
      if (isNewest()) this.#clearOptionsAndShowFailure(error)
    } finally {
      if (isNewest()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  #clearOptionsAndShowFailure(error: unknown) {
    const { checkoutController: checkout } = scope
    // The options may have arrived although the cart has no customer yet. Remove them, because such a cart can't be paid.
    clearDelivery(checkout)
    const isCartEmpty = !checkout.cartProducts.length
    if (!isCartEmpty) return showRefusalOr(error, 'Frete não calculado. Tente novamente')
    // The cart was ordered or emptied elsewhere, for example on the store's site. The cart's page tells the customer.
    if (this.#isOnTop) closePage(this.page)
  }

  /** True if the customer now has another destination than the one that the options were loaded for. */
  get #hasDestinationChanged() {
    const { user } = scope.userController
    if (!user || !this.#recipient) return false
    const { main: currentDestination } = getDestinations(user)
    return !isSameDestination(this.#recipient.destination, currentDestination)
  }

  /** Does nothing below another page or while the choice is saved. `onReturn` and `funcContinue` check again afterwards. */
  #reloadIfDestinationChanged() {
    if (this.#hasDestinationChanged && this.#isOnTop && !this.isSaving) void this.load()
  }

  /** Returns undefined if the customer first has to enter or choose a destination. Opens the form if one is needed. */
  async #findRecipientOrOpenForm(user: UserModel): Promise<Recipient | undefined> {
    await reloadDestinationsIfOutdated(user)
    const { main, mainZipCode, zipCodes } = getDestinations(user)
    const { zipCodeShippingSimulator: simulatedZipCode } = scope.userController
    const hasNoAddress = !zipCodes.length
    const isSimulatedAddressMissing = !!simulatedZipCode && !zipCodes.includes(simulatedZipCode)
    const isZipCodeMissing = !!main && !mainZipCode
    const needsForm = hasNoAddress || isSimulatedAddressMissing || isZipCodeMissing
    // If none of several addresses is the main one, the customer first has to choose one on this page.
    if (!needsForm) return main ? toRecipient(user, main, mainZipCode!) : undefined

    // Load the form's code while the step still shows that it is loading. Otherwise it would look as if there were no freight.
    if (hasNoAddress) await preloadFirstDestinationForm(user)
    if (!this.#isOnTop) return
    if (hasNoAddress) openFirstDestinationForm(user)
    else if (isSimulatedAddressMissing) this.#openNewAddressForm(user)
    else openEditDestinationForm(user)
  }

  #openNewAddressForm(user: UserModel) {
    this.#isAddressFormOpen = true
    openNewDestinationForm(user)
  }

  async #assignCartAndLoadOptions({ buyer, zipCode }: Recipient, isNewest: () => boolean) {
    const { checkoutController: checkout } = scope
    const { isConfirmed, error } = await assignCartToBuyer(checkout, buyer)
    if (!isNewest()) return
    await getResumeOrder(checkout, {
      clientId: buyer,
      screen: 'opcoes-entrega',
      calculatesShipping: true,
      zipCode,
      isAlternativeOption: false,
      saveOptionZuno: false,
    })
    if (!isNewest()) return
    // The assignment may have arrived although its answer got lost. A cart without its customer can't be paid.
    const isCartOfBuyer = isConfirmed || checkout.resumeOrderModel!.customerId === buyer
    if (!isCartOfBuyer) throw error ?? new Error('The cart is nobody’s yet')
    if (!checkout.shippingCalculated || !checkout.cartProducts.length) throw new Error('Nobody delivers that')
    this.#preselectOption()
  }

  #preselectOption() {
    const { deliveryZunoOption: expressOption, deliveryOptions } = scope.checkoutController.resumeOrderModel!
    // The express delivery usually comes first, so this selects the second option.
    const isExpressOneOfSeveral = !!expressOption && deliveryOptions.length > 1
    this.selectOption(isExpressOneOfSeveral ? 2 : 1)
  }

  /** Selects the delivery option with this number, starting at 1. Deselects the pickup store. */
  selectOption = (optionNumber: number) => {
    this.visibleDetail = optionNumber
    scope.checkoutController.establishmentPickup = null
    this.notifyListeners()
  }

  /** Runs when the customer comes back from a page that was opened here. */
  onReturn = () => {
    const { userController } = scope
    const wasAddressFormOpen = this.#isAddressFormOpen
    this.#isAddressFormOpen = false
    const hasOtherDestination = userController.revalidateDelivery || this.#hasDestinationChanged
    // The customer may have saved an address with another postal code. Without this, the form would open again and again.
    if (wasAddressFormOpen && hasOtherDestination) userController.setZipCodeShippingSimulator('')
    // Without an address for the simulated postal code, the customer can't choose a delivery.
    const isAddressMissing = wasAddressFormOpen && !!userController.zipCodeShippingSimulator
    if (isAddressMissing) return closePage(this.page)
    // If the cart's page was opened above this one, its request has replaced the delivery options.
    const areOptionsLost = !!this.#recipient && !this.canChooseDelivery && !this.isLoading
    if (hasOtherDestination || wasAddressFormOpen || areOptionsLost) return this.load()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Returns what the page shows as selected, or undefined while there is nothing to choose. */
  #buildDeliveryChoice(): DeliveryChoice | undefined {
    const { checkoutId, resumeOrderModel: resume, establishmentPickup: store } = scope.checkoutController
    const { selectedOption } = this
    const method = store ?? (selectedOption && getDeliveryMethod(selectedOption))
    if (!this.canChooseDelivery || !this.#recipient || !resume || checkoutId === null || !method) return
    const shownLines = mergeLinesByProduct(resume.items.map(toCartLine))
    return { ...this.#recipient, checkoutId, linesKey: toLinesKey({ lines: shownLines }), method }
  }

  /** Saves the choice. The payment step opens only if the service has accepted exactly what the page shows. */
  funcContinue = async () => {
    await this.runWithFlag('isSaving', this.#saveChoiceAndOpenPayment)
    // While the choice was being saved, changes of the destination were ignored.
    this.#reloadIfDestinationChanged()
  }

  #saveChoiceAndOpenPayment = async () => {
    const { checkoutController: checkout } = scope
    const choice = this.#buildDeliveryChoice()
    if (!choice) return
    let failure: unknown
    const order = await loadTotalsForDelivery(checkout, choice, 'opcoes-pagamento').catch(error => {
      failure = error
    })
    if (!this.#isOnTop) return
    const isAccepted = order && checkout.shippingCalculated && isDeliveryAccepted(choice, order)
    if (isAccepted) return openPaymentStep(choice)
    const isCartEmpty = !checkout.cartProducts.length
    // The cart's page, which is below this one, tells the customer.
    if (isCartEmpty) return closePage(this.page)
    if (checkout.pickupUnavailable) await openDialog('WithdrawalModal', { quantity: checkout.cartProducts.length })
    else showRefusalOr(failure, 'Falha ao escolher opção de entrega. Tente novamente')
    // The service no longer offers the selected delivery, so load the options again.
    if (order) await this.load()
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
async function reloadDestinationsIfOutdated(user: UserModel) {
  const reloadDestinations = user.isPerson ? getAddress : getCompany
  const areMissing = !getDestinations(user).zipCodes.length
  if (!areMissing && !reloadDestinations.isOutdated()) return
  const { failure } = await reloadDestinations()
  if (failure) throw new Error('Nobody knows where the customer lives')
}

/** Tells the service whose cart it is. `error` says why if the service refuses. */
async function assignCartToBuyer(checkout: CheckoutController, buyer: number) {
  if (checkout.checkoutId === null) throw new Error('There is no cart any more')
  const wasJustAssigned = await wasCartJustAssigned(checkout, buyer)
  // The sign-in has just assigned the cart. The service's next answer shows whether it still belongs to the buyer.
  if (wasJustAssigned) return { isConfirmed: false }
  try {
    return { isConfirmed: await CheckoutRepository.updateOrder(checkout.checkoutId, buyer) }
  } catch (error) {
    return { isConfirmed: false, error }
  }
}

const toRecipient = (user: UserModel, destination: DeliveryChoice['destination'], zipCode: string): Recipient => ({
  // A company orders under its own customer code. The code in a person's address may be somebody else's, so it isn't used.
  buyer: user.isPerson ? user.idClient : destination.idClient,
  destination: structuredClone(destination),
  zipCode: zipCode.replaceAll('-', ''),
})

function getDeliveryMethod({ optionZuno, isAlternativeOption }: DeliveryOptionsResumeOrderModel) {
  if (optionZuno) return 'express'
  return isAlternativeOption ? 'alternative' : 'ordinary'
}

/** Shows the service's own words if it has refused, otherwise `defaultText`. */
function showRefusalOr(error: unknown, defaultText: string) {
  const isRefusal = error instanceof Refused
  showError(isRefusal ? error.message : defaultText)
}

interface OptionTotals {
  shipping: number
  /** The total if it is paid at once. */
  cash: number
  /** The total if it is paid in instalments. */
  deadline: number
  /** One instalment of the longest plan. */
  installment?: number
}

const getExpressTotals = (option: DeliveryOptionsResumeOrderModel) =>
  addInterestFreePlan({
    shipping: option.optionValue,
    cash: option.totalValueOptional,
    deadline: option.totalValueDeadlineOptional,
    installment: option.installmentValueMaximumQuantity,
  })

const getOptionalTotals = (resume: ResumeOrderModel) =>
  addInterestFreePlan({
    shipping: resume.optionalShippingValue,
    cash: resume.totalValueOptional,
    deadline: resume.totalValueDeadlineOptional,
    installment: resume.installmentValueMaximumQuantityOptional,
  })

function getTotalsWithoutFreight() {
  const { shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
  // `shippingValue` is negative if nobody delivers to the postal code.
  const freight = Math.max(0, shippingValue)
  return addInterestFreePlan({ shipping: 0, cash: totalValue - freight, deadline: totalValueDeadline - freight })
}

function addInterestFreePlan({ shipping, cash, deadline, installment = 0 }: OptionTotals) {
  const { totalValueDeadline: currentTotal, resumeOrderModel } = scope.checkoutController
  // The service sends the interest-free plan only for the current total.
  const plan = deadline === currentTotal ? resumeOrderModel?.interestFreePlan : deriveInterestFreePlan(deadline, installment)
  // If a voucher also pays for the freight, the totals without the freight are negative. Show R$ 0,00 then.
  return { shipping, cash: Math.max(0, cash), deadline: Math.max(0, deadline), plan }
}

/** Finds out the number of interest-free instalments: R$ 300,00 in instalments of R$ 100,00 make 3. */
function deriveInterestFreePlan(total: number, installment: number) {
  if (installment <= 0) return
  const exactCount = total / installment
  const count = Math.round(exactCount)
  // If the total isn't a multiple of the instalment, the plan has interest.
  const isMultiple = count > 0 && Math.abs(exactCount - count) < 0.01
  return isMultiple ? { count, value: installment } : undefined
}

/** Selects the store where the customer picks up the order. The page with the list of stores calls this. */
export function selectPickupStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  // Otherwise the delivery step would load its options again when it is shown, and forget the store.
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.notifyListeners()
}
