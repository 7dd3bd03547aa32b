import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { PageName, Pages } from './pages'
import { push, replaceAll, stack } from './stack'

/** The bottom menu's places. The cart is only ever pushed; `none` marks no place. */
export const Tab = { home: 0, categories: 1, third: 2, account: 3, cart: 4, none: 5 } as const

const tabOfPage: Partial<Record<PageName, number>> = {
  HomePage: Tab.home,
  CategoriesPage: Tab.categories,
  PrizeDrawPage: Tab.third,
  OutletPage: Tab.third,
  FavoritesPage: Tab.third,
  MySpacePage: Tab.account,
}

export class NavigatorStateKVO extends ChangeNotifier {
  // a reload comes back to the page of a tab
  currentIndex: number = tabOfPage[stack.entries[0]?.name ?? 'HomePage'] ?? Tab.home
  previousIndex: number = Tab.home

  /** Shows the page of a tab. `isGated` asks a guest to sign in first where the prize draw needs it. */
  async changeTab<Name extends PageName>(
    index: number,
    name: Name,
    params: Pages[Name],
    { force = false, isGated = false }: { force?: boolean; isGated?: boolean } = {},
  ) {
    if (index === this.currentIndex && !force) return
    if (index === Tab.cart) {
      await push<PageName>(name, params)
      return
    }
    const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
    if (index === Tab.third && habilitaSorteio && isGated && !scope.userController.user) {
      await push('LoginPage')
      if (!scope.userController.user) return
    }
    if (index === Tab.third && habilitaOutlet && !habilitaSorteio) {
      const before = this.currentIndex
      this.#mark(index)
      await push<PageName>(name, params)
      if (this.currentIndex === index) this.#mark(before)
      return
    }
    this.#mark(index)
    void replaceAll<PageName>(name, params)
  }

  #mark(index: number) {
    this.previousIndex = this.currentIndex
    this.currentIndex = index
    this.notifyListeners()
  }
}
