import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Skeleton } from '#/core/components/Skeleton'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { BottomSimilarStockProductDetail } from './BottomSimilarStockProductDetail'
import { SimilarProductStockOutOfLine } from './SimilarProductStockOutOfLine'
import { SimilarProducts } from './SimilarProducts'

type Props = {
  similarProduct?: SimilarProductModel
  /** None while they are on their way: their place is kept. */
  similarProducts?: SimilarProductModel[]
  onOpenSimilar: (similar: SimilarProductModel) => void
}

/** What the store has in place of a product that can't be had: one above all, then the others. */
export const Alternatives = ({ similarProduct, similarProducts, onOpenSimilar }: Props) => (
  <>
    {similarProduct && <MainAlternative similarProduct={similarProduct} />}
    {!similarProducts && <Skeleton height={314} />}
    {!!similarProducts?.length && <SimilarProducts similarProducts={similarProducts} onOpen={onOpenSimilar} />}
  </>
)

/** Offered at the foot of the page as long as its own button is out of sight. */
function MainAlternative({ similarProduct }: { similarProduct: SimilarProductModel }) {
  const button = useRef<HTMLDivElement>(null)
  const [page, setPage] = useState<Element | null>(null)
  const [isInSight, setInSight] = useState(true)

  useEffect(() => {
    const page = button.current!.closest('[data-page]')
    setPage(page)
    const observer = new IntersectionObserver(entries => setInSight(entries.at(-1)!.isIntersecting), {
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
      {page && createPortal(<BottomSimilarStockProductDetail similarProduct={similarProduct} isShown={!isInSight} />, page)}
    </>
  )
}
