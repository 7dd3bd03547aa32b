import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { runWhenIdle } from '#/platform/runWhenIdle'

/** The wait between two tries to restore the cart, in milliseconds. */
const retryDelay = 10_000

/**
 * Loads the home. When the home opens, also restores the session, and opens a link that had to wait because the app's version was
 * too old.
 */
export class HomeController {
  /** Runs when the home opens. Resolves when the shelves and banners are loaded. */
  async getInit() {
    // in spite of its name, opens the page of a link that had to wait; `startApp` opens all other links
    void this.validationsUrl()
    runWhenIdle(() => this.restoreSession())
    await this.startOrJoinLoad() // loads the shelves and banners
    runWhenIdle(askForLocationOnce)
  }

  /** Loads the home again. `resetHome` keeps the old content until the new one arrives. */
  async refresh() {
    scope.productController.resetHome()
    await this.startOrJoinLoad()
  }

  /**
   * Checks the sign-in, and restores the cart and the partner whose link the customer has followed. The home calls this function
   * when it opens. If the app starts with another page, `startApp` calls it, because every page needs all this.
   */
  restoreSession() {
    void scope.userController.syncDeviceWithService()
    void this.loadCartSaved()
    void this.loadDeepLinkSaved()
  }

  /** Opens the page of a link or a push message that had to wait, because the app's version was too old (see `LockPage`). */
  async validationsUrl() {
    const hasPendingLink = Data.recoverProductId.length > 0
    if (!hasPendingLink) return
    const { openPendingLink } = await import('#/appConfig/pendingLink')
    openPendingLink()
  }

  /** Restores the cart of the last run. If the services can't be reached, tries again later. */
  async loadCartSaved() {
    const { checkoutController, userController } = scope
    const customer = await userController.waitForCustomer()
    // adding a product also restores the cart, so nothing is left to do if the customer has already added one
    if (checkoutController.cartProducts.length) return
    try {
      await checkoutController.recoverCart(customer)
    } catch {
      setTimeout(() => this.loadCartSaved(), retryDelay)
    }
  }

  async loadDeepLinkSaved() {
    const user = await scope.userController.waitForCustomer()
    // if a partner's link has opened the app, saves that partner, otherwise restores the partner of an earlier link
    if (user) await scope.checkoutController.getDeeplinkSaved(user).catch(() => undefined)
  }

  startOrJoinLoad() {
    if (!runningLoad) {
      runningLoad = loadShelvesAndBanners().finally(() => {
        runningLoad = undefined
      })
    }
    return runningLoad
  }
}

let runningLoad: Promise<void> | undefined

async function loadShelvesAndBanners() {
  const { productController } = scope
  productController.setLoading(true)
  try {
    await Promise.all([productController.getShowCases(), productController.getAdminBanners()])
  } finally {
    productController.setLoading(false)
  }
}

async function askForLocationOnce() {
  const module = await import('./requestLocationPermissionOnce').catch(() => undefined)
  await module?.requestLocationPermissionOnce()
}
