import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { push } from '#/routes/stack'

/** Where the menu has no place for the lists they are a page of their own. */
export function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  if (habilitaOutlet || habilitaSorteio) void push('FavoritesPage', { isMenuTab: false })
  else void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}
