/*
 * Shows a marketplace seller with a header and a grid of products that can be filtered. A
 * `SellerController` loads both and holds the filter, and the components here only read its state
 * and call its methods. The top bar, the content and the filter panel all use this one controller,
 * so a change in the panel shows up in the grid and in the filter button.
 */
import { ChevronRight, SearchX } from 'lucide-react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { LoadWidget } from '#/core/components/LoadWidget'
import { TopBar } from '#/core/components/TopBar'
import { createCardRenderer } from '#/products/components/card/ChooseGenericCard'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import { FilterButton } from '#/products/components/grid/FilterButton'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { useBackHandler } from '#/routes/useBackHandler'
import { CustomFilterOptions } from '#/search/components/CustomFilterOptions'
import { SellerController } from '#/search/controllers/seller/SellerController'
import type { SellerModel } from '#/search/models/SellerModel'
import styles from './SellerPage.module.css'

export function SellerPage({ id }: { id: string }) {
  const controller = useController(() => new SellerController(id))
  const { seller, products, isLoading, showFilterWidget, filterApplied } = controller
  // `filterApplied` keeps the button when a filter matches nothing: with 0 products and a filter,
  // the customer can still open the panel and change it. An unfiltered seller with 0 products gets
  // no button, nor does one that is unknown or not yet loaded.
  const canFilter = seller && (products?.length || filterApplied)
  // Going back closes an open filter panel first. The result tells whether the handler has dealt
  // with the step. It reads `controller.showFilterWidget` afresh, because a value taken during
  // rendering could be outdated by then.
  useBackHandler(() => {
    if (!controller.showFilterWidget) return false
    controller.updateShowFilterWidget(false)
    return true
  })
  return (
    <>
      <TopBar
        title={getTitle(seller, id)}
        actions={
          canFilter && (
            <FilterButton
              label="Filtrar"
              isFiltered={filterApplied}
              disabled={isLoading}
              onClick={() => controller.updateShowFilterWidget(true)}
            />
          )
        }
      />
      <main data-is-wide className={styles.page}>
        <AsyncContent loader={controller} skeleton={<ProductsSkeleton />}>
          {() =>
            seller ? (
              <>
                <SellerHeader seller={seller} />
                <SellerProducts seller={seller} controller={controller} />
              </>
            ) : (
              <EmptyPage icon={<SearchX size={64} />} title="Nenhum lojista foi encontrado." />
            )
          }
        </AsyncContent>
        {isLoading && !!products?.length && <LoadWidget isVeil message="Carregando dados..." />}
      </main>
      <Menu />
      {showFilterWidget && (
        <CustomFilterOptions
          filterResults={controller.filterResults}
          filterSelected={controller.filterSelected}
          isLoading={isLoading}
          onChangeFilter={controller.changeFilter}
          onClearFilter={controller.clearFilterAndLoad}
          onClose={() => controller.updateShowFilterWidget(false)}
        />
      )}
    </>
  )
}

/**
 * Falls back to a general title while the seller is loading, after a failure, and if the seller's
 * name is empty.
 */
function getTitle(seller: SellerModel | null | undefined, id: string) {
  const isSellerUnknown = seller === null // undefined means that the seller isn't loaded yet
  // Accepts only ASCII letters, digits, "_" and "-", and at least one of them. "nao-existe" passes
  // and becomes the title, but a phrase with spaces doesn't.
  const isIdSafe = /^[\w-]+$/.test(id) // the id comes from a link, in which somebody could put a text that deceives customers
  if (isSellerUnknown && isIdSafe) return id
  return seller?.fantasyName || 'Loja parceira'
}

function SellerProducts({ seller, controller }: { seller: SellerModel; controller: SellerController }) {
  const { products, filterApplied, clearFilterAndLoad } = controller
  // Covers both a missing and an empty list. The button to clear the filter appears only if a
  // filter may be the reason, since otherwise clearing would change nothing.
  if (!products?.length) {
    return (
      <EmptyPage icon={<SearchX size={64} />} title="Nenhum produto foi encontrado.">
        {filterApplied && <ButtonOutilneWidget onClick={clearFilterAndLoad}>Limpar filtro</ButtonOutilneWidget>}
      </EmptyPage>
    )
  }
  return (
    <>
      <h2 className={styles.heading}>
        Todos os Produtos: <b>{seller.fantasyName}</b>
      </h2>
      <PagedGrid list={controller} renderCard={createCardRenderer('seller')} />
    </>
  )
}

/**
 * Each part depends on its own text or picture. The logo sits inside the button, so a seller
 * without a description shows neither, and the detail page can't be opened from here. The button
 * hands over the loaded seller, which saves that page a request.
 */
const SellerHeader = ({ seller }: { seller: SellerModel }) => (
  <>
    {seller.banner && <img className={styles.banner} alt="" src={seller.banner} />}
    {seller.description && (
      <button type="button" className={styles.about} onClick={() => void push('SellerDetailPage', { seller })}>
        {seller.logo && <img alt="" src={seller.logo} />}
        <span>
          <span className={styles.description}>{seller.description}</span>
          <span className={styles.more}>
            Ver mais informações
            <ChevronRight size={16} aria-hidden />
          </span>
        </span>
      </button>
    )}
  </>
)
