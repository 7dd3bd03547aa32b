import { Grid2x2, Heart, House, type LucideIcon, Percent, ShoppingCart, Ticket, User } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { useCheckout } from '#/appConfig/useScope'
import { useNotifier } from '#/core/ChangeNotifier'
import { Environment } from '#/core/settings'
import { Tab } from '#/routes/NavigatorStateKVO'
import type { PageTarget } from './address'
import styles from './Menu.module.css'
import type { PageName } from './pages'

interface MenuTab {
  tab: number
  label: string
  Icon: LucideIcon
  page: PageTarget
  /** True if a guest must sign in first. */
  isGated?: boolean
}

/** The menu at the bottom of the main pages. If the customer enlarges the text, long labels break at `\u00AD`, a soft hyphen. */
export function Menu() {
  const navigator = useNotifier(scope.navigatorState)
  const { totalQuantity } = useCheckout()
  const tabs: MenuTab[] = [
    { tab: Tab.home, label: 'Início', Icon: House, page: ['HomePage', {}] },
    { tab: Tab.categories, label: 'Cate\u00ADgorias', Icon: Grid2x2, page: ['CategoriesPage', {}] },
    getThirdTab(),
    { tab: Tab.account, label: 'Minha conta', Icon: User, page: ['MySpacePage', {}] },
    { tab: Tab.cart, label: 'Carri\u00ADnho', Icon: ShoppingCart, page: ['CartPage', {}] },
  ]
  return (
    <nav className={styles.menu} aria-label="Menu">
      {tabs.map(({ tab, label, Icon, page: [name, params], isGated }) => (
        <button
          key={tab}
          type="button"
          aria-current={tab === navigator.currentIndex ? 'page' : undefined}
          onClick={() => void navigator.changeTab<PageName>(tab, name, params, { isGated })}
        >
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
function getThirdTab(): MenuTab {
  const { habilitaSorteio, habilitaOutlet } = Data.genericConfig
  const tab = Tab.third
  // `isGated`: only customers who have signed in can take part in the prize draw
  if (habilitaSorteio) return { tab, label: Environment.campaignName, Icon: Ticket, page: ['PrizeDrawPage', {}], isGated: true }
  // `isTab` and `isMenuTab` both mean that the page has the menu instead of a back button
  if (habilitaOutlet) return { tab, label: 'Outlet', Icon: Percent, page: ['OutletPage', { isTab: true }] }
  return { tab, label: 'Favo\u00ADritos', Icon: Heart, page: ['FavoritesPage', { isMenuTab: true }] }
}
