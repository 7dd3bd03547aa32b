import { options } from 'preact'
import { createRoot } from 'react-dom/client'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { savedCartId } from '#/checkout/repository/phoneCart'
import { isAppOutdated, waitForIdleNetwork } from '#/core/repository/http'
import { HomeController } from '#/home/controllers/HomeController'
import { ProductController } from '#/home/controllers/ProductController'
import { listenToAppLinks, listenToBackKey } from '#/platform/appEvents'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { syncKeyboardHeightToCss } from '#/platform/keyboard'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { isNewInstallation } from '#/platform/push'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { takeOverFromOtherWindows } from '#/platform/singleWindow'
import { isStillPendingAfter, wait } from '#/platform/wait'
import { startMarkingElementsFocusedByTap } from '#/routes/focusRing'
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

/** The longest time in milliseconds that the load page stays while the app gets ready. */
const maxStartWait = 1000
/**
 * If a link has opened the app, the load page stays until the link's page is open, so that the home doesn't appear before it.
 * This is the longest time that it waits for that page, in milliseconds.
 */
const maxLinkWait = 5000

export async function startApp(element: Element) {
  await takeOverFromOtherWindows()
  recordUncaughtErrors()
  ignoreStrayTaps()
  startMarkingElementsFocusedByTap()
  syncKeyboardHeightToCss()
  // a new installation has no cart at the service: null tells the app not to ask for one
  if (isNewInstallation()) savedCartId.set(null)
  void recordFailure(enableRowDraggingIfMouse())
  const isFirstStart = !hasSavedConfigurations()
  // opens the lock page as soon as the checkout service refuses this version of the app
  isAppOutdated.addListener(openOrCloseLockPage)
  const configurations = restoreOrLoadConfigurations()
  void recordFailure(DeviceInfo.loadDeviceDetails())

  createControllers()
  watchForRemoteSignOut()
  const link = location.href
  const isReload = restoreStack()
  if (!isReload) void replaceAll('HomePage')
  // the first start after the installation waits for the configurations, so request the home's content meanwhile
  if (isHomeLink(link) && isFirstStart) scope.productController.preloadHome()
  scope.navigatorState = new NavigatorStateKVO()
  void recordFailure(listenToBackKey(handleBackKey))

  let linkOpening = isReload ? undefined : recordFailure(openLink(link, configurations))
  const preparations = [
    configurations,
    scope.userController.restoreSignIn().then(resetPagesOnCustomerChange),
    preloadPage(stack.top!.name),
    listenToAppLinks(link => {
      linkOpening = recordFailure(openLink(link, configurations))
    }),
  ]
  await Promise.race([Promise.all(preparations.map(recordFailure)), wait(maxStartWait)])
  const isLinkLate = await isStillPendingAfter(maxLinkWait, Promise.resolve(linkOpening))
  const isOnlyHomeOpen = stack.entries.length === 1 && stack.top?.name === 'HomePage'
  // The link's page has taken too long to open, and must not cover the home later. So replace the home with a new one: a link
  // that still waits for a service opens nothing if the page on top has changed.
  if (isLinkLate && isOnlyHomeOpen) void replaceAll('HomePage')
  scope.themeModel.applyTheme()
  openOrCloseLockPage()
  loadHomeOrRestoreSession()
  // By default, Preact runs effects only after the next frame. Run them earlier, because they send the requests of a page.
  options.requestAnimationFrame = flush => setTimeout(flush)
  createRoot(element).render(<MyApp />)
  runWhenIdle(() => recordFailure(import('#/routes/scrollPosition').then(({ keepScrollPosition }) => keepScrollPosition())))

  MixpanelManager.init()
  InsiderConfiguration.init()
  void recordFailure(loadConfigurationsAndIpWhenIdle(isFirstStart))
}

function recordUncaughtErrors() {
  addEventListener('error', ({ error }) => {
    // an event without an `error` is only a warning of the browser, for example about a `ResizeObserver`
    if (error) CrashLyticsManager.recordError(error)
  })
  addEventListener('unhandledrejection', ({ reason }) => CrashLyticsManager.recordError(reason))
}

async function enableRowDraggingIfMouse() {
  const hasMouse = matchMedia('(pointer: fine)').matches
  if (!hasMouse) return
  const { enableRowDragging } = await import('#/routes/mouseDragging')
  enableRowDragging()
}

function createControllers() {
  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  scope.productController.startReportingProductViews()
}

/** Customers can sign this phone out from another phone. Checks for this whenever they return to the app or are online again. */
function watchForRemoteSignOut() {
  function checkSignInIfAppIsVisible() {
    if (document.hidden) return
    void scope.userController.syncDeviceWithService()
  }
  addEventListener('visibilitychange', checkSignInIfAppIsVisible)
  addEventListener('online', checkSignInIfAppIsVisible)
}

/** Starts to load the home before it is drawn. If another page covers the home, only restores the session, with its cart. */
function loadHomeOrRestoreSession() {
  const pageOnTop = stack.top!.name
  if (pageOnTop === 'LockPage') return // this version of the app can't be used any more
  const home = new HomeController()
  if (pageOnTop === 'HomePage') {
    // Starts to load the home before `HomePage` is drawn. `HomePage` has its own `HomeController`, which joins this load.
    void home.startOrJoinLoad()
  } else {
    // usually the home restores the session when it is drawn, but another page covers it now, so the session is restored here
    runWhenIdle(() => home.restoreSession())
  }
}

/** Opens the page of a link. When the app starts, its loading screen stays until the returned promise resolves. */
async function openLink(link: string, configurations: Promise<void>) {
  if (!isHomeLink(link)) {
    void recordFailure(preloadPageOfLink(link))
    return openLinkAfterConfigurations(link, configurations)
  }
  // A link to the home opens no page, so the start needn't wait. But the link may name a partner, as in "/?utm_source=ANA7".
  const mayNamePartner = !!new URL(link).search
  if (mayNamePartner) void recordFailure(openLinkAfterConfigurations(link, configurations))
}

/** Loads the code for links and waits for the configurations, because the store may have turned off the page of the link. */
async function openLinkAfterConfigurations(link: string, configurations: Promise<void>) {
  const [pendingLink] = await Promise.all([import('./pendingLink'), configurations])
  return pendingLink.openParsedLink(pendingLink.parseLink(link))
}

async function preloadPageOfLink(link: string) {
  const { findPageForLink } = await import('#/routes/findPageForLink')
  const [name] = findPageForLink(new URL(link)) ?? []
  if (name) await preloadPage(name)
}

function isHomeLink(link: string) {
  const { protocol, pathname } = new URL(link)
  // in a link such as "torvale://carrinho/", the page's name is the host, so the path doesn't tell which page it is
  if (protocol === 'torvale:') return false
  return pathname === '/' || pathname === '' // an iPhone starts the app at "capacitor://localhost"
}

async function loadConfigurationsAndIpWhenIdle(isFirstStart: boolean) {
  await waitForIdleNetwork()
  // a first start has loaded the configurations already
  if (!isFirstStart) void loadConfigurations()
  Data.deviceIp = await DeviceInfo.getDeviceIP()
}

const recordFailure = (work: unknown) => Promise.resolve(work).catch(error => CrashLyticsManager.recordError(error))
