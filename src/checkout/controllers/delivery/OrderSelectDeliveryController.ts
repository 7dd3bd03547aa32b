import { scope } from '#/appConfig/scope'
import { watchExpressCutOff } from '#/checkout/controllers/expressCutOff'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Refused } from '#/core/repository/http'
import { open } from '#/routes/dialogs'
import { closePage, push, stack } from '#/routes/stack'
import { getAddress, getCompany } from '#/user/controllers/customerLoaders'
import { wasCartJustAssigned } from '../operations/cartOwner'
import { type DeliveryChoice, isDeliveryAccepted, isSameDestination, summarizeLines } from '../operations/deliveryChoice'
import { mergeLinesByProduct } from '../operations/mergeLinesByProduct'
import { clearDelivery } from '../operations/reset'
import { getResumeOrder, loadChosenOrder, restoreChosenOrder, toCartLine } from '../operations/resume'
import { getDestinations, openEditForm, openFirstForm, openNewForm, preloadFirstForm } from './destination'

/** The delivery step: where the order goes, and how. */
export class OrderSelectDeliveryController extends ChangeNotifier {
  isLoading = false
  isSaving = false
  /** Place of the chosen delivery option, counted from 1. A store that is chosen comes before it. */
  visibleDetail = 1
  /** The form for a new address is open: the customer has none at the postal code where they tried the freight. */
  #isAddressFormOpen = false
  /** For whom, and where to, the options were asked for. */
  #recipient: Pick<DeliveryChoice, 'buyer' | 'destination' | 'zipCode'> | undefined
  #startLoading = trackNewestRequest()
  #stopWatching = watchExpressCutOff(() => this.load())
  #stopFollowing = scope.userController.addListener(() => this.#reloadIfDestinationChanged())

  constructor(readonly page: string) {
    super()
    void this.load()
  }

  override dispose() {
    this.#stopWatching()
    this.#stopFollowing()
    // what it still waits for would lead to a question that changes the totals of later steps
    this.#startLoading()
    restoreChosenOrder(scope.checkoutController)
    super.dispose()
  }

  /** The service has told what can be chosen here. */
  get isReady() {
    const { shippingCalculated, resumeOrderModel } = scope.checkoutController
    return !this.isLoading && shippingCalculated && !!resumeOrderModel
  }

