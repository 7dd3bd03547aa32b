import { options } from 'preact'
import { createRoot } from 'react-dom/client'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { recordedCart } from '#/checkout/repository/phoneCart'
import { whenLineIsFree } from '#/core/repository/http'
import { HomeController } from '#/home/controllers/HomeController'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { noteKeyboard } from '#/platform/keyboard'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { beOnlyWindow } from '#/platform/onlyWindow'
import { onBackKey, onLink } from '#/platform/opening'
import { isNewInstallation } from '#/platform/push'
import { wait } from '#/platform/wait'
import { whenIdle } from '#/platform/whenIdle'
import { ProductController } from '#/products/controllers/ProductController'
import { markFocusByTap } from '#/routes/focusRing'
import { followCustomer } from '#/routes/followCustomer'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { backByKey, preload, replaceAll, restoreStack, stack } from '#/routes/stack'
import { ignoreStrayTaps } from '#/routes/strayTaps'
import { UserController } from '#/user/controllers/UserController'
import { hasLast } from './ConfigRepository'
import { askForConfigurations, showLock, startConfigurations } from './configurations'
import { Data } from './Data'
import { InsiderConfiguration } from './InsiderConfiguration'
import { MyApp } from './MyApp'
import { scope } from './scope'
import { ThemeModel } from './ThemeModel'

/** Milliseconds that the load page stays at most. */
const patience = 1000
/** And that it stays for the page of a link then: the home would only come and go. */
const linkPatience = 5000

export async function start(element: Element) {
  await beOnlyWindow()
  // the browser's own notices, such as that of a `ResizeObserver`, bring no error
  addEventListener('error', ({ error }) => error && CrashLyticsManager.recordError(error))
  addEventListener('unhandledrejection', ({ reason }) => CrashLyticsManager.recordError(reason))
  ignoreStrayTaps()
  markFocusByTap()
  noteKeyboard()
  if (isNewInstallation()) recordedCart.set(null)
  if (matchMedia('(pointer: fine)').matches) void caught(import('#/routes/dragRows').then(({ dragRows }) => dragRows()))
  const isFirstStart = !hasLast()
  const configurations = startConfigurations()
  void caught(DeviceInfo.readPhone())

  scope.themeModel = new ThemeModel()
  scope.userController = new UserController()
  scope.checkoutController = new CheckoutController()
  scope.productController = new ProductController()
  // a sign-in that was ended on another phone ends here as soon as someone looks at this one
  for (const event of ['visibilitychange', 'online'])
    addEventListener(event, () => document.hidden || void scope.userController.checkDevice())
  const link = location.href
  const isNew = !restoreStack()
  if (isNew) void replaceAll('HomePage')
  if (isToHome(link) && isFirstStart) scope.productController.askEarly()
  scope.navigatorState = new NavigatorStateKVO()
  void caught(onBackKey(backByKey))

  let opening = isNew && openLink(link, configurations)
  const needed = [
    configurations,
    scope.userController.restore().then(followCustomer),
    preload(stack.top!.name),
    onLink(link => {
      opening = openLink(link, configurations)
    }),
  ]
  await Promise.race([Promise.all(needed.map(caught)), wait(patience)])
  const isLate = await Promise.race([opening, wait(linkPatience).then(() => true)])
  // what a link still asks for opens only over the page that it has found: not over a home that is in use by then
  if (isLate && stack.entries.length === 1 && stack.top?.name === 'HomePage') void replaceAll('HomePage')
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
  whenIdle(() => caught(import('#/routes/keepPlaces').then(({ keepPlaces }) => keepPlaces())))

  MixpanelManager.init()
  InsiderConfiguration.init()
  void whenLineIsFree().then(() => {
    if (!isFirstStart) void askForConfigurations()
    void caught(
      DeviceInfo.getDeviceIP().then(ip => {
        Data.deviceIp = ip
      }),
    )
  })
}

/** Shows the page that the app was opened for; it may need to know what is switched on. */
function openLink(link: string, configurations: Promise<void>) {
  if (isToHome(link) && !new URL(link).search) return
  void caught(preloadPage(link))
  const opened = caught(
    Promise.all([import('./pendingLink'), configurations]).then(([{ openRecord, readLink }]) => openRecord(readLink(link))),
  )
  // one to the home only tells who sent the customer: nobody waits for that
  return isToHome(link) ? undefined : opened
}

/** The code of a page comes while it is not known yet whether that may be opened. */
async function preloadPage(link: string) {
  const { pageAt } = await import('#/routes/pageAt')
  const [name] = pageAt(new URL(link)) ?? []
  if (name) await preload(name)
}

const isToHome = (link: string) => new URL(link).pathname === '/'

const caught = (work: unknown) => Promise.resolve(work).catch(error => CrashLyticsManager.recordError(error))
