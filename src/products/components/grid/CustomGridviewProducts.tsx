import { ArrowDown, ArrowUp } from 'lucide-react'
import { memo, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { IconButton } from '#/core/components/IconButton'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import type { PagedProducts } from '#/core/PagedProducts'
import { preloadPagesWhenIdle } from '#/routes/stack'
import styles from './CustomGridviewProducts.module.css'
import { LoadingMore } from './LoadingMore'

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
    hasFailedMore={list.hasLoadMoreFailed}
  />
)

type Props<Product> = {
  /** All products that are loaded. Give the grid a new `key` for another list, so that it starts at the top. */
  products: Product[]
  /** Draws a product. `isFirst` is true if it is visible without scrolling: its picture should load first. */
  renderCard(product: Product, isFirst: boolean): ReactNode
  loadedPages?: number
  maxPages?: number
  onLoadMore?: () => unknown
  loadingMore?: boolean
  /** True if the next page could not be loaded. The customer can then try again. */
  hasFailedMore?: boolean
}

const pageSize = 20

/** How many cards a phone shows without scrolling. */
const firstScreenCards = 4

/**
 * A grid of products that loads the next page before the customer reaches the end. From the second page on, a bar above each page
 * shows its number, and has buttons that scroll to the page before and after it.
 */
export function CustomGridviewProducts<Product>(props: Props<Product>) {
  const { renderCard, loadedPages = 1, maxPages = 1, onLoadMore, loadingMore = false, hasFailedMore = false } = props
  const products = useItemsInBatches(props.products, firstScreenCards)
  const pageList = useRef<HTMLDivElement>(null)
  const pageCount = loadedPages > 1 ? Math.ceil(products.length / pageSize) : 1

  useLayoutEffect(() => {
    const pageElement = pageList.current!.closest('[data-page]')
    if (pageElement?.scrollTop) pageElement.scrollTop = 0
  }, [])

  // waits a moment before it preloads the product page, so that the visible pictures load first
  useEffect(() => {
    const timer = setTimeout(() => preloadPagesWhenIdle('ProductDetailPage'), 500)
    return () => clearTimeout(timer)
  }, [])

  function scrollToPage(page: number) {
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth'
    pageList.current?.children[page - 1]?.scrollIntoView({ behavior, block: 'start' })
  }

  return (
    <div ref={pageList} className={styles.list}>
      {Array.from({ length: pageCount }, (_, index) => {
        const page = index + 1
        const start = index * pageSize
        return (
          <div key={page}>
            {page > 1 && <PageBar page={page} pageCount={pageCount} onShowPage={scrollToPage} />}
            <Cards
              products={products.slice(start, pageCount > 1 ? start + pageSize : undefined)}
              renderCard={renderCard}
              isFirstPage={page === 1}
            />
          </div>
        )
      })}
      {onLoadMore && loadedPages < maxPages && (
        <LoadingMore
          // `LoadingMore` loads a page when it comes near the screen. After a page with few products, it stays near, and would
          // load nothing more. So the new key creates it again, which loads the next page.
          key={loadedPages}
          isLoading={loadingMore}
          hasFailed={hasFailedMore}
          // Wait until all loaded products are rendered: until then the list is short, and its end comes into view too early.
          onLoadMore={products.length === props.products.length ? onLoadMore : undefined}
        />
      )}
    </div>
  )
}

type PageBarProps = {
  page: number
  pageCount: number
  onShowPage: (page: number) => void
}

const PageBar = ({ page, pageCount, onShowPage }: PageBarProps) => (
  <div className={styles.header}>
    <IconButton label={`Ir para a página ${page - 1}`} onClick={() => onShowPage(page - 1)}>
      <ArrowUp size={20} />
    </IconButton>
    <h2>Página {page}</h2>
    {page < pageCount && (
      <IconButton label={`Ir para a página ${page + 1}`} onClick={() => onShowPage(page + 1)}>
        <ArrowDown size={20} />
      </IconButton>
    )}
  </div>
)

/** One page of the list. It is drawn again only if its products have changed. */
const Cards = memo(
  ({ products, renderCard, isFirstPage }: Pick<Props<unknown>, 'products' | 'renderCard'> & { isFirstPage: boolean }) => (
    <ul className={styles.cards}>
      {products.map((product, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a service may list a product twice
        <li key={position}>{renderCard(product, isFirstPage && position < firstScreenCards)}</li>
      ))}
    </ul>
  ),
  ({ products: before }, { products: after }) =>
    before.length === after.length && before.every((product, position) => product === after[position]),
)
