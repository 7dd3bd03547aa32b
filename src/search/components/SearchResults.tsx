import { SearchX } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { EmptyPage } from '#/core/components/EmptyPage'
import { createCardRenderer } from '#/products/components/card/ChooseGenericCard'
import { PagedGrid } from '#/products/components/grid/CustomGridviewProducts'
import { ProductsSkeleton } from '#/products/components/grid/ProductsSkeleton'
import { push } from '#/routes/stack'
import type { SearchController } from '#/search/controllers/SearchController'
import styles from './SearchResults.module.css'

type Props = { controller: SearchController }

/** Shows the products found. Hides the earlier ones while a new search is loading, or if it has failed. */
export function SearchResults({ controller }: Props) {
  const { products, isLoading, failure, load } = controller
  const value = isLoading || failure ? undefined : products
  return (
    <AsyncContent
      loader={{ value, isLoading, failure, load }}
      failureText="Não foi possível carregar os produtos"
      skeleton={<ProductsSkeleton />}
    >
      {products => (products.length ? <ResultList controller={controller} /> : <NoResults controller={controller} />)}
    </AsyncContent>
  )
}

function NoResults({ controller }: Props) {
  return (
    <EmptyPage
      icon={<SearchX size={64} />}
      title="Nenhum produto foi encontrado."
      text={controller.filterApplied ? 'Talvez haja algum sem o filtro.' : 'Confira a escrita ou procure por outra palavra.'}
    >
      {controller.filterApplied ? (
        <ButtonBackgroundColorWidget onClick={controller.clearFilterAndLoad}>Limpar filtro</ButtonBackgroundColorWidget>
      ) : (
        <ButtonBackgroundColorWidget onClick={() => void push('CategoriesPage')}>Ver categorias</ButtonBackgroundColorWidget>
      )}
    </EmptyPage>
  )
}

function ResultList({ controller }: Props) {
  const { params, query, bannerUrl } = controller
  // the customer may have searched for something else since the page was opened for a brand
  const isBrand = params.brand && params.brand === query?.text.toUpperCase()
  return (
    <>
      {isBrand && <BrandBanner url={bannerUrl} />}
      {isBrand && (
        <p className={styles.brand}>
          Exibindo resultados para: <b>{params.brand}</b>
        </p>
      )}
      <PagedGrid list={controller} renderCard={createCardRenderer('search')} />
    </>
  )
}

/**
 * The image above a brand's products. If the service has none, the empty space disappears only after the customer has scrolled
 * past it, so that the products don't jump.
 */
function BrandBanner({ url }: { url: string | undefined }) {
  const container = useRef<HTMLDivElement>(null)
  const hasNoImage = url === ''
  const [isRemoved, setRemoved] = useState(hasNoImage)

  useEffect(() => {
    if (!hasNoImage || isRemoved) return
    const observer = new IntersectionObserver(entries => {
      const isVisible = entries.at(-1)!.isIntersecting
      if (!isVisible) setRemoved(true)
    })
    observer.observe(container.current!)
    return () => observer.disconnect()
  }, [hasNoImage, isRemoved])

  if (isRemoved) return null
  return (
    <div ref={container} className={styles.banner}>
      {url && <img src={url} alt="" />}
    </div>
  )
}
