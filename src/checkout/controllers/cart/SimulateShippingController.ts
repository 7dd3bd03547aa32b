import { scope } from '#/appConfig/scope'
import { eventCart } from '#/checkout/controllers/eventCart'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import { masked, masks } from '#/core/utils/masks'
import { withoutDiscount } from '../operations/discounts'
import { getResumeOrder } from '../operations/resume'
import { zipCodeOfCart } from './zipCodeOfCart'

/** Tries out what the freight of the cart would be. */
export class SimulateShippingController extends ChangeNotifier {
  zipCode = masked(zipCodeOfCart(), masks.zipCode)
  isMsg = 'ex.: 12345-678'
  isSimulating = false
  /** The postal code of the last search, digits only. */
  #searched = ''
  #search = newestOnly()

  constructor() {
    super()
    if (this.zipCode || scope.userController.user) void this.simulateShipping()
  }

  /** The checkout may still hold the answer for another postal code. */
  get isAnswered() {
    const { zipCode, shippingSimulated } = scope.checkoutController
    return shippingSimulated && zipCode === this.#searched
  }

  setZipCode = (zipCode: string) => {
    this.zipCode = zipCode
    this.isMsg = 'ex.: 12345-789'
    this.notifyListeners()
  }

  search = () => {
    scope.userController.setZipCodeShippingSimulator(this.zipCode.replace('-', ''))
    return this.simulateShipping()
  }

  async simulateShipping() {
    const isNewest = this.#search()
    const { checkoutController: checkout, userController } = scope
    this.#searched = this.zipCode.replace('-', '')
    this.isSimulating = true
    this.notifyListeners()
    await withoutDiscount(checkout).catch(() => undefined)
    const isLoaded = await getResumeOrder(checkout, {
      clientId: userController.user?.idClient ?? 0,
      screen: 'ship',
      calculatesShipping: true,
      zipCode: this.#searched,
    }).then(
      () => true,
      () => false,
    )
    if (!isNewest()) return
    this.isSimulating = false
    this.isMsg = isLoaded && this.isAnswered ? 'ex.: 12345-789' : 'Frete não calculado'
    this.notifyListeners()
    eventCart(checkout, 'consult_shipping_cart_page')
  }
}
