import { options } from 'preact'
import { createRoot } from 'react-dom/client'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { HomeController } from '#/home/controllers/HomeController'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { onBackKey, onLink } from '#/platform/opening'
import { pushToken } from '#/platform/push'
import { wait } from '#/platform/wait'
import { whenIdle } from '#/platform/whenIdle'
import { ProductController } from '#/products/controllers/ProductController'
import { markFocusByTap } from '#/routes/focusRing'
import { followCustomer } from '#/routes/followCustomer'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { backByKey, preload, replaceAll, restoreStack, stack } from '#/routes/stack'
import { ignoreStrayTaps } from '#/routes/strayTaps'
import { UserController } from '#/user/controllers/UserController'
import { ThemeSqlite } from '#/user/repository/sqlite/ThemeSqlite'
import { hasLast } from './ConfigRepository'
import { showLock, startConfigurations } from './configurations'
import { Data } from './Data'
import { InsiderConfiguration } from './InsiderConfiguration'
import { MyApp } from './MyApp'
import { scope } from './scope'
import { ThemeModel } from './ThemeModel'

/** Milliseconds that the load page stays at most. */
const patience = 1000

export async function start(element: Element) {
  addEventListener('error', ({ error }) => CrashLyticsManager.recordError(error))
  addEventListener('unhandledrejection', ({ reason }) => CrashLyticsManager.recordError(reason))
  ignoreStrayTaps()
  markFocusByTap()
  if (matchMedia('(pointer: fine)').matches) void caught(import('#/routes/dragRows').then(({ dragRows }) => dragRows()))
  const configurations = startConfigurations()
  void caught(DeviceInfo.readPhone())
  void caught(
    pushToken().then(token => {
      Data.deviceToken = token
    }),
  )

  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  // a sign-in that was ended on another phone ends here as soon as someone looks at this one
  addEventListener('visibilitychange', () => document.hidden || void scope.userController.checkDevice())
  const link = location.href
  const isNew = !restoreStack()
  if (isNew) void replaceAll('HomePage')
  if (isHome(link) && !hasLast()) scope.productController.askEarly()
  scope.navigatorState = new NavigatorStateKVO()
  void caught(onBackKey(backByKey))
  void caught(onLink(link => caught(openLink(link, configurations))))

  const needed = [
    configurations,
    scope.userController.restore().then(followCustomer),
    ThemeSqlite.read().then(isDark => scope.themeModel.apply(isDark)),
    preload(stack.top!.name),
    isNew && openLink(link, configurations),
  ]
  await Promise.race([Promise.all(needed.map(caught)), wait(patience)])
  scope.themeModel.apply()
  showLock()
  const { name } = stack.top!
  const home = new HomeController()
  if (name === 'HomePage') void home.loadShelves()
  // the home below another page is drawn when someone returns to it: the cart comes back without it
  else if (name !== 'LockPage') whenIdle(() => home.recover())
  // effects ask the services: they don't wait for the next frame to be painted
  options.requestAnimationFrame = flush => setTimeout(flush)
  createRoot(element).render(<MyApp />)

  MixpanelManager.init()
  InsiderConfiguration.init()
  void caught(
    DeviceInfo.getDeviceIP().then(ip => {
      Data.deviceIp = ip
    }),
  )
}

/** Shows the page that the app was opened for; it may need to know what is switched on. */
async function openLink(link: string, configurations: Promise<void>) {
  if (isHome(link)) return
  void caught(preloadPage(link))
  const [{ openRecord, readLink }] = await Promise.all([import('./pendingLink'), configurations])
  openRecord(readLink(link))
}

/** The code of a page comes while it is not known yet whether that may be opened. */
async function preloadPage(link: string) {
  const { pageAt } = await import('#/routes/pageAt')
  const [name] = pageAt(new URL(link)) ?? []
  if (name) await preload(name)
}

function isHome(link: string) {
  const { pathname, search } = new URL(link)
  return pathname + search === '/'
}

const caught = (work: unknown) => Promise.resolve(work).catch(error => CrashLyticsManager.recordError(error))
