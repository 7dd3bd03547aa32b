import { scope } from '#/appConfig/scope'
import { watchExpressCutOff } from '#/checkout/controllers/expressCutOff'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Refused } from '#/core/repository/http'
import { openDialog } from '#/routes/dialogs'
import { closePage, push, stack } from '#/routes/stack'
import { getAddress, getCompany } from '#/user/controllers/customerLoaders'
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
  /** True while the form for a new address is open, because none has the postal code of the customer's freight simulation. */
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
    // Makes a load that is still running outdated, because its next request would change the totals of later steps.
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
    return !!main || !zipCodes.length
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** The selected delivery option. Undefined if the order is picked up. */
  get selectedOption() {
    const { resumeOrderModel } = scope.checkoutController
    return this.isPickup ? undefined : resumeOrderModel?.deliveryOptions[this.visibleDetail - 1]
  }

  /** What the order costs with the selected delivery. */
  get totals() {
    const { selectedOption, isPickup, canChooseDelivery } = this
    const { resumeOrderModel: resume, shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
    // The totals still contain the freight of an earlier choice.
    if (!resume || !canChooseDelivery) return getTotalsWithoutFreight()
    if (selectedOption?.optionZuno)
      return toTotals({
        shipping: selectedOption.optionValue,
        cash: selectedOption.totalValueOptional,
        deadline: selectedOption.totalValueDeadlineOptional,
        installment: selectedOption.installmentValueMaximumQuantity,
      })
    // The service's optional totals are those of the alternative delivery. Only if there is none, they are those of a pickup.
    const hasAlternative = resume.deliveryOptions.some(option => option.isAlternativeOption)
    if (isPickup && hasAlternative) return getTotalsWithoutFreight()
    if (isPickup || selectedOption?.isAlternativeOption)
      return toTotals({
        shipping: resume.optionalShippingValue,
        cash: resume.totalValueOptional,
        deadline: resume.totalValueDeadlineOptional,
        installment: resume.installmentValueMaximumQuantityOptional,
      })
    return toTotals({ shipping: shippingValue, cash: totalValue, deadline: totalValueDeadline })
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
      const recipient = user && (await this.#findRecipientOrOpenForm(user))
      if (!recipient || !isNewest()) return
      this.#recipient = recipient
      await this.#assignCartAndLoadOptions(recipient, isNewest)
    } catch (error) {
      if (!isNewest()) return
      // The options may have arrived although the cart has no customer yet. Remove them, because such a cart can't be paid.
      clearDelivery(checkout)
      if (checkout.cartProducts.length) showError(error, 'Frete não calculado. Tente novamente')
      // The cart was ordered or emptied elsewhere. The cart's page says so.
      else if (this.#isOnTop) closePage(this.page)
    } finally {
      if (isNewest()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  /** True if the customer now has another destination than the one that the options were loaded for. */
  get #hasDestinationChanged() {
    const { user } = scope.userController
    return !!user && !!this.#recipient && !isSameDestination(this.#recipient.destination, getDestinations(user).main)
  }

  /** Does nothing below another page or while the choice is saved: `onReturn` and `funcContinue` check this afterwards. */
  #reloadIfDestinationChanged() {
    if (this.#hasDestinationChanged && this.#isOnTop && !this.isSaving) void this.load()
  }

  /** Returns undefined if the customer first has to enter or choose a destination. Opens the form if one is needed. */
  async #findRecipientOrOpenForm(user: UserModel): Promise<Recipient | undefined> {
    // The destinations may be missing in the customer's record, or be older than the customer's last change.
    const reloadDestinations = user.isPerson ? getAddress : getCompany
    if (!getDestinations(user).zipCodes.length || reloadDestinations.isOutdated()) {
      const { failure } = await reloadDestinations()
      if (failure) throw new Error('Nobody knows where the customer lives')
    }
    const { main, mainZipCode, zipCodes } = getDestinations(user)
    const simulatedZipCode = scope.userController.zipCodeShippingSimulator
    const needsFirst = !zipCodes.length
    const needsNew = !!simulatedZipCode && !zipCodes.includes(simulatedZipCode)
    const needsZipCode = !!main && !mainZipCode

    if (!needsFirst && !needsNew && !needsZipCode) return main && toRecipient(user, main, mainZipCode!)
    // Load the form's code while the step still shows that it is loading. Otherwise it would look as if there were no freight.
    if (needsFirst) await preloadFirstDestinationForm(user)
    if (!this.#isOnTop) return
    if (needsFirst) return openFirstDestinationForm(user)
    if (!needsNew) return openEditDestinationForm(user)
    this.#isAddressFormOpen = true
    openNewDestinationForm(user)
  }

  async #assignCartAndLoadOptions({ buyer, zipCode }: Recipient, isNewest: () => boolean) {
    const { checkoutController: checkout } = scope
    if (checkout.checkoutId === null) throw new Error('There is no cart any more')
    let refusal: unknown
    let isAssigned = false
    // If the cart was assigned to the buyer at a sign-in just before, the next answer has to confirm that.
    if (!(await wasCartJustAssigned(checkout, buyer)))
      isAssigned = await CheckoutRepository.updateOrder(checkout.checkoutId, buyer).catch(error => {
        refusal = error
        return false
      })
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
    const isTheirs = isAssigned || checkout.resumeOrderModel!.customerId === buyer
    if (!isTheirs) throw refusal ?? new Error('The cart is nobody’s yet')
    if (!checkout.shippingCalculated || !checkout.cartProducts.length) throw new Error('Nobody delivers that')
    const { deliveryZunoOption, deliveryOptions } = checkout.resumeOrderModel!
    const preselected = deliveryZunoOption && deliveryOptions.length > 1 ? 2 : 1
    this.selectOption(preselected)
  }

  /** Selects the delivery option with this number, starting at 1, instead of another one or a pickup store. */
  selectOption = (optionNumber: number) => {
    const { checkoutController: checkout } = scope
    this.visibleDetail = optionNumber
    checkout.establishmentPickup = null
    this.notifyListeners()
  }

  /** Runs when the customer comes back from a page that was opened here. */
  onReturn = () => {
    const { userController } = scope
    const wasAddressFormOpen = this.#isAddressFormOpen
    this.#isAddressFormOpen = false
    if (userController.revalidateDelivery || this.#hasDestinationChanged) {
      // The customer may have saved an address with another postal code. Without this, the form would open again and again.
      if (wasAddressFormOpen) userController.setZipCodeShippingSimulator('')
      return this.load()
    }
    if (wasAddressFormOpen) {
      // The customer has closed the form without an address for the simulated postal code, so there is nothing to choose here.
      if (userController.zipCodeShippingSimulator) return closePage(this.page)
      return this.load()
    }
    // The cart's page may have been opened above this one. Its request replaces the delivery options.
    const areOptionsLost = !!this.#recipient && !this.canChooseDelivery && !this.isLoading
    return areOptionsLost ? this.load() : undefined
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Returns what the page shows as selected, or undefined while there is nothing to choose. */
  #buildDeliveryChoice(): DeliveryChoice | undefined {
    const { checkoutId, resumeOrderModel, establishmentPickup: store } = scope.checkoutController
    const { selectedOption } = this
    const method = store ?? (selectedOption && getDeliveryMethod(selectedOption))
    if (!this.canChooseDelivery || !this.#recipient || checkoutId === null || !method) return
    const linesKey = toLinesKey({ lines: mergeLinesByProduct(resumeOrderModel!.items.map(toCartLine)) })
    return { ...this.#recipient, checkoutId, linesKey, method }
  }

  /** Saves the choice. The payment step opens only if the service has accepted exactly what the page shows. */
  funcContinue = async () => {
    await this.runWithFlag('isSaving', this.#saveChoiceAndOpenPayment)
    this.#reloadIfDestinationChanged()
  }

  #saveChoiceAndOpenPayment = async () => {
    const { checkoutController: checkout, userController } = scope
    const choice = this.#buildDeliveryChoice()
    if (!choice) return
    let refusal: unknown
    const order = await loadTotalsForDelivery(checkout, choice, 'opcoes-pagamento').catch(error => {
      refusal = error
    })
    if (!this.#isOnTop) return
    const isAccepted = order && checkout.shippingCalculated && isDeliveryAccepted(choice, order)
    if (isAccepted) {
      checkout.deliveryChoice = choice
      userController.revalidateDelivery = true
      void push('Paymentpage')
      return
    }
    if (!checkout.cartProducts.length) return closePage(this.page)
    if (checkout.pickupUnavailable) await openDialog('WithdrawalModal', { quantity: checkout.cartProducts.length })
    else showError(refusal, 'Falha ao escolher opção de entrega. Tente novamente')
    // The service has answered, but with another delivery: the selected one is no longer offered.
    if (order) await this.load()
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
const showError = (error: unknown, defaultText: string) =>
  OurSnackbar.snackBarOf(true, error instanceof Refused ? error.message : defaultText)

interface OptionTotals {
  shipping: number
  /** The total if it is paid at once. */
  cash: number
  /** The total if it is paid in instalments. */
  deadline: number
  /** One instalment of the longest plan. */
  installment?: number
}

function toTotals({ shipping, cash, deadline, installment = 0 }: OptionTotals) {
  const { totalValueDeadline, resumeOrderModel } = scope.checkoutController
  const isCurrentTotal = deadline === totalValueDeadline
  const plan = isCurrentTotal ? resumeOrderModel?.interestFreePlan : deriveInterestFreePlan(deadline, installment)
  return { shipping, cash: Math.max(0, cash), deadline: Math.max(0, deadline), plan }
}

function getTotalsWithoutFreight() {
  const { shippingValue, totalValue, totalValueDeadline } = scope.checkoutController
  const freight = Math.max(0, shippingValue)
  return toTotals({ shipping: 0, cash: totalValue - freight, deadline: totalValueDeadline - freight })
}

/**
 * Returns undefined if the number of interest-free instalments is unknown. For a delivery that isn't saved yet, the service tells
 * only the amount of one instalment of the longest plan. If the total isn't a multiple of it, that plan has interest.
 */
function deriveInterestFreePlan(total: number, installment: number) {
  const count = Math.round(total / installment)
  const isMultiple = installment > 0 && count > 0 && Math.abs(total / installment - count) < 0.01
  return isMultiple ? { count, value: installment } : undefined
}

/** Selects a store on the page of stores. The delivery step shows it, because it doesn't load its options again. */
export function selectPickupStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.notifyListeners()
}
