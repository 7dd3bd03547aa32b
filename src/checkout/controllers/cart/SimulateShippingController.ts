import { scope } from '#/appConfig/scope'
import { eventCart } from '#/checkout/controllers/eventCart'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { masked, masks } from '#/core/utils/masks'
import { zipCodeOfCart } from './loadCart'
import { tellLostDiscount } from './tellLostDiscount'

/** Tries out what the freight of the cart would be. */
export class SimulateShippingController extends ChangeNotifier {
  zipCode = masked(zipCodeOfCart(), masks.zipCode)
  isMsg = 'ex.: 12345-678'
  isSimulating = false

  constructor() {
    super()
    if (this.zipCode || scope.userController.user) void this.simulateShipping()
  }

  /** The answer for another postal code says nothing about this one. */
  get isWaiting() {
    const { zipCode, shippingSimulated } = scope.checkoutController
    return this.isSimulating && !(shippingSimulated && zipCode === this.#digits)
  }

  setZipCode = (zipCode: string) => {
    this.zipCode = zipCode
    this.isMsg = 'ex.: 12345-789'
    this.notifyListeners()
  }

  search = () => {
    scope.checkoutController.setZipCodeShippingSimulator(this.#digits)
    return this.simulateShipping()
  }

  simulateShipping = () =>
    this.during('isSimulating', async () => {
      const { checkoutController: checkout, userController } = scope
      const clientId = userController.user?.idClient ?? 0
      const isLoaded = await tellLostDiscount(() => checkout.removePointsAndCoupon())
        .catch(() => undefined)
        .then(() => checkout.getResumeOrder(clientId, null, false, 'ship', true, true, this.#digits))
        .then(
          () => true,
          () => false,
        )
      this.isMsg = isLoaded && checkout.shippingSimulated ? 'ex.: 12345-789' : 'Frete não calculado'
      eventCart(checkout, 'consult_shipping_cart_page')
    })

  get #digits() {
    return this.zipCode.replaceAll('-', '')
  }
}
