/*
 * Arranges a product listing from the state of its controller: the filter button, the children,
 * the product grid and the filter panel. The controller also goes to the grid and the panel, and
 * taps on the buttons call its methods, so this component keeps no state of its own. Loading and
 * failures are left to `AsyncContent`.
 */
import { SearchX } from 'lucide-react'
import type { ReactNode } from 'react'
import { CatalogueLayout } from '#/categories/components/CatalogueLayout'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { createCardRenderer } from '#/products/components/card/ChooseGenericCard'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import { FilterButton } from '#/products/components/grid/FilterButton'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import type { ProductListingController } from '../controllers/ProductListingController'
import { ProductsFilterOptions } from './ProductsFilterOptions'

type Props = {
  controller: ProductListingController
  title: string
  /** Shown while the products load, and then above them. Hidden if loading ends without any products. */
  children: ReactNode
}

/** Shows the products of a sub-category or a sector, and the panel that filters and sorts them. */
export function ProductListing({ controller, title, children }: Props) {
  // `products` is undefined until a load succeeds; the empty default lets that count as no
  // products.
  const { products = [], isLoading, failure, filterApplied, showFilterWidget } = controller
  // Without products the filter button stays only if a filter is set, since that filter may be
  // what emptied the list.
  const hasProducts = products.length > 0
  // During the first load there are no products yet, but some may come, so the children show at
  // once. They disappear when loading ends with an empty list or a failure.
  const mayHaveProducts = hasProducts || (isLoading && !failure)
  return (
    <CatalogueLayout
      title={title}
      isBusy={isLoading && hasProducts}
      actions={
        (hasProducts || filterApplied) && (
          <FilterButton label="Filtrar" isFiltered={filterApplied} disabled={isLoading} onClick={controller.openFilterPanel} />
        )
      }
    >
      {mayHaveProducts && children}
      <AsyncContent loader={controller} failureText="Não foi possível carregar os produtos" skeleton={<ProductsSkeleton />}>
        {products =>
          products.length ? (
            <PagedGrid list={controller} renderCard={createCardRenderer('subcategory')} />
          ) : (
            <EmptyPage icon={<SearchX size={64} />} title="Produtos nao encontrados :(">
              {filterApplied && <ButtonOutilneWidget onClick={controller.clearFilter}>Limpar filtro</ButtonOutilneWidget>}
            </EmptyPage>
          )
        }
      </AsyncContent>
      {showFilterWidget && <ProductsFilterOptions controller={controller} />}
    </CatalogueLayout>
  )
}
