import { scope } from '#/appConfig/scope'
import { eventCart } from '#/checkout/controllers/eventCart'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { applyMask, masks } from '#/core/utils/masks'
import { removeDiscountsAndShowNotice } from '../operations/discounts'
import { getResumeOrder } from '../operations/resume'
import { getShippingZipCode } from './getShippingZipCode'

/** Shows what the freight of the cart would be for a postal code, before the customer chooses a delivery. */
export class SimulateShippingController extends ChangeNotifier {
  zipCode = applyMask(getShippingZipCode(), masks.zipCode)
  /** The text below the field: an example of a postal code, or that the freight couldn't be calculated. */
  isMsg = 'ex.: 12345-678'
  isSimulating = false
  /** The postal code of the last search, digits only. */
  #searchedZipCode = ''
  #startSearch = createNewestRequestTracker()

  constructor() {
    super()
    if (this.zipCode || scope.userController.user) void this.simulateShipping()
  }

  /** True if the checkout has the freight for the searched postal code. It may still have the one for an earlier search. */
  get hasShippingForSearchedZipCode() {
    const { zipCode, shippingSimulated } = scope.checkoutController
    return shippingSimulated && zipCode === this.#searchedZipCode
  }

  setZipCode = (zipCode: string) => {
    this.zipCode = zipCode
    this.isMsg = 'ex.: 12345-789'
    this.notifyListeners()
  }

  setZipCodeAndSimulateShipping = () => {
    scope.userController.setZipCodeShippingSimulator(this.zipCode.replace('-', ''))
    return this.simulateShipping()
  }

  async simulateShipping() {
    const isNewest = this.#startSearch()
    const { checkoutController: checkout, userController } = scope
    this.#searchedZipCode = this.zipCode.replace('-', '')
    this.isSimulating = true
    this.notifyListeners()
    await removeDiscountsAndShowNotice(checkout).catch(() => undefined)
    const isLoaded = await getResumeOrder(checkout, {
      clientId: userController.user?.idClient ?? 0,
      screen: 'ship',
      calculatesShipping: true,
      zipCode: this.#searchedZipCode,
    }).then(
      () => true,
      () => false,
    )
    if (!isNewest()) return
    this.isSimulating = false
    this.isMsg = isLoaded && this.hasShippingForSearchedZipCode ? 'ex.: 12345-789' : 'Frete não calculado'
    this.notifyListeners()
    eventCart(checkout, 'consult_shipping_cart_page')
  }
}
