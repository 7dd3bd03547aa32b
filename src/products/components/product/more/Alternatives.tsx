import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Skeleton } from '#/core/components/Skeleton'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { BottomSimilarStockProductDetail } from './BottomSimilarStockProductDetail'
import { SimilarProductStockOutOfLine } from './SimilarProductStockOutOfLine'
import { SimilarProducts } from './SimilarProducts'

type Props = {
  similarProduct?: SimilarProductModel
  /** Undefined while they are loading. A skeleton then keeps their place. */
  similarProducts?: SimilarProductModel[]
  onOpenSimilar: (similar: SimilarProductModel) => void
}

/** The products that the store recommends instead of one that can't be bought: first a big one, then a row of others. */
export const Alternatives = ({ similarProduct, similarProducts, onOpenSimilar }: Props) => (
  <>
    {similarProduct && <MainAlternative similarProduct={similarProduct} />}
    {!similarProducts && <Skeleton height={314} />}
    {!!similarProducts?.length && <SimilarProducts similarProducts={similarProducts} onOpen={onOpenSimilar} />}
  </>
)

/**
 * The main alternative to a product that can't be bought. While its button "Ver produto" is out of sight, a bar at the bottom of
 * the page shows the alternative and the button.
 */
function MainAlternative({ similarProduct }: { similarProduct: SimilarProductModel }) {
  const button = useRef<HTMLDivElement>(null)
  const [page, setPage] = useState<Element | null>(null)
  const [isButtonVisible, setButtonVisible] = useState(true)

  useEffect(() => {
    const page = button.current!.closest('[data-page]')
    setPage(page)
    const observer = new IntersectionObserver(entries => setButtonVisible(entries.at(-1)!.isIntersecting), {
      root: page,
      rootMargin: '-56px 0px 0px',
      threshold: 1,
    })
    observer.observe(button.current!)
    return () => observer.disconnect()
  }, [])

  return (
    <>
      <SimilarProductStockOutOfLine similarProduct={similarProduct} ref={button} />
      {page && createPortal(<BottomSimilarStockProductDetail similarProduct={similarProduct} isShown={!isButtonVisible} />, page)}
    </>
  )
}
