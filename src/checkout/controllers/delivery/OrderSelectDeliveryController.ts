import { scope } from '#/appConfig/scope'
import { watchCutOff } from '#/checkout/controllers/expressCutOff'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { closePage, push, stack } from '#/routes/stack'
import { getAddress, getCompany } from '#/user/controllers/ownData'
import { wasCartGiven } from '../operations/cartOwner'
import { forgetDelivery } from '../operations/reset'
import { getResumeOrder } from '../operations/resume'
import { destinationsOf, openEditForm, openFirstForm, openNewForm } from './destination'

/** The delivery step: where the order goes, and how. */
export class OrderSelectDeliveryController extends ChangeNotifier {
  isLoading = false
  isSaving = false
  /** Place of the chosen delivery option, counted from 1. A store that is chosen comes before it. */
  visibleDetail = 1
  /** The form is open for the postal code at which the freight was tried: no address lies there. */
  #isPlaceAsked = false
  #begin = newestOnly()
  #stopWatching = watchCutOff(() => this.load())

  constructor(readonly page: string) {
    super()
    void this.load()
  }

  override dispose() {
    this.#stopWatching()
    super.dispose()
  }

  /** The service has told what can be chosen here. */
  get isReady() {
    const { shippingCalculated, resumeOrderModel } = scope.checkoutController
    return !this.isLoading && shippingCalculated && !!resumeOrderModel
  }

  /** To ask again may help: not where the customer first has to choose one of several places. */
  get mayRetry() {
    const { user } = scope.userController
    if (!user || this.isLoading || this.isReady) return false
    const { main, zipCodes } = destinationsOf(user)
    return !!main || !zipCodes.length
  }

  get isPickup() {
    return !!scope.checkoutController.establishmentPickup
  }

  /** The chosen delivery; none when the order is picked up. */
  get option() {
    const { resumeOrderModel } = scope.checkoutController
    return this.isPickup ? undefined : resumeOrderModel?.deliveryOptions[this.visibleDetail - 1]
  }

  /** What the order costs with the choice that is shown. */
  get totals() {
    const { checkoutController: checkout } = scope
    const { option, isPickup } = this
    const { shippingValue, totalValue, totalValueDeadline, resumeOrderModel } = checkout
    const other = (shipping: number, cash: number, deadline: number, longest = 0) => {
      const plan = deadline === totalValueDeadline ? resumeOrderModel?.interestFreePlan : evenPlan(deadline, longest)
      return { shipping, cash: Math.max(0, cash), deadline: Math.max(0, deadline), plan }
    }
    const withoutFreight = () => {
      const held = Math.max(0, shippingValue)
      return other(0, totalValue - held, totalValueDeadline - held)
    }
    // the freight of an earlier choice is not owed any more
    if (!this.isReady) return withoutFreight()
    if (option?.optionZuno) {
      const { optionValue, totalValueOptional, totalValueDeadlineOptional, installmentValueMaximumQuantity } = option
      return other(optionValue, totalValueOptional, totalValueDeadlineOptional, installmentValueMaximumQuantity)
    }
    // where there is a second way to deliver, the optional totals are those of that one
    if (isPickup && resumeOrderModel?.deliveryOptions.some(option => option.isAlternativeOption)) return withoutFreight()
    if (resumeOrderModel && (isPickup || option?.isAlternativeOption)) {
      const { optionalShippingValue, totalValueOptional, totalValueDeadlineOptional } = resumeOrderModel
      const longest = resumeOrderModel.installmentValueMaximumQuantityOptional
      return other(optionalShippingValue, totalValueOptional, totalValueDeadlineOptional, longest)
    }
    return other(shippingValue, totalValue, totalValueDeadline)
  }

