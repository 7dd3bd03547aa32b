import { getAppConfig } from '#/appConfig/ConfigRepository'
import { openOrCloseLockPage } from '#/appConfig/configurations'
import { Data } from '#/appConfig/Data'
import { LockApp } from '#/appConfig/LockApp'
import { scope } from '#/appConfig/scope'
import { eventCart, toAnalyticsProduct } from '#/checkout/controllers/eventCart'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { CartGone } from '#/checkout/repository/throwIfRefusedWithReason'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { describeFailure, type Failure } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push, replace, stack } from '#/routes/stack'
import { goToOrder } from '../finishOrder/openAfterPurchase'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { restoreTotalsOfPaymentStep } from '../operations/resume'
import { toInsiderProduct } from '../operations/toInsiderProduct'
import { CartLines } from './CartLines'
import { loadCart } from './loadCart'

const retryDelay = 10_000

export class CartController extends CartLines {
  isLoading = false
  #isLoaded = false
  #loadFailure?: Failure
  /** The `cartProducts` of the last try to load the cart. `#reloadIfOutdated` tries only once with the same products. */
  #lastTriedProducts: CartProductModel[] | undefined
  #stopListening = scope.checkoutController.addListener(() => this.#reloadIfOutdated())

  constructor(readonly page?: string) {
    super()
    // While this controller loads or saves, it ignores changes of the cart. It notifies its listeners when it has finished, so
    // check for missed changes then.
    this.addListener(() => this.#reloadIfOutdated())
    void this.getInit()
  }

  override dispose() {
    this.#stopListening()
    // This page has loaded other totals. If the payment step is still open under this page, restore its totals.
    restoreTotalsOfPaymentStep(scope.checkoutController)
    super.dispose()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  #reloadIfOutdated(load: () => unknown = this.load) {
    const { checkoutController: checkout } = scope
    const isBusy = this.isLoading || this.isSaving || checkout.isOrderPending
    // Don't load while another page covers this one. Loading could change the totals of a later step, or show a notice about an
    // order although the page with its result is already open.
    if (isBusy || !this.#isOnTop || checkout.areTotalsFresh) return
    // Try only once with the same products. Otherwise a failing request would be repeated without end.
    const wasTried = checkout.cartProducts === this.#lastTriedProducts
    if (!wasTried) void load()
  }

  #allowAnotherTry() {
    this.#lastTriedProducts = undefined
  }

  /** Loads the cart, tracks the customer's visit, and locks the app if this version may no longer run. */
  async getInit() {
    await this.load()
    eventCart(scope.checkoutController, 'view_cart')
    await lockAppIfOutdated()
  }

  get isShowingPlaceholders() {
    const { areTotalsFresh, resumeOrderModel, cartProducts } = scope.checkoutController
    if (!this.isLoading) return false
    // If the rows that were loaded earlier still match the cart, the page shows them instead of placeholders.
    if (areTotalsFresh) return false
    const isFirstLoad = !this.#isLoaded
    // The page's rows come from `resumeOrderModel`. Until that is loaded, a cart with products would appear as empty.
    const areRowsMissing = cartProducts.length > 0 && !resumeOrderModel?.items.length
    return isFirstLoad || areRowsMissing
  }

  /** Stays true after a failed load, because the page still shows the cart that was loaded before. */
  get #hasCart() {
    return !!scope.checkoutController.resumeOrderModel
  }

  /** Why the cart can't be shown. Undefined if the page still shows a cart that was loaded before. */
  get failure() {
    return this.#hasCart ? undefined : this.#loadFailure
  }

  /** The rows of the cart for `AsyncContent`. Undefined while the page shows placeholders or a failure. */
  get value() {
    const canShowItems = !this.isShowingPlaceholders && !this.failure
    return canShowItems ? this.items : undefined
  }

