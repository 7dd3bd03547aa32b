import { Grid2x2, Heart, House, Percent, ShoppingCart, Ticket, User } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { useCheckout } from '#/appConfig/useScope'
import { useNotifier } from '#/core/ChangeNotifier'
import { Environment } from '#/core/settings'
import { Tab } from '#/routes/NavigatorStateKVO'
import styles from './Menu.module.css'

/** The menu at the bottom of the main pages. If the customer enlarges the text, long labels break at `\u00AD`, a soft hyphen. */
export function Menu() {
  const navigator = useNotifier(scope.navigatorState)
  const { totalQuantity } = useCheckout()
  const tabs = [
    { tab: Tab.home, label: 'Início', Icon: House, open: () => navigator.changeTab(Tab.home, 'HomePage', {}) },
    {
      tab: Tab.categories,
      label: 'Cate\u00ADgorias',
      Icon: Grid2x2,
      open: () => navigator.changeTab(Tab.categories, 'CategoriesPage', {}),
    },
    getThirdTab(),
    { tab: Tab.account, label: 'Minha conta', Icon: User, open: () => navigator.changeTab(Tab.account, 'MySpacePage', {}) },
    { tab: Tab.cart, label: 'Carri\u00ADnho', Icon: ShoppingCart, open: () => navigator.changeTab(Tab.cart, 'CartPage', {}) },
  ]
  return (
    <nav className={styles.menu} aria-label="Menu">
      {tabs.map(({ tab, label, Icon, open }) => (
        <button key={tab} type="button" aria-current={tab === navigator.currentIndex ? 'page' : undefined} onClick={open}>
          <Icon size={22} aria-hidden />
          <span>{label}</span>
          {tab === Tab.cart && totalQuantity > 0 && (
            <b className={styles.badge}>
              {totalQuantity > 99 ? '99+' : totalQuantity}
              <span className="sr-only">{totalQuantity === 1 ? ' produto' : ' produtos'}</span>
            </b>
          )}
        </button>
      ))}
    </nav>
  )
}

/** Returns the tab in the middle: the prize draw or the outlet if the store has switched them on, otherwise the favourites. */
function getThirdTab() {
  const { navigatorState } = scope
  const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
  const tab = Tab.third
  if (habilitaSorteio) {
    // guests must sign in first, see `isGated`
    const open = () => navigatorState.changeTab(tab, 'PrizeDrawPage', {}, { isGated: true })
    return { tab, label: Environment.campaignName, Icon: Ticket, open }
  }
  if (habilitaOutlet) {
    const open = () => navigatorState.changeTab(tab, 'OutletPage', { isTab: true })
    return { tab, label: 'Outlet', Icon: Percent, open }
  }
  const open = () => navigatorState.changeTab(tab, 'FavoritesPage', { isMenuTab: true })
  return { tab, label: 'Favo\u00ADritos', Icon: Heart, open }
}
