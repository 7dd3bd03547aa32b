import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { WithoutNetwork } from '#/core/components/WithoutNetwork'
import { genericCard } from '#/products/components/card/ChooseGenericCard'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import type { SearchController } from '#/search/controllers/SearchController'
import { LoadingSearchProducts } from './LoadingSearchProducts'
import styles from './SearchResults.module.css'

export function SearchResults({ controller }: { controller: SearchController }) {
  const { opening, question, products, isLoading, failure, filterApplied, bannerUrl } = controller
  const isBrand = opening.brand && opening.brand === question?.text.toUpperCase()
  if (isLoading) return <LoadingSearchProducts />
  if (failure) return <WithoutNetwork message={failure} onRetry={controller.fetchProductsFromSearch} />

  function removeFilter() {
    controller.clearFilter()
    return controller.fetchProductsFromSearch()
  }

  if (!products?.length) {
    return (
      <div className={styles.empty}>
        <p role="status">Nenhum produto foi encontrado.</p>
        {filterApplied && (
          <ButtonOutilneWidget width="auto" onClick={removeFilter}>
            Limpar filtro
          </ButtonOutilneWidget>
        )}
      </div>
    )
  }
  return (
    <>
      {isBrand && bannerUrl && <img className={styles.banner} src={bannerUrl} alt="" />}
      {isBrand && (
        <p className={styles.brand}>
          Exibindo resultados para: <b>{opening.brand}</b>
        </p>
      )}
      <PagedGrid list={controller} card={genericCard('search')} />
    </>
  )
}