  /** Runs when the page opens, and whenever the customer comes back to it. */
  load = () =>
    this.runWithFlag('isLoading', async () => {
      const failure = await this.#loadCartAndGetFailure()
      // Without a cart, the page itself shows the failure.
      if (failure && this.#hasCart) showError(describeFailure(failure, 'Não foi possível atualizar o carrinho'))
    })

  /** Returns the failure that the page has to show. Undefined if there is none. */
  async #loadCartAndGetFailure() {
    const { checkoutController: checkout } = scope
    this.#lastTriedProducts = checkout.cartProducts
    try {
      await restoreAndLoadCart()
      this.#isLoaded = true
      this.#loadFailure = undefined
      trackCartVisit(this.items)
    } catch (error) {
      this.#loadFailure = await getUnexpectedFailure(error)
      if (this.#loadFailure) setTimeout(() => this.#retryFailedLoad(), retryDelay)
    }
    // While an order is pending, the cart isn't loaded. Don't count that as a try, so that the same products can load later.
    if (checkout.isOrderPending) this.#allowAnotherTry()
    return this.#loadFailure
  }

  /** Runs some time after a failed load. If the page shows an outdated cart, loads it again. Shows no notice if that fails. */
  #retryFailedLoad() {
    if (this.isDisposed || !this.#loadFailure) return
    // Without a cart, the page shows a retry button, so don't retry automatically.
    if (!this.#hasCart) return
    this.#allowAnotherTry()
    this.#reloadIfOutdated(() => this.runWithFlag('isLoading', () => this.#loadCartAndGetFailure()))
  }

  /** Replaces the cart's page with the product's page. Going back from there leads to the page before the cart. */
  openProduct(item: ItensProductResumeOrderModel) {
    MixpanelManager.track('ProductClick', toAnalyticsProduct(item))
    void replace('ProductDetailPage', { productId: item.productId })
  }

  funcShip = () => void push('SimulateShippingPage')

  get #mustOfferWarranty() {
    const { resumeOrderModel, warrantyOfferAnswered } = scope.checkoutController
    const canOffer = !!resumeOrderModel?.isDisplaysExtendedWarrantyModal
    const hasWarranty = this.items.some(item => item.warrantyId)
    return canOffer && !hasWarranty && !warrantyOfferAnswered
  }

  /** Opens the next step: the sign-in for a guest, the offer of extended warranties, or the delivery step. */
  funcContinue = async () => {
    const areChangesSaved = await this.waitUntilSaved()
    if (!areChangesSaved) return
    const { userController } = scope
    await userController.waitForCustomer()
    if (!this.#isOnTop) return
    const { user, hasLoadFailed } = userController
    // A customer whose record can't be loaded isn't a guest. The delivery step shows them the failure and a retry button.
    const isGuest = !user && !hasLoadFailed
    if (isGuest) void push('LoginPage', { next: 'OrderSelectDeliveryPage' })
    else if (user && this.#mustOfferWarranty) void push('ExtendedWarrantyPage')
    else void push('OrderSelectDeliveryPage')
  }
}

async function restoreAndLoadCart() {
  const { checkoutController: checkout } = scope
  const isCartUsable = () => checkout.checkoutId !== null && !checkout.isOrderPending
  // If the cart is usable, `await` nothing before loading it, so that the request is sent before the page is drawn.
  if (!isCartUsable()) await restoreCartOrShowPlacedOrder()
  if (isCartUsable()) await loadCartAndEnsureTotals() // ask again, because the line above may have restored the cart
}

/** If the cart is gone or an order is pending, returns undefined, because the page tells the customer about that itself. */
async function getUnexpectedFailure(error: unknown) {
  const isExpected = error instanceof CartGone || scope.checkoutController.isOrderPending
  return isExpected ? undefined : diagnoseError(error)
}

async function loadCartAndEnsureTotals() {
  const { checkoutController: checkout } = scope
  await loadCart()
  // If another page has sent a newer request, `loadCart` ignores its own answer. If the totals are still missing, load again.
  const areTotalsMissing = checkout.cartProducts.length > 0 && !checkout.resumeOrderModel
  if (areTotalsMissing) await loadCart()
}

function trackCartVisit(items: ItensProductResumeOrderModel[]) {
  if (items.length) InsiderEvents.visitCart(items.map(toInsiderProduct))
}

/** If this version of the app may no longer run, empties the cart, signs the customer out and locks the app. */
async function lockAppIfOutdated() {
  await loadMinimumVersions()
  const isAppOutdated = LockApp.isLockApp() // compares the app's version with the minimum
  if (!isAppOutdated) return
  scope.checkoutController.reseteAll()
  void scope.userController.signOut()
  openOrCloseLockPage() // opens the page, because the app is outdated
}

async function loadMinimumVersions() {
  const { versionMinAppAndroid, versionMinAppIOS } = await getAppConfig()
  Object.assign(Data.appConfig, { versionMinAppAndroid, versionMinAppIOS })
}

/**
 * Restores the cart of the app's last run. If that cart was ordered, opens the order instead: the phone may have closed the app
 * while the customer was paying in their bank's app.
 */
async function restoreCartOrShowPlacedOrder() {
  const { checkoutController: checkout, userController } = scope
  const outcome = await resolvePendingOrder(checkout)
  // If another page is open above the cart, leave it open: a notice has told the customer about the order already.
  const isCartOnTop = stack.top?.name === 'CartPage'
  // Without the order's number, this opens the list of all orders.
  if (outcome === 'placed' && isCartOnTop) return goToOrder(checkout.sentOrder?.orderId ?? '')
  // If no cart is loaded, look for a saved one. Even if the last order was placed, there may be a newer cart.
  const hasCart = checkout.checkoutId !== null
  if (!hasCart) await checkout.recoverCart(await userController.waitForCustomer())
}
