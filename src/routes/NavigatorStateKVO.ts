import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { PageName, Pages } from './pages'
import { popUntil, push, replaceAll, stack } from './stack'

/**
 * The tabs of the menu, by their position. The cart always opens above the current page, so its tab is never marked. `none` marks
 * no tab.
 */
export const Tab = { home: 0, categories: 1, third: 2, account: 3, cart: 4, none: 5 } as const

const tabByPage: Partial<Record<PageName, number>> = {
  HomePage: Tab.home,
  CategoriesPage: Tab.categories,
  PrizeDrawPage: Tab.third,
  OutletPage: Tab.third,
  FavoritesPage: Tab.third,
  MySpacePage: Tab.account,
  AffiliateHotSitePage: Tab.none,
  BusinessPage: Tab.none,
  BusinessDetailPage: Tab.none,
}

export class NavigatorStateKVO extends ChangeNotifier {
  currentIndex: number = Tab.home

  constructor() {
    super()
    stack.addListener(this.#updateTabFromStack)
    this.#updateTabFromStack()
  }

  /**
   * Opens the page of a tab. From a page above the current tab, goes back to that tab's page, unless `force` asks for a new one.
   * `isGated` is for the prize draw: it asks a guest to sign in first.
   */
  async changeTab<Name extends PageName>(
    index: number,
    name: Name,
    params: Pages[Name],
    { force = false, isGated = false }: { force?: boolean; isGated?: boolean } = {},
  ) {
    const { top } = stack
    if (!force) {
      // the customer may tap again while the code of the page is loading
      if (top?.name === name) return
      const isOpen = stack.entries.some(entry => entry.name === name)
      if (index === this.currentIndex && isOpen) return popUntil(name)
    }
    if (index === Tab.cart) {
      await push<PageName>(name, params)
      return
    }
    const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
    const isPrizeDraw = index === Tab.third && habilitaSorteio
    const isOutlet = index === Tab.third && habilitaOutlet && !habilitaSorteio
    if (isPrizeDraw && isGated && !scope.userController.user) {
      if (top?.name === 'LoginPage') return
      await push('LoginPage')
      // the customer has cancelled the sign-in, or opened another page after it
      if (!scope.userController.user || stack.top !== top) return
    }
    if (isOutlet) {
      MixpanelManager.track('outlet_click')
      await push<PageName>(name, params)
      return
    }
    this.#setCurrentIndex(index)
    void replaceAll<PageName>(name, params)
  }

  /** Marks the tab to which the page on top, or the closest page below it, belongs. */
  #updateTabFromStack = () => {
    const tab = stack.entries.map(({ name }) => tabByPage[name]).findLast(tab => tab !== undefined)
    if (tab !== undefined && tab !== this.currentIndex) this.#setCurrentIndex(tab)
  }

  #setCurrentIndex(index: number) {
    this.currentIndex = index
    this.notifyListeners()
  }
}
