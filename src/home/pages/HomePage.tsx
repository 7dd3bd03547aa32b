import { type ComponentType, useEffect, useLayoutEffect, useState } from 'react'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/components/OurSnackbar'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { AppBarKVO } from '#/home/components/AppBarKVO'
import { Menu } from '#/home/components/Menu'
import { PullToRefresh } from '#/home/components/PullToRefresh'
import { HomeController } from '#/home/controllers/HomeController'
import { whenIdle } from '#/platform/whenIdle'
import { WidgetBanners, WidgetThematicBanners } from '#/products/components/home/banners'
import { ListOffersOfTheWeekWidget } from '#/products/components/home/ListOffersOfTheWeekWidget'
import { useHome } from '#/products/components/home/useHome'
import { preloadWhenIdle } from '#/routes/stack'
import styles from './HomePage.module.css'

/** The shop window. */
export function HomePage() {
  const [home] = useState(() => new HomeController())
  const [isOpen, setOpen] = useState(false)

  // before the first painting, so that it shows what is on its way
  useLayoutEffect(() => {
    home.getInit()
    setOpen(true)
  }, [home])

  useEffect(() => scope.userController.addListener(followCustomer), [])

  // the first screen goes before
  useEffect(() => {
    const timer = setTimeout(() => preloadWhenIdle('ProductDetailPage', 'SearchPage'), 3000)
    return () => clearTimeout(timer)
  }, [])

  async function refresh() {
    await home.refresh()
    const { bannersLoaded, showCasesLoaded, isEmpty } = scope.productController
    if (!bannersLoaded && !showCasesLoaded && !isEmpty) OurSnackbar.snackBarOf(true, 'Sem conexão com internet')
  }

  return (
    <>
      <AppBarKVO />
      <PullToRefresh onRefresh={refresh} />
      {isOpen && <Column onRetry={refresh} />}
      <Menu />
    </>
  )
}

/** Whoever signs in or out while the home is open finds their own shelves. */
function followCustomer() {
  const { userController, productController } = scope
  if (!userController.isLoading) void productController.getShowCases(userController.user?.idClient)
}

function Column({ onRetry }: { onRetry: () => Promise<void> }) {
  const isLoading = useHome(home => home.isLoading)
  const isEmpty = useHome(home => home.isEmpty)
  const Lower = useLowerHome(isLoading)

  if (isEmpty && !isLoading) {
    return (
      <main>
        <WithoutNetwork onRetry={onRetry} />
      </main>
    )
  }
  return (
    <main className={styles.column} data-is-empty={isEmpty}>
      <div className={styles.top}>
        <WidgetBanners />
        <WidgetThematicBanners />
      </div>
      <ListOffersOfTheWeekWidget />
      {Lower && <Lower />}
    </main>
  )
}

let lowerHome: ComponentType | undefined

/** Its code comes while the first screen waits for its data. What could not be had is asked for again by a refresh. */
function useLowerHome(isLoading: boolean) {
  const [Lower, setLower] = useState(() => lowerHome)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a refresh begins and ends with it
  useEffect(() => {
    if (Lower) return
    whenIdle(async () => {
      const module = await import('#/home/components/LowerHome').catch(() => undefined)
      lowerHome = module?.LowerHome
      setLower(() => lowerHome)
    })
  }, [Lower, isLoading])

  return Lower
}
