import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'

/** Opens the tab with the favourites or, if the menu has no such tab, a page. */
export function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  // with one of these switches, the menu has a tab for the outlet or for the prize draw in place of the favourites
  const isTabTaken = habilitaOutlet || habilitaSorteio
  if (isTabTaken) return void push('FavoritesPage', { isMenuTab: false })
  // `force` opens a new page even if the favourites are already open below others
  void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}
