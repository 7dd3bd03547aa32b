import { getAppConfig } from '#/appConfig/ConfigRepository'
import { updateLockPage } from '#/appConfig/configurations'
import { Data } from '#/appConfig/Data'
import { LockApp } from '#/appConfig/LockApp'
import { scope } from '#/appConfig/scope'
import { eventCart, toProductFacts } from '#/checkout/controllers/eventCart'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { describeFailure, type Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { toFailure } from '#/core/repository/http'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { push, replace, stack } from '#/routes/stack'
import { goToOrder } from '../finishOrder/openAfterPurchase'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { restoreChosenOrder } from '../operations/resume'
import { CartLines } from './CartLines'
import { loadCart } from './loadCart'

const retryDelay = 10_000

/** The cart's page. */
export class CartController extends CartLines {
  isLoading = false
  #isLoaded = false
  /** Why the last look at the cart brought nothing. */
  #loadFailure?: Failure
  /** The lines that the page was last loaded for. */
  #loadedLines: CartProductModel[] = []
  #stopListening = scope.checkoutController.addListener(() => this.#reloadIfChanged())

  constructor(readonly page?: string) {
    super()
    this.addListener(() => this.#reloadIfChanged())
    void this.getInit()
  }

  override dispose() {
    this.#stopListening()
    restoreChosenOrder(scope.checkoutController)
    super.dispose()
  }

  get #isOnTop() {
    return stack.top?.id === this.page
  }

  /** A product that was added late belongs on the page too. */
  #reloadIfChanged() {
    const { checkoutController: checkout } = scope
    if (this.isLoading || this.isSaving || checkout.isOrderPending) return
    // not below another page: that would change the totals of a later step, or tell twice what became of an order
    if (!this.#isOnTop) return
    if (checkout.isResumeCurrent || checkout.cartProducts === this.#loadedLines) return
    void this.runWithFlag('isLoading', () => this.#loadCart())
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
    return scope.checkoutController.resumeOrderModel ? undefined : this.#loadFailure
  }

  get value() {
    return this.isWaiting || this.failure ? undefined : this.items
  }

  /** Also whenever the customer comes back to the page. What is shown stays until the answer is there. */
  load = () =>
    this.runWithFlag('isLoading', async () => {
      await this.#loadCart()
      if (!this.#loadFailure || this.failure) return
      OurSnackbar.snackBarOf(true, describeFailure(this.#loadFailure, 'Não foi possível atualizar o carrinho'))
    })

  async #loadCart() {
    const { checkoutController: checkout } = scope
    this.#loadedLines = checkout.cartProducts
    try {
      // mostly neither is the case, and the request leaves before the page is drawn
      if (checkout.checkoutId === null || checkout.isOrderPending) await recoverCart()
      if (checkout.checkoutId !== null && !checkout.isOrderPending) {
        await loadCart()
        // overtaken by another page's question, whose answer may never come
        if (checkout.cartProducts.length && !checkout.resumeOrderModel) await loadCart()
      }
      this.#isLoaded = true
      this.#loadFailure = undefined
      trackCartVisit(this.items)
    } catch (error) {
      const isToldElsewhere = error instanceof CartGone || checkout.isOrderPending
      this.#loadFailure = isToldElsewhere ? undefined : await toFailure(error)
      setTimeout(() => this.#retryLoading(), retryDelay)
    }
    // the cart is looked at again once it is clear whether it was ordered, whoever finds that out
    if (checkout.isOrderPending) this.#loadedLines = []
  }

  /** Without a word: the customer has been told, and may be looking at something else. */
  #retryLoading() {
    if (this.isDisposed || this.failure || !this.#loadFailure) return
    this.#loadedLines = []
    this.#reloadIfChanged()
  }

  /** The product takes the cart's place: the way back from it doesn't lead here. */
  openProduct(item: ItensProductResumeOrderModel) {
    MixpanelManager.track('ProductClick', toProductFacts(item))
    void replace('ProductDetailPage', { productId: item.productId })
  }

  funcShip = () => void push('SimulateShippingPage')

  funcContinue = async () => {
    if (!(await this.waitUntilSaved())) return
    const { checkoutController: checkout, userController } = scope
    await userController.waitForCustomer()
    if (!this.#isOnTop) return
    const isOffered =
      userController.user && checkout.resumeOrderModel?.isDisplaysExtendedWarrantyModal && !checkout.warrantyOfferAnswered
    if (isOffered && !this.items.some(item => item.warrantyId)) return void push('ExtendedWarrantyPage')
    // whose account is out of reach is no guest: the next page says so, and goes on once it is back
    if (userController.user || userController.hasLoadFailed) void push('OrderSelectDeliveryPage')
    else void push('LoginPage', { next: 'OrderSelectDeliveryPage' })
  }
}

function trackCartVisit(items: ItensProductResumeOrderModel[]) {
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
  updateLockPage()
}

/** After a start on this page the cart of the last run may still be on its way, and so may the customer. */
async function recoverCart() {
  const { checkoutController: checkout, userController } = scope
  // the phone dropped the purchase while its owner was in their bank's app
  if ((await resolvePendingOrder(checkout)) === 'placed' && stack.top?.name === 'CartPage')
    return goToOrder(checkout.sentOrder?.orderId ?? '')
  if (checkout.checkoutId !== null) return
  await checkout.recoverCart(await userController.waitForCustomer())
}
