import type { ReactNode } from 'react'
import { CatalogueFrame } from '#/categories/components/CatalogueFrame'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { NetworkGate } from '#/core/components/NetworkGate'
import { genericCard } from '#/products/components/card/ChooseGenericCard'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import { FilterButton } from '#/products/components/grid/FilterButton'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import type { ProductListingController } from '../controllers/ProductListingController'
import styles from './ProductListing.module.css'
import { ProductsFilterOptions } from './ProductsFilterOptions'

type Props = {
  controller: ProductListingController
  title: string
  /** Above the products, while there are any. */
  children: ReactNode
}

/** The screen of a place in the catalogue: its products, and the panel that orders and narrows them. */
export function ProductListing({ controller, title, children }: Props) {
  const { products, isLoading, failure, filterApplied, showFilterWidget } = controller
  const canFilter = products && (products.length > 0 || filterApplied)
  return (
    <CatalogueFrame
      title={title}
      isBusy={isLoading && !!products?.length}
      actions={
        canFilter && (
          <FilterButton label="Filtrar" isFiltered={filterApplied} disabled={isLoading} onClick={controller.openFilter} />
        )
      }
    >
      {products && (products.length > 0 || (isLoading && !failure)) && children}
      <NetworkGate
        isLoading={isLoading}
        hasFailed={!!failure}
        failure={failure}
        onRetry={controller.fetchProducts}
        skeleton={<ProductsSkeleton />}
      >
        {products?.length ? (
          <PagedGrid list={controller} card={genericCard('subcategory')} />
        ) : (
          <NotFound controller={controller} />
        )}
      </NetworkGate>
      {showFilterWidget && <ProductsFilterOptions controller={controller} />}
    </CatalogueFrame>
  )
}

function NotFound({ controller }: Pick<Props, 'controller'>) {
  return (
    <div className={styles.notFound}>
      <p>Produtos nao encontrados :(</p>
      {!controller.products && (
        <ButtonOutilneWidget width={220} onClick={controller.fetchProducts}>
          Tentar novamente
        </ButtonOutilneWidget>
      )}
    </div>
  )
}
