import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { PageName, Pages } from './pages'
import { type Entry, popUntil, push, replaceAll, stack } from './stack'

/**
 * The tabs of the menu, by their position. `third` opens the prize draw, the outlet or the favourites. The cart always opens
 * above the current page, so its tab is never marked. `none` is for pages without a tab.
 */
export const Tab = { home: 0, categories: 1, third: 2, account: 3, cart: 4, none: 5 } as const

/** The tab that the menu marks for each of these pages. If any other page opens above them, the marked tab stays the same. */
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

/** The favourites have no tab if the prize draw or the outlet has taken it: their `isMenuTab` is then false. */
const hasTab = ({ name, params }: Entry) => name in tabByPage && !('isMenuTab' in params && params.isMenuTab === false)

export class NavigatorStateKVO extends ChangeNotifier {
  currentIndex: number = Tab.home

  constructor() {
    super()
    stack.addListener(this.#updateTabFromStack)
    this.#updateTabFromStack()
  }

  /**
   * Opens the page of a tab. If the tab is already selected and its page is open below others, goes back to that page, unless
   * `force` asks for a new one. Set `isGated` for the prize draw, so that a guest must sign in first.
   */
  async changeTab<Name extends PageName>(
    index: number,
    name: Name,
    params: Pages[Name],
    { force = false, isGated = false }: { force?: boolean; isGated?: boolean } = {},
  ) {
    const { top } = stack
    const isOnTop = top?.name === name
    const isBelow = index === this.currentIndex && stack.entries.some(entry => entry.name === name)
    // the page is open already: the customer has only tapped again, perhaps because its code is still loading
    if (isOnTop && !force) return
    if (isBelow && !force) return popUntil(name)

    const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
    const isPrizeDraw = index === Tab.third && habilitaSorteio
    const isOutlet = index === Tab.third && habilitaOutlet && !habilitaSorteio
    const mustSignIn = isPrizeDraw && isGated && !scope.userController.user
    if (mustSignIn) {
      // the customer has tapped the tab twice, so the sign-in is open already
      if (top?.name === 'LoginPage') return
      await push('LoginPage')
      const hasCancelled = !scope.userController.user
      const hasOpenedOtherPage = stack.top !== top
      if (hasCancelled || hasOpenedOtherPage) return
    }

    if (isOutlet) MixpanelManager.track('outlet_click')
    const opensAboveCurrentPage = isOutlet || index === Tab.cart
    if (opensAboveCurrentPage) {
      await push<PageName>(name, params)
      return
    }
    this.#selectTab(index)
    void replaceAll<PageName>(name, params)
  }

  /** Selects the tab of the topmost page that is in `tabByPage`. The pages above it have no tab of their own. */
  #updateTabFromStack = () => {
    const topmostWithTab = stack.entries.findLast(hasTab)
    if (!topmostWithTab) return
    const tab = tabByPage[topmostWithTab.name]!
    if (tab !== this.currentIndex) this.#selectTab(tab)
  }

  #selectTab(tab: number) {
    this.currentIndex = tab
    this.notifyListeners()
  }
}
