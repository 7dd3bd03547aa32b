import { type ComponentType, useEffect, useLayoutEffect, useState } from 'react'
import { configurationChanges } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { AppBarKVO } from '#/core/components/AppBarKVO'
import { PullToRefresh } from '#/core/components/PullToRefresh'
import { useHasBeenNearScreen } from '#/core/components/useHasBeenNearScreen'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { showError } from '#/core/OurSnackbar'
import { WidgetBanners, WidgetThematicBanners } from '#/home/components/banners'
import { EventBanners } from '#/home/components/eventBanners'
import { ListOffersOfTheWeekWidget } from '#/home/components/ListOffersOfTheWeekWidget'
import { useHomeValue } from '#/home/components/useHomeValue'
import { HomeController } from '#/home/controllers/HomeController'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { Menu } from '#/routes/Menu'
import { preloadPagesWhenIdle } from '#/routes/stack'
import { WidgetDelivery } from '#/user/components/address/WidgetDelivery'
import styles from './HomePage.module.css'

/** Milliseconds until the page shows skeletons. Content that arrives sooner appears without them. */
const skeletonDelay = 200

export function HomePage() {
  const [home] = useState(() => new HomeController())
  const isLoaded = useHomeValue(({ listOffersOfTheWeek, isLoading, isEmpty }) => {
    const hasFirstShelf = listOffersOfTheWeek.length > 0
    return hasFirstShelf || (!isLoading && !isEmpty)
  })
  const [isContentShown, setContentShown] = useState(isLoaded)
  if (isLoaded && !isContentShown) setContentShown(true)

  useEffect(() => {
    void home.getInit().then(() => {
      preloadPagesWhenIdle('ProductDetailPage', 'SearchPage', 'CartPage', 'CategoriesPage', 'FavoritesPage', 'MySpacePage')
      preloadDialogsWhenIdle('WarningAlertDialog', 'AppAlertDialog')
    })
    const timer = setTimeout(() => setContentShown(true), skeletonDelay)
    return () => clearTimeout(timer)
  }, [home])

  useEffect(() => scope.userController.addListener(reloadShowCases), [])

  // the store's feature flags decide which shelves the home has, so a change of these flags loads the shelves again
  useEffect(
    () =>
      configurationChanges.addListener(() => {
        const { isLoading, bannersLoaded } = scope.productController
        const hasLoadFailed = !isLoading && !bannersLoaded
        if (hasLoadFailed) void home.startOrJoinLoad()
        else reloadShowCases()
      }),
    [home],
  )

  async function refreshAndReportFailure() {
    await home.refresh()
    const { bannersLoaded, showCasesLoaded, isEmpty, failure } = scope.productController
    const hasFailed = !bannersLoaded && !showCasesLoaded // `refresh` first sets both to false, and a success sets them to true
    // an empty home shows the failure in place of its content, so only a home with old content needs this notice
    const needsNotice = hasFailed && !isEmpty
    if (needsNotice) showError(failure?.reason === 'offline' ? 'Sem conexão com internet' : 'Não foi possível carregar')
  }

  return (
    <>
      <AppBarKVO />
      <PullToRefresh onRefresh={refreshAndReportFailure} />
      <WidgetDelivery />
      {isContentShown ? <HomeContent onRetry={refreshAndReportFailure} /> : <main data-is-wide />}
      <Menu />
    </>
  )
}

/** `getShowCases` loads the shelves only if the customer or the feature flags have changed, or if the last load has failed. */
const reloadShowCases = () => void scope.productController.getShowCases()

function HomeContent({ onRetry }: { onRetry: () => Promise<void> }) {
  const isLoading = useHomeValue(home => home.isLoading)
  const isEmpty = useHomeValue(home => home.isEmpty)
  const isOffline = useHomeValue(home => home.failure?.reason === 'offline')
  const areOffersOfTheWeekLate = useHomeValue(home => home.areOffersOfTheWeekLate)
  const hasFirstShelf = useHomeValue(home => home.listOffersOfTheWeek.length > 0 || home.areOffersOfTheWeekLate)
  // An event banner must not push down a visible shelf. So once the first shelf has appeared, new banners appear below it.
  // `useLayoutEffect` sets `isFirstShelfSeen` before the shelf is painted, because a banner might load right afterwards.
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
      {!areOffersOfTheWeekLate && <ListOffersOfTheWeekWidget />}
      <LazyLowerHome />
    </main>
  )
}

/** Undefined until `isLowerHomeLoaded` is true. */
let LowerHome: ComponentType

async function loadLowerHome() {
  const module = await import('#/home/components/LowerHome').catch(() => undefined)
  if (!module) return
  LowerHome = module.LowerHome
  scope.productController.setLowerHomeLoaded()
}

/** Draws `LowerHome`. Its code is loaded once this part of the page is near the screen. */
function LazyLowerHome() {
  const [placeholder, hasBeenNear] = useHasBeenNearScreen<HTMLDivElement>()
  const isLoaded = useHomeValue(home => home.isLowerHomeLoaded)
  const isLoading = useHomeValue(home => home.isLoading)

  // biome-ignore lint/correctness/useExhaustiveDependencies: after a failure, a refresh changes `isLoading` and tries again
  useEffect(() => {
    if (hasBeenNear && !isLoaded) void loadLowerHome()
  }, [hasBeenNear, isLoaded, isLoading])

  return isLoaded ? <LowerHome /> : <div ref={placeholder} />
}
