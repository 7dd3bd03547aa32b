import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'

/** Opens the favourites in their tab, or as a page if the menu shows the outlet or the prize draw instead. */
export function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  const isTabTaken = habilitaOutlet || habilitaSorteio
  if (isTabTaken) void push('FavoritesPage', { isMenuTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}
