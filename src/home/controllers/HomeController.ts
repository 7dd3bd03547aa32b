import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { whenIdle } from '#/platform/whenIdle'

const retryDelay = 10_000

/** What the home starts when it opens. */
export class HomeController {
  /** Resolves when its shelves are there. */
  async getInit() {
    void this.validationsUrl()
    whenIdle(() => this.loadSavedData())
    await this.loadShelves()
    whenIdle(requestLocationOnce)
  }

  /** Pull to refresh. What is shown stays until the new answers are there. */
  async refresh() {
    scope.productController.resetHome()
    await this.loadShelves()
  }

  /** What must come back also when the app opens on another page. */
  loadSavedData() {
    void scope.userController.checkDevice()
    void this.loadCartSaved()
    void this.loadDeepLinkSaved()
  }

  /** Opens what a link or a push message asked for. */
  async validationsUrl() {
    if (!Data.recoverProductId.length) return
    const { openPendingLink } = await import('#/appConfig/pendingLink')
    openPendingLink()
  }

  /** The cart of the last run, as soon as the services can be reached. */
  async loadCartSaved() {
    const { checkoutController, userController } = scope
    const customer = await userController.waitForCustomer()
    if (checkoutController.cartProducts.length) return
    try {
      await checkoutController.recoverCart(customer)
    } catch {
      setTimeout(() => this.loadCartSaved(), retryDelay)
    }
  }

  /** The partner who led the customer here, or led them here last time. */
  async loadDeepLinkSaved() {
    const user = await scope.userController.waitForCustomer()
    if (user) await scope.checkoutController.getDeeplinkSaved(user).catch(() => undefined)
  }

  /** Who asks while they are on their way waits with the others: the start doesn't wait until the home is drawn. */
  loadShelves() {
    shelvesPromise ??= loadAllShelves().finally(() => {
      shelvesPromise = undefined
    })
    return shelvesPromise
  }
}

let shelvesPromise: Promise<void> | undefined

async function loadAllShelves() {
  const { productController } = scope
  productController.setLoading(true)
  try {
    // the first products are what the customer waits for: nothing is asked before them
    await Promise.all([productController.getShowCases(), productController.getAdminBanners()])
  } finally {
    productController.setLoading(false)
  }
}

const requestLocationOnce = () =>
  import('./requestLocationOnce').then(
    each => each.requestLocationOnce(),
    () => undefined,
  )
