import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { MixpanelManager } from '#/platform/MixpanelManager'
import type { PageName, Pages } from './pages'
import { popUntil, push, replaceAll, stack } from './stack'

/** The bottom menu's places. The cart is only ever pushed; `none` marks no place. */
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
    stack.addListener(this.#followStack)
    this.#followStack()
  }

  /** Shows the page of a tab. `isGated` asks a guest to sign in first where the prize draw needs it. */
  async changeTab<Name extends PageName>(
    index: number,
    name: Name,
    params: Pages[Name],
    { force = false, isGated = false }: { force?: boolean; isGated?: boolean } = {},
  ) {
    const { top } = stack
    // tapped again while the code of the page is on its way
    if (top?.name === name && !force) return
    // from a page above the tab's own the menu leads back to that one
    const isOpen = stack.entries.some(entry => entry.name === name)
    if (index === this.currentIndex && isOpen && !force) return popUntil(name)
    if (index === Tab.cart) {
      await push<PageName>(name, params)
      return
    }
    const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
    if (index === Tab.third && habilitaSorteio && isGated && !scope.userController.user) {
      if (top?.name === 'LoginPage') return
      await push('LoginPage')
      if (!scope.userController.user || stack.top !== top) return
    }
    if (index === Tab.third && habilitaOutlet && !habilitaSorteio) {
      MixpanelManager.track('outlet_click')
      await push<PageName>(name, params)
      return
    }
    this.#mark(index)
    void replaceAll<PageName>(name, params)
  }

  /** Whatever led to a tab's page, back to it, or to a page above it: its place in the menu is marked. */
  #followStack = () => {
    const tab = stack.entries.map(({ name }) => tabByPage[name]).findLast(tab => tab !== undefined)
    if (tab !== undefined && tab !== this.currentIndex) this.#mark(tab)
  }

  #mark(index: number) {
    this.currentIndex = index
    this.notifyListeners()
  }
}
