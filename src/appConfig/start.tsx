import { options } from 'preact'
import { createRoot } from 'react-dom/client'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { savedCartId } from '#/checkout/repository/phoneCart'
import { whenNetworkIdle } from '#/core/repository/http'
import { HomeController } from '#/home/controllers/HomeController'
import { ProductController } from '#/home/controllers/ProductController'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { trackKeyboardHeight } from '#/platform/keyboard'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { onBackKey, onLink } from '#/platform/opening'
import { isNewInstallation } from '#/platform/push'
import { takeOverFromOtherWindows } from '#/platform/singleWindow'
import { wait } from '#/platform/wait'
import { whenIdle } from '#/platform/whenIdle'
import { markFocusByTap } from '#/routes/focusRing'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { resetPagesOnCustomerChange } from '#/routes/resetPagesOnCustomerChange'
import { handleBackKey, preload, replaceAll, restoreStack, stack } from '#/routes/stack'
import { ignoreStrayTaps } from '#/routes/strayTaps'
import { UserController } from '#/user/controllers/UserController'
import { hasSavedConfigurations } from './ConfigRepository'
import { loadConfigurations, restoreOrLoadConfigurations, updateLockPage } from './configurations'
import { Data } from './Data'
import { InsiderConfiguration } from './InsiderConfiguration'
import { MyApp } from './MyApp'
import { scope } from './scope'
import { ThemeModel } from './ThemeModel'

/** Milliseconds that the load page stays at most. */
const maxStartWait = 1000
/** And that it stays for the page of a link then: the home would only come and go. */
const maxLinkWait = 5000

export async function startApp(element: Element) {
  await takeOverFromOtherWindows()
  // the browser's own notices, such as that of a `ResizeObserver`, bring no error
  addEventListener('error', ({ error }) => error && CrashLyticsManager.recordError(error))
  addEventListener('unhandledrejection', ({ reason }) => CrashLyticsManager.recordError(reason))
  ignoreStrayTaps()
  markFocusByTap()
  trackKeyboardHeight()
  if (isNewInstallation()) savedCartId.set(null)
  if (matchMedia('(pointer: fine)').matches)
    void recordFailure(import('#/routes/mouseDragging').then(({ enableMouseDragging }) => enableMouseDragging()))
  const isFirstStart = !hasSavedConfigurations()
  const configurations = restoreOrLoadConfigurations()
  void recordFailure(DeviceInfo.readPhone())

  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  scope.productController.listenToProductViews()
  // a sign-in that was ended on another phone ends here as soon as someone looks at this one
  for (const event of ['visibilitychange', 'online'])
    addEventListener(event, () => document.hidden || void scope.userController.checkDevice())
  const link = location.href
  const isNew = !restoreStack()
  if (isNew) void replaceAll('HomePage')
  if (isHomeLink(link) && isFirstStart) scope.productController.preloadHome()
  scope.navigatorState = new NavigatorStateKVO()
  void recordFailure(onBackKey(handleBackKey))

  let opening = isNew && openLink(link, configurations)
  const needed = [
    configurations,
    scope.userController.restore().then(resetPagesOnCustomerChange),
    preload(stack.top!.name),
    onLink(link => {
      opening = openLink(link, configurations)
    }),
  ]
  await Promise.race([Promise.all(needed.map(recordFailure)), wait(maxStartWait)])
  const isLate = await Promise.race([opening, wait(maxLinkWait).then(() => true)])
  // what a link still asks for opens only over the page that it has found: not over a home that is in use by then
  if (isLate && stack.entries.length === 1 && stack.top?.name === 'HomePage') void replaceAll('HomePage')
  scope.themeModel.apply()
  updateLockPage()
  const { name } = stack.top!
  const home = new HomeController()
  if (name === 'HomePage') void home.loadShelves()
  // the home below another page is drawn when someone returns to it: the cart comes back without it
  else if (name !== 'LockPage') whenIdle(() => home.loadSavedData())
  // effects ask the services: they don't wait for the next frame to be painted
  options.requestAnimationFrame = flush => setTimeout(flush)
  createRoot(element).render(<MyApp />)
  whenIdle(() => recordFailure(import('#/routes/scrollPosition').then(({ keepScrollPosition }) => keepScrollPosition())))

  MixpanelManager.init()
  InsiderConfiguration.init()
  void whenNetworkIdle().then(() => {
    if (!isFirstStart) void loadConfigurations()
    void recordFailure(
      DeviceInfo.getDeviceIP().then(ip => {
        Data.deviceIp = ip
      }),
    )
  })
}

/** Shows the page that the app was opened for; it may need to know what is switched on. */
function openLink(link: string, configurations: Promise<void>) {
  if (isHomeLink(link) && !new URL(link).search) return
  void recordFailure(preloadPageOfLink(link))
  const opened = recordFailure(
    Promise.all([import('./pendingLink'), configurations]).then(([{ openLinkRecord, parseLink }]) =>
      openLinkRecord(parseLink(link)),
    ),
  )
  // one to the home only tells who sent the customer: nobody waits for that
  return isHomeLink(link) ? undefined : opened
}

/** The code of a page comes while it is not known yet whether that may be opened. */
async function preloadPageOfLink(link: string) {
  const { findPageForLink } = await import('#/routes/findPageForLink')
  const [name] = findPageForLink(new URL(link)) ?? []
  if (name) await preload(name)
}

const isHomeLink = (link: string) => new URL(link).pathname === '/'

const recordFailure = (work: unknown) => Promise.resolve(work).catch(error => CrashLyticsManager.recordError(error))
