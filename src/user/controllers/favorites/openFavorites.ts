import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { Tab } from '#/routes/NavigatorStateKVO'
import { popUntil, push, stack } from '#/routes/stack'

/** Opens the favourites: as a tab of the menu or, if the menu has no tab for them, above the current page. */
export function openFavorites() {
  const { habilitaOutlet, habilitaSorteio } = Data.genericConfig
  // with one of these switches, the menu has a tab for the outlet or for the prize draw in place of the favourites
  const isTabTaken = habilitaOutlet || habilitaSorteio
  if (isTabTaken) return void push('FavoritesPage', { isMenuTab: false })
  // `force` opens a new page, even if the customer has come from the favourites and could go back to them
  void scope.navigatorState.changeTab(Tab.third, 'FavoritesPage', { isMenuTab: true }, { force: true })
}

/** Goes back to the page with all favourite lists if it is open below the current page. Otherwise opens it. */
export function goBackToOrOpenFavorites() {
  const isBelow = stack.entries.some(({ name }) => name === 'FavoritesPage')
  if (isBelow) popUntil('FavoritesPage')
  else openFavorites()
}
