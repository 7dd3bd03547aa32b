/*
 * Shows the outlet's offers to signed-in customers and `MembersOnly` to guests. `Offers` owns the
 * controller, whose constructor starts the first request, so nothing is requested until `Offers`
 * is mounted. The list and the filter panel read that controller and change it through its
 * methods, which notify the page to draw again.
 */
import { Search, SlidersHorizontal, Tag } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { EmptyPage } from '#/core/components/EmptyPage'
import { PullToRefresh } from '#/core/components/PullToRefresh'
import { TopBar } from '#/core/components/TopBar'
import { CardProduct } from '#/outlet/components/CardProduct'
import { MembersOnly } from '#/outlet/components/MembersOnly'
import { OutletController } from '#/outlet/controllers/OutletController'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import { FilterPanel } from '#/products/components/grid/FilterPanel'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import { Menu } from '#/routes/Menu'
import { goBack, push } from '#/routes/stack'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './OutletPage.module.css'

/**
 * `as const` keeps each value as a literal type. As plain strings, they wouldn't be accepted by
 * `changeSortOrder`, which takes an `OutletSortOrder`.
 */
const sortOrders = [
  { label: 'Relevância', value: '' },
  { label: 'Menor preço', value: 'precoVendaAsc' },
  { label: 'Maior preço', value: 'precoVendaDesc' },
] as const

/** Lists offers that are valid for a limited time. Only signed-in customers can see them. */
export const OutletPage = ({ isTab = false }: { isTab?: boolean }) => (
  <>
    <TopBar title="Outlet" onBack={isTab ? null : goBack} />
    <RequireSignIn guest={<MembersOnly />} skeleton={<ProductsSkeleton />}>
      {() => <Offers />}
    </RequireSignIn>
    {isTab && <Menu />}
  </>
)

function Offers() {
  const controller = useController(() => new OutletController())
  // `load` and `reloadShownPages` can be taken out of the controller because they are arrow
  // functions that keep their `this`. An ordinary method such as `changeSortOrder` would lose it.
  const { products, isLoading, load, reloadShownPages } = controller
  // Returning loads all shown pages again, for example 1 to 3 if the customer had got to page 3,
  // so that the list keeps its length. Pulling to refresh calls `load` instead, which starts again
  // at page 1.
  useOnReturnToPage(reloadShownPages)
  return (
    <>
      <PullToRefresh onRefresh={load} />
      <main data-is-wide className={styles.content} aria-busy={isLoading && !!products?.length}>
        <AsyncContent loader={controller} failureText="Não foi possível carregar os produtos" skeleton={<ProductsSkeleton />}>
          {products => (products.length ? <OfferList controller={controller} /> : <NoOffers />)}
        </AsyncContent>
      </main>
      {controller.showFilters && <Filters controller={controller} />}
    </>
  )
}

/**
 * Drawn only for a list with at least one offer. The filter button just sets a flag in the
 * controller: `Offers` draws the panel outside `AsyncContent`, so the panel can stay open while a
 * new sorting replaces the list.
 */
const OfferList = ({ controller }: { controller: OutletController }) => (
  <>
    <div className={styles.head}>
      <button type="button" className={styles.search} onClick={() => push('SearchPage')}>
        <Search size={20} aria-hidden />
        Busque na Torvale
      </button>
      <div className={styles.line}>
        <h2>{controller.pageSize} produtos</h2>
        <button type="button" onClick={() => controller.changeShowFilters(true)}>
          <SlidersHorizontal size={18} aria-hidden />
          Filtrar e Ordenar
        </button>
      </div>
    </div>
    <PagedGrid list={controller} renderCard={(offer, isFirst) => <CardProduct offer={offer} isFirst={isFirst} />} />
  </>
)

const NoOffers = () => <EmptyPage icon={<Tag size={64} />} title="Ops, que pena!" text="Não há produtos para listar" />

const Filters = ({ controller }: { controller: OutletController }) => (
  <FilterPanel
    groups={[
      {
        title: 'Ordernar por',
        rows: sortOrders.map(({ label, value }) => ({
          label,
          isChosen: controller.orderBy === value,
          // Sets `orderBy` at once and loads from the first page. It leaves `showFilters` alone;
          // `onClose` is what hides the panel.
          choose: () => controller.changeSortOrder(value),
        })),
      },
    ]}
    isLoading={controller.isLoading}
    onClose={() => controller.changeShowFilters(false)}
  />
)