  /** Finds out where the order goes and asks how it can get there. Nothing of an earlier choice is left. */
  load = async () => {
    const isNewest = this.#begin()
    const { checkoutController: checkout, userController } = scope
    userController.revalidateDelivery = false
    forgetDelivery(checkout)
    this.isLoading = true
    this.notifyListeners()
    try {
      const user = await userController.whenKnown()
      const destination = user && (await this.#findDestination(user))
      if (!destination || !isNewest()) return
      await this.#loadOptions(destination, isNewest)
    } catch {
      if (isNewest()) OurSnackbar.snackBarOf(true, 'Frete não calculado. Tente novamente')
    } finally {
      if (isNewest()) {
        this.isLoading = false
        this.notifyListeners()
      }
    }
  }

  /** None when the customer first has to say where; the form for it is open then. */
  async #findDestination(user: UserModel) {
    const { checkoutController: checkout } = scope
    // the list may not have come with the customer
    if (!destinationsOf(user).zipCodes.length) {
      const { failure } = await (user.isPerson ? getAddress() : getCompany())
      if (failure) throw new Error('Nobody knows where the customer lives')
    }
    const { main, mainZipCode, zipCodes } = destinationsOf(user)
    const tried = checkout.zipCodeShippingSimulator.replaceAll('-', '')
    const isPlaceMissing = !!tried && !zipCodes.includes(tried)

    if (zipCodes.length && !isPlaceMissing && (!main || mainZipCode))
      return main && { customer: main.idClient, zipCode: mainZipCode! }
    if (!this.#isOnTop) return
    if (!zipCodes.length) return openFirstForm(user)
    if (!isPlaceMissing) return openEditForm(user)
    this.#isPlaceAsked = true
    openNewForm(user)
  }

  async #loadOptions({ customer, zipCode }: { customer: number; zipCode: string }, isNewest: () => boolean) {
    const { checkoutController: checkout } = scope
    // bought or emptied in another tab: the cart's page tells
    if (checkout.checkoutId === null) return closePage(this.page)
    // what was told at the sign-in the resume has to confirm
    const isTheirs =
      !(await wasCartGiven(checkout, customer)) &&
      (await CheckoutRepository.updateOrder(checkout.checkoutId, customer).catch(() => false))
    if (!isNewest()) return
    await getResumeOrder(checkout, {
      clientId: customer,
      screen: 'opcoes-entrega',
      calculatesShipping: true,
      isSimulation: false,
      zipCode,
      saveOptionZuno: false,
    })
    if (!isNewest()) return
    // only the reply may be lost; without its customer the cart can't be paid
    if (!isTheirs && checkout.resumeOrderModel!.customerId !== customer) throw new Error('The cart is nobody’s yet')
    if (!checkout.shippingCalculated) throw new Error('Nobody delivers there')
    const { deliveryZunoOption, deliveryOptions } = checkout.resumeOrderModel!
    this.choose(deliveryZunoOption && deliveryOptions.length > 1 ? 2 : 1)
  }

  /** Takes the delivery option at that place. */
  choose = (place: number) => {
    const { checkoutController: checkout } = scope
    this.visibleDetail = place
    checkout.establishmentPickup = null
    checkout.deliveryOptionSelected = !!this.option
    this.notifyListeners()
  }

  /** The customer comes back from a page that was opened here. */
  onReturn = () => {
    const { checkoutController: checkout, userController } = scope
    const wasPlaceAsked = this.#isPlaceAsked
    this.#isPlaceAsked = false
    if (userController.revalidateDelivery) {
      // asked and answered: the same question again would never end
      if (wasPlaceAsked) checkout.setZipCodeShippingSimulator('')
      return this.load()
    }
    if (!wasPlaceAsked) return
    // without an address for it there is nothing to be chosen here
    if (checkout.zipCodeShippingSimulator) return closePage(this.page)
    return this.load()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Saves the choice. The payment follows only when the service holds what is shown. */
  funcContinue = () =>
    this.during('isSaving', async () => {
      const { checkoutController: checkout, userController } = scope
      const { option, isPickup } = this
      if (!this.isReady || !(option || isPickup)) return
      const { clientId, zipCode, establishmentPickup, resumeOrderModel: before } = checkout
      const choice = { isPickup, isExpress: !!option?.optionZuno, isAlternative: !!option?.isAlternativeOption }

      checkout.alternativeOption = choice.isAlternative
      const isAnswered = await getResumeOrder(checkout, {
        clientId,
        establishmentId: establishmentPickup?.id ?? null,
        isPickup,
        screen: 'opcoes-pagamento',
        calculatesShipping: true,
        isSimulation: false,
        zipCode,
        saveOptionZuno: choice.isExpress,
      }).then(
        () => checkout.resumeOrderModel !== before,
        () => false,
      )
      if (!this.#isOnTop) return
      if (isAnswered && isHeld(choice)) {
        userController.revalidateDelivery = true
        void push('Paymentpage')
        return
      }
      if (checkout.pickupUnavailable) await open('WithdrawalModal', { quantity: checkout.cartProducts.length })
      else OurSnackbar.snackBarOf(true, 'Falha ao escolher opção de entrega. Tente novamente')
      // what was chosen is no longer on offer
      if (isAnswered) await this.load()
    })
}

/**
 * Of another choice the service tells one instalment of the longest plan. One that bears interest doesn't come out even:
 * then nobody knows how many are free of it.
 */
function evenPlan(total: number, instalment: number) {
  const count = Math.round(total / instalment)
  const isEven = instalment > 0 && count > 0 && Math.abs(total / instalment - count) < 0.01
  return isEven ? { count, value: instalment } : undefined
}

/** Whether the service has taken over the choice: it falls back to the ordinary delivery where one isn't on offer any more. */
function isHeld(choice: { isPickup: boolean; isExpress: boolean; isAlternative: boolean }) {
  const { shippingCalculated, resumeOrderModel: resume } = scope.checkoutController
  return (
    shippingCalculated &&
    resume?.isPickupChecked === choice.isPickup &&
    resume.isZunoDelivery === choice.isExpress &&
    resume.isAlternativeOption === choice.isAlternative
  )
}

/** On the store page: the delivery step shows the store when the customer is back there. */
export function chooseStore(store: EstablishmentsPickupModel) {
  const { checkoutController: checkout, userController } = scope
  userController.revalidateDelivery = false
  checkout.establishmentPickup = store
  checkout.deliveryOptionSelected = true
  checkout.notifyListeners()
}
