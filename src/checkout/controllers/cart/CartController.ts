import { getAppConfig } from '#/appConfig/ConfigRepository'
import { showLock } from '#/appConfig/configurations'
import { Data } from '#/appConfig/Data'
import { LockApp } from '#/appConfig/LockApp'
import { scope } from '#/appConfig/scope'
import { eventCart, factsOf } from '#/checkout/controllers/eventCart'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { CartGone } from '#/checkout/repository/unlessRefused'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Failure, faultOf } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import { failureOf } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push, replace, stack } from '#/routes/stack'
import { goToOrder } from '../finishOrder/waysOut'
import { confirmPendingOrder } from '../operations/pendingOrder'
import { leaveToLaterSteps } from '../operations/resume'
import { CartLines } from './CartLines'
import { loadCart } from './loadCart'

const pause = 10_000

/** The cart's page. */
export class CartController extends CartLines {
  isLoading = false
  #isLoaded = false
  /** Why the last look at the cart brought nothing. */
  #trouble?: Failure
  /** The lines that the page was last loaded for. */
  #lines: CartProductModel[] = []
  #stop = scope.checkoutController.addListener(() => this.#followCart())

  constructor(readonly page?: string) {
    super()
    this.addListener(() => this.#followCart())
    void this.getInit()
  }

  override dispose() {
    this.#stop()
    leaveToLaterSteps(scope.checkoutController)
    super.dispose()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** A product that was added late belongs on the page too. */
  #followCart() {
    const { checkoutController: checkout } = scope
    if (this.isLoading || this.isSaving || checkout.isOrderUnclear) return
    // not below another page: that would change the totals of a later step, or tell twice what became of an order
    if (!this.#isOnTop) return
    if (checkout.isResumeCurrent || checkout.cartProducts === this.#lines) return
    void this.during('isLoading', () => this.#look())
  }

  async getInit() {
    await this.load()
    eventCart(scope.checkoutController, 'view_cart')
    await checkVersion()
  }

  /** What an earlier visit left is shown at once, unless the cart has changed since. One with products is never called empty. */
  get isWaiting() {
    const { isResumeCurrent, resumeOrderModel, cartProducts } = scope.checkoutController
    const isUnseen = cartProducts.length > 0 && !resumeOrderModel?.items.length
    return this.isLoading && (!this.#isLoaded || isUnseen) && !isResumeCurrent
  }

  /** Only where there is nothing to show. */
  get failure() {
    return scope.checkoutController.resumeOrderModel ? undefined : this.#trouble
  }

  get value() {
    return this.isWaiting || this.failure ? undefined : this.items
  }

  /** Also whenever the customer comes back to the page. What is shown stays until the answer is there. */
  load = () =>
    this.during('isLoading', async () => {
      await this.#look()
      if (!this.#trouble || this.failure) return
      OurSnackbar.snackBarOf(true, faultOf(this.#trouble, 'Não foi possível atualizar o carrinho'))
    })

  async #look() {
    const { checkoutController: checkout } = scope
    this.#lines = checkout.cartProducts
    try {
      // mostly neither is the case, and the request leaves before the page is drawn
      if (checkout.checkoutId === null || checkout.isOrderUnclear) await findCart()
      if (checkout.checkoutId !== null && !checkout.isOrderUnclear) {
        await loadCart()
        // overtaken by another page's question, whose answer may never come
        if (checkout.cartProducts.length && !checkout.resumeOrderModel) await loadCart()
      }
      this.#isLoaded = true
      this.#trouble = undefined
      reportVisit(this.items)
    } catch (error) {
      const isToldElsewhere = error instanceof CartGone || checkout.isOrderUnclear
      this.#trouble = isToldElsewhere ? undefined : await failureOf(error)
      setTimeout(() => this.#tryAgain(), pause)
    }
    // the cart is looked at again once it is clear whether it was ordered, whoever finds that out
    if (checkout.isOrderUnclear) this.#lines = []
  }

  /** Without a word: the customer has been told, and may be looking at something else. */
  #tryAgain() {
    if (this.isDisposed || this.failure || !this.#trouble) return
    this.#lines = []
    this.#followCart()
  }

  /** The product takes the cart's place: the way back from it doesn't lead here. */
  openProduct(item: ItensProductResumeOrderModel) {
    MixpanelManager.track('ProductClick', factsOf(item))
    void replace('ProductDetailPage', { productId: item.productId })
  }

  funcShip = () => void push('SimulateShippingPage')

  funcContinue = async () => {
    if (!(await this.settled())) return
    const { checkoutController: checkout, userController } = scope
    await userController.whenKnown()
    if (!this.#isOnTop) return
    const isOffered =
      userController.user && checkout.resumeOrderModel?.isDisplaysExtendedWarrantyModal && !checkout.warrantyOfferAnswered
    if (isOffered && !this.items.some(item => item.warrantyId)) return void push('ExtendedWarrantyPage')
    // whose account is out of reach is no guest: the next page says so, and goes on once it is back
    if (userController.user || userController.isOutOfReach) void push('OrderSelectDeliveryPage')
    else void push('LoginPage', { next: 'OrderSelectDeliveryPage' })
  }
}

function reportVisit(items: ItensProductResumeOrderModel[]) {
  const products = items.map(({ productId, title: name, image, value: price }) => ({ id: String(productId), name, image, price }))
  if (products.length) InsiderEvents.visitCart(products)
}

/** A version that may no longer run also gives up its cart and its customer. */
async function checkVersion() {
  const { versionMinAppAndroid, versionMinAppIOS } = await getAppConfig()
  Object.assign(Data.appConfig, { versionMinAppAndroid, versionMinAppIOS })
  if (!LockApp.isLockApp()) return
  scope.checkoutController.reseteAll()
  void scope.userController.signOut()
  showLock()
}

/** After a start on this page the cart of the last run may still be on its way, and so may the customer. */
async function findCart() {
  const { checkoutController: checkout, userController } = scope
  // the phone dropped the purchase while its owner was in their bank's app
  if ((await confirmPendingOrder(checkout)) === 'placed' && stack.top?.name === 'CartPage')
    return goToOrder(checkout.sentOrder?.orderId ?? '')
  if (checkout.checkoutId !== null) return
  await checkout.recoverCart(await userController.whenKnown())
}
