import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'

/** Opens the customer's lists in their tab or, if the outlet or the prize draw has taken its place in the menu, as a page. */
export function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  const isTabTaken = habilitaOutlet || habilitaSorteio
  if (isTabTaken) void push('FavoritesPage', { isMenuTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}
