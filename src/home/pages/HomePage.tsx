import { type ComponentType, useEffect, useLayoutEffect, useState } from 'react'
import { configurationChanges } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { AppBarKVO } from '#/core/components/AppBarKVO'
import { PullToRefresh } from '#/core/components/PullToRefresh'
import { useIsNearScreen } from '#/core/components/ShowWhenNear'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { OurSnackbar } from '#/core/OurSnackbar'
import { WidgetBanners, WidgetThematicBanners } from '#/home/components/banners'
import { EventBanners } from '#/home/components/eventBanners'
import { ListOffersOfTheWeekWidget } from '#/home/components/ListOffersOfTheWeekWidget'
import { useHome } from '#/home/components/useHome'
import { HomeController } from '#/home/controllers/HomeController'
import { preloadDialogs } from '#/routes/dialogs'
import { Menu } from '#/routes/Menu'
import { preloadWhenIdle } from '#/routes/stack'
import { WidgetDelivery } from '#/user/components/address/WidgetDelivery'
import styles from './HomePage.module.css'

/** Milliseconds until the places of what is on its way are drawn: what comes sooner comes without that detour. */
const skeletonDelay = 200

/** The shop window. */
export function HomePage() {
  const [home] = useState(() => new HomeController())
  const isThere = useHome(home => home.listOffersOfTheWeek.length > 0 || !(home.isLoading || home.isEmpty))
  const [isOpen, setOpen] = useState(isThere)
  if (isThere && !isOpen) setOpen(true)

  useEffect(() => {
    void home.getInit().then(() => {
      preloadWhenIdle('ProductDetailPage', 'SearchPage', 'CartPage', 'CategoriesPage', 'FavoritesPage', 'MySpacePage')
      preloadDialogs('WarningAlertDialog', 'AppAlertDialog')
    })
    const timer = setTimeout(() => setOpen(true), skeletonDelay)
    return () => clearTimeout(timer)
  }, [home])

  useEffect(() => scope.userController.addListener(reloadShowCases), [])

  // the store's switches decide on the shelves, and may come late
  useEffect(
    () =>
      configurationChanges.addListener(() => {
        const { isLoading, bannersLoaded } = scope.productController
        if (isLoading || bannersLoaded) reloadShowCases()
        else void home.loadShelves()
      }),
    [home],
  )

  async function refresh() {
    await home.refresh()
    const { bannersLoaded, showCasesLoaded, isEmpty, failure } = scope.productController
    if (bannersLoaded || showCasesLoaded || isEmpty) return
    OurSnackbar.snackBarOf(true, failure?.reason === 'offline' ? 'Sem conexão com internet' : 'Não foi possível carregar')
  }

  return (
    <>
      <AppBarKVO />
      <PullToRefresh onRefresh={refresh} />
      <WidgetDelivery />
      {isOpen ? <HomeContent onRetry={refresh} /> : <main data-is-wide />}
      <Menu />
    </>
  )
}

/** Whoever signs in or out while the home is open finds their own shelves. */
const reloadShowCases = () => void scope.productController.getShowCases()

function HomeContent({ onRetry }: { onRetry: () => Promise<void> }) {
  const isLoading = useHome(home => home.isLoading)
  const isEmpty = useHome(home => home.isEmpty)
  const isOffline = useHome(home => home.failure?.reason === 'offline')
  const areRecommendationsLate = useHome(home => home.areRecommendationsLate)
  const hasFirstShelf = useHome(home => home.listOffersOfTheWeek.length > 0 || home.areRecommendationsLate)
  // before it is painted: an event's answer may come right after
  useLayoutEffect(() => {
    scope.productController.isFirstShelfSeen = hasFirstShelf
  }, [hasFirstShelf])
  if (isEmpty && !isLoading) {
    return (
      <main>
        <WithoutNetwork message={isOffline ? undefined : 'Não foi possível carregar'} onRetry={onRetry} />
      </main>
    )
  }
  return (
    <main data-is-wide className={styles.column} data-is-empty={isEmpty}>
      <div className={styles.top}>
        <WidgetBanners />
        <WidgetThematicBanners />
        <EventBanners />
      </div>
      {!areRecommendationsLate && <ListOffersOfTheWeekWidget />}
      <BelowFirstScreen />
    </main>
  )
}

let lowerHome: ComponentType | undefined

/** Its code comes when the first screen is there. */
function BelowFirstScreen() {
  const [Lower, setLower] = useState(() => lowerHome)
  const [place, isNear] = useIsNearScreen<HTMLDivElement>()
  const isLoading = useHome(home => home.isLoading)

  // biome-ignore lint/correctness/useExhaustiveDependencies: what could not be had is asked for again by a refresh
  useEffect(() => {
    if (!isNear || Lower) return
    void import('#/home/components/LowerHome')
      .then(module => {
        lowerHome = module.LowerHome
        setLower(() => lowerHome)
        scope.productController.setLowerHomeLoaded()
      })
      .catch(() => undefined)
  }, [isNear, Lower, isLoading])

  return Lower ? <Lower /> : <div ref={place} />
}