  /** To ask again may help: not where the customer first has to choose one of several places. */
  get canRetry() {
    const { user } = scope.userController
    if (!user || this.isLoading || this.isReady) return false
    const { main, zipCodes } = getDestinations(user)
    return !!main || !zipCodes.length
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** The chosen delivery; none when the order is picked up. */
  get selectedOption() {
    const { resumeOrderModel } = scope.checkoutController
    return this.isPickup ? undefined : resumeOrderModel?.deliveryOptions[this.visibleDetail - 1]
  }

  /** What the order costs with the choice that is shown. */
  get totals() {
    const { checkoutController: checkout } = scope
    const { selectedOption, isPickup } = this
    const { shippingValue, totalValue, totalValueDeadline, resumeOrderModel } = checkout
    const other = (shipping: number, cash: number, deadline: number, longest = 0) => {
      const plan = deadline === totalValueDeadline ? resumeOrderModel?.interestFreePlan : getInterestFreePlan(deadline, longest)
      return { shipping, cash: Math.max(0, cash), deadline: Math.max(0, deadline), plan }
    }
    const withoutFreight = () => {
      const held = Math.max(0, shippingValue)
      return other(0, totalValue - held, totalValueDeadline - held)
    }
    // the freight of an earlier choice is not owed any more
    if (!this.isReady) return withoutFreight()
    if (selectedOption?.optionZuno) {
      const { optionValue, totalValueOptional, totalValueDeadlineOptional, installmentValueMaximumQuantity } = selectedOption
      return other(optionValue, totalValueOptional, totalValueDeadlineOptional, installmentValueMaximumQuantity)
    }
    // where there is a second way to deliver, the optional totals are those of that one
    if (isPickup && resumeOrderModel?.deliveryOptions.some(option => option.isAlternativeOption)) return withoutFreight()
    if (resumeOrderModel && (isPickup || selectedOption?.isAlternativeOption)) {
      const { optionalShippingValue, totalValueOptional, totalValueDeadlineOptional } = resumeOrderModel
      const longest = resumeOrderModel.installmentValueMaximumQuantityOptional
      return other(optionalShippingValue, totalValueOptional, totalValueDeadlineOptional, longest)
    }
    return other(shippingValue, totalValue, totalValueDeadline)
  }

  /** Finds out where the order goes and asks how it can get there. Nothing of an earlier choice is left. */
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
      const destination = user && (await this.#findRecipient(user))
      if (!destination || !isNewest()) return
      this.#recipient = destination
      await this.#loadOptions(destination, isNewest)
    } catch (error) {
      if (!isNewest()) return
      // the options may have come all the same, for a cart that can't be paid yet
      clearDelivery(checkout)
      if (checkout.cartProducts.length) showError(error, 'Frete não calculado. Tente novamente')
      // bought or emptied elsewhere: the cart's page tells
      else if (this.#isOnTop) closePage(this.page)
    } finally {
      if (isNewest()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  /** The main place isn't the one that the options were asked for: a change of it may have been on its way. */
  get #hasDestinationChanged() {
    const { user } = scope.userController
    return !!user && !!this.#recipient && !isSameDestination(this.#recipient.destination, getDestinations(user).main)
  }

  /** Under another page it waits for the customer to come back, and while the choice is saved for what becomes of it. */
  #reloadIfDestinationChanged() {
    if (this.#hasDestinationChanged && this.#isOnTop && !this.isSaving) void this.load()
  }

  /** None when the customer first has to say where; the form for it is open then. */
  async #findRecipient(user: UserModel) {
    // the list may not have come with the customer, or be from before their own change
    const readPlaces = user.isPerson ? getAddress : getCompany
    if (!getDestinations(user).zipCodes.length || readPlaces.isOutdated()) {
      const { failure } = await readPlaces()
      if (failure) throw new Error('Nobody knows where the customer lives')
    }
    const { main, mainZipCode, zipCodes } = getDestinations(user)
    const tried = scope.userController.zipCodeShippingSimulator
    const isPlaceMissing = !!tried && !zipCodes.includes(tried)

    if (zipCodes.length && !isPlaceMissing && (!main || mainZipCode))
      return (
        main && {
          // only a company's branch is named by its address: a person buys for themselves
          buyer: user.isPerson ? user.idClient : main.idClient,
          destination: structuredClone(main),
          zipCode: mainZipCode!.replaceAll('-', ''),
        }
      )
    // until the form can be shown the page still loads: no freight has failed
    if (!zipCodes.length) await preloadFirstForm(user)
    if (!this.#isOnTop) return
    if (!zipCodes.length) return openFirstForm(user)
    if (!isPlaceMissing) return openEditForm(user)
    this.#isAddressFormOpen = true
    openNewForm(user)
  }

  async #loadOptions({ buyer, zipCode }: Pick<DeliveryChoice, 'buyer' | 'zipCode'>, isNewest: () => boolean) {
    const { checkoutController: checkout } = scope
    if (checkout.checkoutId === null) throw new Error('There is no cart any more')
    let refusal: unknown
    // where the service was told at the sign-in whose cart it is, its next answer has to confirm that
    const isTheirs =
      !(await wasCartJustAssigned(checkout, buyer)) &&
      (await CheckoutRepository.updateOrder(checkout.checkoutId, buyer).catch(error => {
        refusal = error
      }))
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
    // only the reply may be lost; without its customer the cart can't be paid
    if (!isTheirs && checkout.resumeOrderModel!.customerId !== buyer) throw refusal ?? new Error('The cart is nobody’s yet')
    if (!checkout.shippingCalculated || !checkout.cartProducts.length) throw new Error('Nobody delivers that')
    const { deliveryZunoOption, deliveryOptions } = checkout.resumeOrderModel!
    this.selectOption(deliveryZunoOption && deliveryOptions.length > 1 ? 2 : 1)
  }

  /** Takes the delivery option at that place. */
  selectOption = (place: number) => {
    const { checkoutController: checkout } = scope
    this.visibleDetail = place
    checkout.establishmentPickup = null
    this.notifyListeners()
  }

  /** The customer comes back from a page that was opened here. */
  onReturn = () => {
    const { userController } = scope
    const wasPlaceAsked = this.#isAddressFormOpen
    this.#isAddressFormOpen = false
    if (userController.revalidateDelivery || this.#hasDestinationChanged) {
      // asked and answered: the same question again would never end
      if (wasPlaceAsked) userController.setZipCodeShippingSimulator('')
      return this.load()
    }
    // a look at the cart has taken away what could be chosen here
    const isLost = !!this.#recipient && !this.isReady && !this.isLoading
    if (!wasPlaceAsked) return isLost ? this.load() : undefined
    // without an address for it there is nothing to be chosen here
    if (userController.zipCodeShippingSimulator) return closePage(this.page)
    return this.load()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** What is shown; none while there is nothing to be chosen. */
  #choose(): DeliveryChoice | undefined {
    const { checkoutId, resumeOrderModel, establishmentPickup: store } = scope.checkoutController
    const { selectedOption } = this
    if (!this.isReady || !this.#recipient || checkoutId === null || !(store || selectedOption)) return
    const way = selectedOption?.optionZuno ? 'express' : selectedOption?.isAlternativeOption ? 'alternative' : 'ordinary'
    const cart = summarizeLines({ lines: mergeLinesByProduct(resumeOrderModel!.items.map(toCartLine)) })
    return { ...this.#recipient, checkoutId, linesSummary: cart, method: store ?? way }
  }

  /** Saves the choice. The payment follows only when the service holds what is shown. */
  funcContinue = async () => {
    await this.runWithFlag('isSaving', this.#saveChoice)
    this.#reloadIfDestinationChanged()
  }

  #saveChoice = async () => {
    const { checkoutController: checkout, userController } = scope
    const choice = this.#choose()
    if (!choice) return
    let refusal: unknown
    const order = await loadChosenOrder(checkout, choice, 'opcoes-pagamento').catch(error => {
      refusal = error
    })
    if (!this.#isOnTop) return
    if (order && checkout.shippingCalculated && isDeliveryAccepted(choice, order)) {
      checkout.deliveryChoice = choice
      userController.revalidateDelivery = true
      void push('Paymentpage')
      return
    }
    if (!checkout.cartProducts.length) return closePage(this.page)
    if (checkout.pickupUnavailable) await open('WithdrawalModal', { quantity: checkout.cartProducts.length })
    else showError(refusal, 'Falha ao escolher opção de entrega. Tente novamente')
    // what was chosen is no longer on offer
    if (order) await this.load()
  }
}

/** What the service says to the customer, or else what has failed. */
const showError = (error: unknown, failing: string) =>
  OurSnackbar.snackBarOf(true, error instanceof Refused ? error.message : failing)

/**
 * Of another choice the service tells one instalment of the longest plan. One that bears interest doesn't come out even:
 * then nobody knows how many are free of it.
 */
function getInterestFreePlan(total: number, instalment: number) {
  const count = Math.round(total / instalment)
  const isEven = instalment > 0 && count > 0 && Math.abs(total / instalment - count) < 0.01
  return isEven ? { count, value: instalment } : undefined
}

/** On the store page: the delivery step shows the store when the customer is back there. */
export function selectPickupStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.notifyListeners()
}
