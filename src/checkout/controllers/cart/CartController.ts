import { getAppConfig } from '#/appConfig/ConfigRepository'
import { openOrCloseLockPage } from '#/appConfig/configurations'
import { Data } from '#/appConfig/Data'
import { LockApp } from '#/appConfig/LockApp'
import { scope } from '#/appConfig/scope'
import { eventCart, toAnalyticsProduct } from '#/checkout/controllers/eventCart'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { describeFailure, type Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push, replace, stack } from '#/routes/stack'
import { goToOrder } from '../finishOrder/openAfterPurchase'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { restoreTotalsForDelivery } from '../operations/resume'
import { CartLines } from './CartLines'
import { loadCart } from './loadCart'

const retryDelay = 10_000

/** The state of the cart's page, and what the customer can do there. */
export class CartController extends CartLines {
  isLoading = false
  #isLoaded = false
  /** Why the last load failed. An earlier answer may still be on the page. */
  #loadFailure?: Failure
  /**
   * The cart's lines at the last load. The page doesn't load the same lines again by itself, because a failing request would then
   * be repeated without end. A new empty array allows another load.
   */
  #loadedLines: CartProductModel[] = []
  #stopListening = scope.checkoutController.addListener(() => this.#reloadIfChanged())

  constructor(readonly page?: string) {
    super()
    this.addListener(() => this.#reloadIfChanged())
    void this.getInit()
  }

  override dispose() {
    this.#stopListening()
    restoreTotalsForDelivery(scope.checkoutController)
    super.dispose()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** Loads the cart again if the page doesn't show its current lines, for example because a product was added late. */
  #reloadIfChanged() {
    const { checkoutController: checkout } = scope
    if (this.isLoading || this.isSaving || checkout.isOrderPending) return
    // Below another page, a load would change the totals of a later step, or announce the result of an order a second time.
    if (!this.#isOnTop) return
    const hasChanged = !checkout.isResumeCurrent && checkout.cartProducts !== this.#loadedLines
    if (hasChanged) void this.runWithFlag('isLoading', () => this.#restoreAndLoadCart())
  }

  async getInit() {
    await this.load()
    eventCart(scope.checkoutController, 'view_cart')
    await lockAppIfOutdated()
  }

  /**
   * True while the page shows placeholders. If the cart hasn't changed since an earlier visit, the page shows it at once instead.
   * A cart with products never appears as empty.
   */
  get isShowingPlaceholders() {
    const { isResumeCurrent, resumeOrderModel, cartProducts } = scope.checkoutController
    const areProductsMissing = cartProducts.length > 0 && !resumeOrderModel?.items.length
    const hasNothingToShow = !this.#isLoaded || areProductsMissing
    return this.isLoading && hasNothingToShow && !isResumeCurrent
  }

  /** Why the cart can't be shown. Undefined if an earlier answer is still on the page. */
  get failure() {
    return scope.checkoutController.resumeOrderModel ? undefined : this.#loadFailure
  }

  get value() {
    return this.isShowingPlaceholders || this.failure ? undefined : this.items
  }

  /** Loads the cart when the page opens, and whenever the customer comes back to it. The old content stays until the answer. */
  load = () =>
    this.runWithFlag('isLoading', async () => {
      await this.#restoreAndLoadCart()
      // If there is no old content, the page itself shows the failure.
      if (!this.#loadFailure || this.failure) return
      OurSnackbar.snackBarOf(true, describeFailure(this.#loadFailure, 'Não foi possível atualizar o carrinho'))
    })

  async #restoreAndLoadCart() {
    const { checkoutController: checkout } = scope
    this.#loadedLines = checkout.cartProducts
    try {
      // Usually neither is true. Without an `await`, the request is then sent before the page is drawn.
      if (checkout.checkoutId === null || checkout.isOrderPending) await restoreCartOrOpenOrder()
      if (checkout.checkoutId !== null && !checkout.isOrderPending) {
        await loadCart()
        // Nothing to show yet: a request of another page has replaced this one, and may never be answered.
        if (checkout.cartProducts.length && !checkout.resumeOrderModel) await loadCart()
      }
      this.#isLoaded = true
      this.#loadFailure = undefined
      trackCartVisit(this.items)
    } catch (error) {
      // If the cart is gone, the page shows an empty one. While an order is pending, it has its own text for that.
      const isExpected = error instanceof CartGone || checkout.isOrderPending
      this.#loadFailure = isExpected ? undefined : await diagnoseError(error)
      setTimeout(() => this.#retryLoading(), retryDelay)
    }
    // The cart has to load again as soon as it is clear whether it was ordered, even if another page finds that out.
    if (checkout.isOrderPending) this.#loadedLines = []
  }

  /** Loads the cart again after a failure, without another notice. A failure that fills the page has its own retry button. */
  #retryLoading() {
    const isOldCartShown = !!this.#loadFailure && !this.failure
    if (this.isDisposed || !isOldCartShown) return
    this.#loadedLines = []
    this.#reloadIfChanged()
  }

  /** Replaces the cart with the product's page, so that going back from the product doesn't lead here. */
  openProduct(item: ItensProductResumeOrderModel) {
    MixpanelManager.track('ProductClick', toAnalyticsProduct(item))
    void replace('ProductDetailPage', { productId: item.productId })
  }

  funcShip = () => void push('SimulateShippingPage')

  funcContinue = async () => {
    if (!(await this.waitUntilSaved())) return
    const { checkoutController: checkout, userController } = scope
    await userController.waitForCustomer()
    if (!this.#isOnTop) return
    const { user, hasLoadFailed } = userController
    const isWarrantyOffered = checkout.resumeOrderModel?.isDisplaysExtendedWarrantyModal && !checkout.warrantyOfferAnswered
    const hasWarranty = this.items.some(item => item.warrantyId)
    if (user && isWarrantyOffered && !hasWarranty) return void push('ExtendedWarrantyPage')
    // A customer whose record can't be loaded isn't a guest. The next page says so, and continues once the record is there.
    if (user || hasLoadFailed) void push('OrderSelectDeliveryPage')
    else void push('LoginPage', { next: 'OrderSelectDeliveryPage' })
  }
}

function trackCartVisit(items: ItensProductResumeOrderModel[]) {
  const products = items.map(({ productId, title: name, image, value: price }) => ({ id: String(productId), name, image, price }))
  if (products.length) InsiderEvents.visitCart(products)
}

/** If this version of the app may no longer run, empties the cart, signs the customer out and locks the app. */
async function lockAppIfOutdated() {
  const { versionMinAppAndroid, versionMinAppIOS } = await getAppConfig()
  Object.assign(Data.appConfig, { versionMinAppAndroid, versionMinAppIOS })
  if (!LockApp.isLockApp()) return
  scope.checkoutController.reseteAll()
  void scope.userController.signOut()
  openOrCloseLockPage()
}

/**
 * Restores the cart of the app's last run, if the app has just started on this page. If that cart was ordered, opens the order
 * instead: the phone may have ended the app while the customer was paying in their bank's app.
 */
async function restoreCartOrOpenOrder() {
  const { checkoutController: checkout, userController } = scope
  const outcome = await resolvePendingOrder(checkout)
  if (outcome === 'placed' && stack.top?.name === 'CartPage') return goToOrder(checkout.sentOrder?.orderId ?? '')
  if (checkout.checkoutId !== null) return
  await checkout.recoverCart(await userController.waitForCustomer())
}
