import { ArrowDown, ArrowUp } from 'lucide-react'
import { memo, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { useFewAtATime } from '#/core/components/useFewAtATime'
import type { PagedProducts } from '#/core/PagedProducts'
import { preloadWhenIdle } from '#/routes/stack'
import styles from './CustomGridviewProducts.module.css'
import { LoadingMore } from './LoadingMore'

/** The grid of a list that comes page by page. */
export const PagedGrid = <Product,>({
  list,
  renderCard,
}: Pick<Props<Product>, 'renderCard'> & { list: PagedProducts<Product> }) => (
  <CustomGridviewProducts
    key={list.listNumber}
    renderCard={renderCard}
    products={list.products ?? []}
    loadedPages={list.page}
    maxPages={list.maxPages}
    onLoadMore={list.loadMore}
    loadingMore={list.loadingMore}
    hasFailedMore={list.hasFailedMore}
  />
)

type Props<Product> = {
  /** All that is loaded, in order. A new list needs a new `key`: the grid then begins at its top. */
  products: Product[]
  /** Draws a product: the first few are seen at once. */
  renderCard(product: Product, isFirst: boolean): ReactNode
  loadedPages?: number
  maxPages?: number
  onLoadMore?: () => unknown
  loadingMore?: boolean
  /** The next page could not be had: the customer is offered to ask again. */
  hasFailedMore?: boolean
}

const pageSize = 20

/** Cards on the first screen. */
const firstScreenCards = 4

/** The one grid of products: two cards in a row, a bar between the pages. It asks for the next page before its end is reached. */
export function CustomGridviewProducts<Product>(props: Props<Product>) {
  const { renderCard, loadedPages = 1, maxPages = 1, onLoadMore, loadingMore = false, hasFailedMore = false } = props
  const products = useFewAtATime(props.products, firstScreenCards)
  const grid = useRef<HTMLDivElement>(null)
  const pageCount = loadedPages > 1 ? Math.ceil(products.length / pageSize) : 1

  useLayoutEffect(() => {
    const scroller = grid.current!.closest('[data-page]')
    if (scroller?.scrollTop) scroller.scrollTop = 0
  }, [])

  // the pictures of the first screen go before
  useEffect(() => {
    const timer = setTimeout(() => preloadWhenIdle('ProductDetailPage'), 500)
    return () => clearTimeout(timer)
  }, [])

  function showPage(page: number) {
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth'
    grid.current?.children[page - 1]?.scrollIntoView({ behavior, block: 'start' })
  }

  return (
    <div ref={grid}>
      {Array.from({ length: pageCount }, (_, index) => {
        const page = index + 1
        const start = index * pageSize
        return (
          <div key={page}>
            {page > 1 && (
              <div className={styles.header}>
                <IconButton label={`Ir para a página ${page - 1}`} onClick={() => showPage(page - 1)}>
                  <ArrowUp size={20} />
                </IconButton>
                <h2>Página {page}</h2>
                {page < pageCount && (
                  <IconButton label={`Ir para a página ${page + 1}`} onClick={() => showPage(page + 1)}>
                    <ArrowDown size={20} />
                  </IconButton>
                )}
              </div>
            )}
            <Cards
              products={products.slice(start, pageCount > 1 ? start + pageSize : undefined)}
              renderCard={renderCard}
              isFirst={page === 1}
            />
          </div>
        )
      })}
      {onLoadMore && loadedPages < maxPages && (
        <LoadingMore
          // looks anew after each page: one that brings little or nothing leaves it as near as it was
          key={loadedPages}
          isLoading={loadingMore}
          hasFailed={hasFailedMore}
          // not before all is drawn: its end would seem near
          onLoadMore={products.length === props.products.length ? onLoadMore : undefined}
        />
      )}
    </div>
  )
}

/** A page whose products are the same stays as it is drawn. */
const Cards = memo(
  ({ products, renderCard, isFirst }: Pick<Props<unknown>, 'products' | 'renderCard'> & { isFirst: boolean }) => (
    <ul className={styles.cards}>
      {products.map((product, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a service may list a product twice
        <li key={place}>{renderCard(product, isFirst && place < firstScreenCards)}</li>
      ))}
    </ul>
  ),
  ({ products }, after) =>
    products.length === after.products.length && products.every((product, place) => product === after.products[place]),
)
