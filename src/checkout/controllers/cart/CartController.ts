import { getAppConfig } from '#/appConfig/ConfigRepository'
import { showLock } from '#/appConfig/configurations'
import { Data } from '#/appConfig/Data'
import { LockApp } from '#/appConfig/LockApp'
import { scope } from '#/appConfig/scope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { eventCart } from '#/checkout/controllers/eventCart'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { pushToken } from '#/platform/push'
import { push, replace } from '#/routes/stack'
import { CartLines } from './CartLines'
import { goToDelivery } from './goToDelivery'
import { loadCart } from './loadCart'

/** The cart's page. */
export class CartController extends CartLines {
  isLoading = false
  hasFailed = false
  #isLoaded = false

  constructor() {
    super()
    void this.getInit()
  }

  async getInit() {
    await this.getResume()
    eventCart(scope.checkoutController, 'view_cart')
    await checkVersion()
  }

  /** What an earlier visit left is shown at once, unless the cart has changed since. */
  get isWaiting() {
    const { resumeOrderModel, cartProducts } = scope.checkoutController
    const held = resumeOrderModel?.items.map(item => [item.productId, item.quantity])
    const isCurrent = String(held) === String(cartProducts.map(line => [line.idProduct, line.quantity]))
    return this.isLoading && !this.#isLoaded && !isCurrent
  }

  /** Also whenever the customer comes back to the page. What is shown stays until the answer is there. */
  getResume = () =>
    this.during('isLoading', async () => {
      const { checkoutController: checkout } = scope
      try {
        // no wait on the usual road: the request leaves before the page is drawn
        if (checkout.checkoutId === null || isUncertain(checkout)) await findCart()
        if (checkout.checkoutId !== null && !isUncertain(checkout)) await loadCart()
        this.#isLoaded = true
        this.hasFailed = false
        reportVisit(this.items)
      } catch {
        this.hasFailed = !checkout.resumeOrderModel
        if (!this.hasFailed) OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
      }
    })

  /** The product takes the cart's place: the way back from it doesn't lead here. */
  openProduct(item: ItensProductResumeOrderModel) {
    MixpanelManager.track('ProductClick', {
      'Categoria do produto': item.category,
      'Marca do produto': item.brand,
      'Nome do produto': item.title,
      'Preço a prazo': item.sellingPrice,
      'Preço a vista': item.value,
      'Sub-categoria do produto': item.subCategory,
      'Codigo do produto': String(item.productId),
      'SKU do Produto': item.idSku,
      Seller: item.marketplace?.companyName ?? 'KVO',
      'Setor do produto': item.sector,
    })
    void replace('ProductDetailPage', { productId: item.productId })
  }

  funcShip = () => void push('SimulateShippingPage')

  funcContinue = async () => {
    if (!(await this.settled())) return
    const { checkoutController: checkout, userController } = scope
    const isOffered = userController.user && checkout.showExtendedWarrantyModal && !checkout.warrantyOfferAnswered
    if (isOffered && !this.items.some(item => item.warrantyId)) return void push('ExtendedWarrantyPage')
    if (!userController.user) await push('LoginPage')
    if (userController.user) goToDelivery(push)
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

/** An order is under way, or was sent and nobody knows yet whether it arrived. */
const isUncertain = ({ ordering, sentOrder }: CheckoutController) => !!ordering || (!!sentOrder && !sentOrder.orderId)

/** After a start on this page the cart of the last run may still be on its way, and so may the customer. */
async function findCart() {
  const { checkoutController: checkout, userController } = scope
  await checkout.confirmPendingOrder()
  if (checkout.checkoutId !== null) return
  await checkout.recoverCart(await pushToken(), await userController.whenKnown())
}
