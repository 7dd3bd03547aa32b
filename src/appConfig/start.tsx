import { options } from 'preact'
import { createRoot } from 'react-dom/client'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { savedCartId } from '#/checkout/repository/phoneCart'
import { waitForIdleNetwork } from '#/core/repository/http'
import { HomeController } from '#/home/controllers/HomeController'
import { ProductController } from '#/home/controllers/ProductController'
import { listenToAppLinks, listenToBackKey } from '#/platform/appEvents'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { syncKeyboardHeight } from '#/platform/keyboard'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { isNewInstallation } from '#/platform/push'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { takeOverFromOtherWindows } from '#/platform/singleWindow'
import { wait } from '#/platform/wait'
import { markFocusByTap } from '#/routes/focusRing'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { resetPagesOnCustomerChange } from '#/routes/resetPagesOnCustomerChange'
import { handleBackKey, preloadPage, replaceAll, restoreStack, stack } from '#/routes/stack'
import { ignoreStrayTaps } from '#/routes/strayTaps'
import { UserController } from '#/user/controllers/UserController'
import { hasSavedConfigurations } from './ConfigRepository'
import { loadConfigurations, openOrCloseLockPage, restoreOrLoadConfigurations } from './configurations'
import { Data } from './Data'
import { InsiderConfiguration } from './InsiderConfiguration'
import { MyApp } from './MyApp'
import { scope } from './scope'
import { ThemeModel } from './ThemeModel'

/** Milliseconds that the load page is shown at most while the app gets ready. */
const maxStartWait = 1000
/** Milliseconds that it is shown at most after that, until the page of a link is open. Otherwise the home would flash up. */
const maxLinkWait = 5000

export async function startApp(element: Element) {
  await takeOverFromOtherWindows()
  recordUncaughtErrors()
  ignoreStrayTaps()
  markFocusByTap()
  syncKeyboardHeight()
  // a new installation has no saved cart at the service, so there is nothing to restore
  if (isNewInstallation()) savedCartId.set(null)
  const hasMouse = matchMedia('(pointer: fine)').matches
  if (hasMouse) void recordFailure(import('#/routes/mouseDragging').then(({ enableMouseDragging }) => enableMouseDragging()))
  const isFirstStart = !hasSavedConfigurations()
  const configurations = restoreOrLoadConfigurations()
  void recordFailure(DeviceInfo.loadDeviceDetails())

  createControllers()
  const link = location.href
  const isReload = restoreStack()
  if (!isReload) void replaceAll('HomePage')
  if (isHomeLink(link) && isFirstStart) scope.productController.preloadRecommendationsAndBanners()
  scope.navigatorState = new NavigatorStateKVO()
  void recordFailure(listenToBackKey(handleBackKey))

  let linkOpening = !isReload && openLink(link, configurations)
  const preparations = [
    configurations,
    scope.userController.restoreSignIn().then(resetPagesOnCustomerChange),
    preloadPage(stack.top!.name),
    listenToAppLinks(link => {
      linkOpening = openLink(link, configurations)
    }),
  ]
  await Promise.race([Promise.all(preparations.map(recordFailure)), wait(maxStartWait)])
  const isLinkLate = await Promise.race([linkOpening, wait(maxLinkWait).then(() => true)])
  const isOnlyHomeOpen = stack.entries.length === 1 && stack.top?.name === 'HomePage'
  // A late link must not open its page while the customer already uses the home. Some links check the id of the page on top
  // before they open theirs, so a new home stops them.
  if (isLinkLate && isOnlyHomeOpen) void replaceAll('HomePage')
  scope.themeModel.applyTheme()
  openOrCloseLockPage()
  loadHomeData()
  // Effects send the requests of a page. This runs them earlier than Preact does by default, which is after the next frame.
  options.requestAnimationFrame = flush => setTimeout(flush)
  createRoot(element).render(<MyApp />)
  runWhenIdle(() => recordFailure(import('#/routes/scrollPosition').then(({ keepScrollPosition }) => keepScrollPosition())))

  MixpanelManager.init()
  InsiderConfiguration.init()
  void waitForIdleNetwork().then(() => {
    if (!isFirstStart) void loadConfigurations()
    void recordFailure(
      DeviceInfo.getDeviceIP().then(ip => {
        Data.deviceIp = ip
      }),
    )
  })
}

function recordUncaughtErrors() {
  // an event without an `error` is only a warning of the browser, for example about a `ResizeObserver`
  addEventListener('error', ({ error }) => error && CrashLyticsManager.recordError(error))
  addEventListener('unhandledrejection', ({ reason }) => CrashLyticsManager.recordError(reason))
}

function createControllers() {
  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  scope.productController.listenToProductViews()
  // the customer may have signed this phone out from another one: check that whenever they look at the app
  for (const event of ['visibilitychange', 'online'])
    addEventListener(event, () => document.hidden || void scope.userController.syncDeviceWithService())
}

/** Starts to load the home before it is drawn. */
function loadHomeData() {
  const { name } = stack.top!
  const home = new HomeController()
  if (name === 'HomePage') void home.startOrJoinLoad()
  // the home restores the cart when it is drawn, but below another page it isn't drawn until the customer goes back to it
  else if (name !== 'LockPage') runWhenIdle(() => home.restoreSession())
}

/**
 * Opens the page of a link when the configurations are there, because the store may have turned that page off. Returns a promise
 * if the start must wait for it.
 */
function openLink(link: string, configurations: Promise<void>) {
  if (isHomeLink(link) && !new URL(link).search) return
  void recordFailure(preloadPageOfLink(link))
  const opened = recordFailure(
    Promise.all([import('./pendingLink'), configurations]).then(([{ openParsedLink, parseLink }]) =>
      openParsedLink(parseLink(link)),
    ),
  )
  // a link to the home only has a partner's code, which nobody waits for
  return isHomeLink(link) ? undefined : opened
}

/** Loads the code of the page while `openLink` waits for the configurations. */
async function preloadPageOfLink(link: string) {
  const { findPageForLink } = await import('#/routes/findPageForLink')
  const [name] = findPageForLink(new URL(link)) ?? []
  if (name) await preloadPage(name)
}

const isHomeLink = (link: string) => new URL(link).pathname === '/'

const recordFailure = (work: unknown) => Promise.resolve(work).catch(error => CrashLyticsManager.recordError(error))
