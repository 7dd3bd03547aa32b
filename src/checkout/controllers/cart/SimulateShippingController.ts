import { scope } from '#/appConfig/scope'
import { eventCart } from '#/checkout/controllers/eventCart'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { applyMask, masks } from '#/core/utils/masks'
import { removeDiscountsAndShowNotice } from '../operations/discounts'
import { getResumeOrder as loadTotalsAndFreight } from '../operations/resume'
import { getShippingZipCode } from './getShippingZipCode'
import { guestId } from './loadCart'

const usualHint = 'ex.: 12345-789'

/** Shows what the freight of the cart would be for a postal code, before the customer chooses a delivery. */
export class SimulateShippingController extends ChangeNotifier {
  zipCode = applyMask(getShippingZipCode(), masks.zipCode)
  /** The text below the field: an example of a postal code, or that the freight couldn't be calculated. */
  isMsg = 'ex.: 12345-678'
  isSimulating = false
  /** Digits only. */
  #searchedZipCode = ''
  #startSearch = createNewestRequestTracker()

  constructor() {
    super()
    if (this.zipCode || scope.userController.user) void this.simulateShipping()
  }

  /** True if the checkout's freight is for the postal code of the newest search, not for that of an earlier one. */
  get hasShippingForSearchedZipCode() {
    const { zipCode: simulatedZipCode, shippingSimulated: hasShipping } = scope.checkoutController
    return hasShipping && simulatedZipCode === this.#searchedZipCode
  }

  setZipCode = (zipCode: string) => {
    this.zipCode = zipCode
    this.#showTextBelowField(usualHint) // replaces the error about the earlier postal code
  }

  #showTextBelowField(text: string) {
    this.isMsg = text
    this.notifyListeners()
  }

  saveZipCodeAndSimulateShipping = () => {
    const zipCode = this.zipCode.replace('-', '')
    // Don't remember an incomplete postal code, because the delivery step would ask for an address there.
    scope.userController.setZipCodeShippingSimulator(zipCode.length === 8 ? zipCode : '')
    return this.simulateShipping()
  }

  async simulateShipping() {
    const isNewest = this.#startSearch()
    this.#searchedZipCode = this.zipCode.replace('-', '')
    this.isSimulating = true
    this.notifyListeners()
    // The new freight changes the total. So first remove the discount, which the customer has accepted for the old total.
    await removeDiscountsAndShowNotice(scope.checkoutController)
    const hasShipping = await this.#loadShipping()
    if (!isNewest()) return
    this.isSimulating = false
    this.#showTextBelowField(hasShipping ? usualHint : 'Frete não calculado')
    eventCart(scope.checkoutController, 'consult_shipping_cart_page')
  }

  /** Returns whether the page can show the freight for the searched postal code. */
  async #loadShipping() {
    const { checkoutController: checkout, userController } = scope
    try {
      await loadTotalsAndFreight(checkout, {
        clientId: userController.user?.idClient ?? guestId,
        screen: 'ship',
        calculatesShipping: true,
        zipCode: this.#searchedZipCode,
      })
    } catch {
      // The page still shows the freight that was loaded earlier, if that is for the same postal code.
    }
    return this.hasShippingForSearchedZipCode
  }
}
