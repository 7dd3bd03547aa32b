import { Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { IconButton } from '#/core/components/IconButton'
import { ShowWhenOffscreen } from '#/core/components/ShowWhenNear'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { BottomBuyProductDetail } from '#/products/components/product/BottomBuyProductDetail'
import { BuyProduct } from '#/products/components/product/BuyProduct'
import { BuyTogether } from '#/products/components/product/BuyTogether'
import { CartProductDetail } from '#/products/components/product/CartProductDetail'
import { DescriptionProductDetail } from '#/products/components/product/DescriptionProductDetail'
import { Discounts } from '#/products/components/product/Discounts'
import { EndedOffer } from '#/products/components/product/EndedOffer'
import { LazyBlock } from '#/products/components/product/LazyBlock'
import { ProductCardInfo } from '#/products/components/product/ProductCardInfo'
import { ProductNotFound } from '#/products/components/product/ProductNotFound'
import { createProductPage, fetchProduct } from '#/products/controllers/product/fetchProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { preloadDialogs } from '#/routes/dialogs'
import { usePageTitle } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import styles from './ProductDetailPage.module.css'

type Props = {
  /** 0 when the code of an exclusive price stands for the product. */
  productId: number
  pplCode?: string
  partner?: string
  outletExpired?: boolean
  /** What the tapped card knows: shown until the product is there. */
  card?: ProductCardModel
}

export function ProductDetailPage({ card, ...params }: Props) {
  const controller = useController(() => createProductPage(params))
  const [isBuyingInSight, setBuyingInSight] = useState(false)
  const { product, isInStock, isLoading, failure } = controller
  usePageTitle(product?.title ?? card?.name)
  useEffect(() => preloadDialogs('BottomAddedToCart', 'VoltageDialog', 'CartNoticeDialog'), [])
  const isExpected = !!card && (isLoading || !!failure)
  const isBuyable = product ? isInStock : isExpected && card.inStock
  // also that there is no such product
  const hasContent = !!product || !!card || !(isLoading || failure)
  return (
    <>
      <TopBar
        title="Detalhes do Produto"
        actions={
          <>
            <IconButton label="Buscar" onClick={() => void push('SearchPage', {})}>
              <Search size={22} />
            </IconButton>
            <CartProductDetail />
          </>
        }
      />
      <main className={isBuyable ? styles.aboveBar : undefined}>
        <AsyncContent
          loader={{ value: hasContent || undefined, isLoading, failure, load: () => fetchProduct(controller) }}
          failureText="Não foi possível carregar o produto"
          skeleton={<ProductDetailSkeleton />}
        >
          {() =>
            product || isExpected ? (
              <Blocks controller={controller} card={card} onBuyButtonVisibility={setBuyingInSight} />
            ) : controller.unavailable ? (
              <LazyBlock name="ProductUnavailable" controller={controller} />
            ) : (
              <ProductNotFound />
            )
          }
        </AsyncContent>
      </main>
      {isBuyable && (
        <BottomBuyProductDetail controller={controller} card={card} isShown={!isBuyingInSight && !controller.isCartSheetOpen} />
      )}
    </>
  )
}

type BlocksProps = {
  controller: ProductDetailController
  card?: ProductCardModel
  onBuyButtonVisibility: (isInSight: boolean) => void
}

function Blocks({ controller, card, onBuyButtonVisibility }: BlocksProps) {
  const { product, isInStock } = controller
  const ratings = useRef<HTMLElement>(null)

  function showRatings() {
    // at once: what comes above them on a smooth way there would leave the customer short of them
    ratings.current?.scrollIntoView()
    ratings.current?.focus({ preventScroll: true })
  }

  return (
    <div className={styles.blocks}>
      {product && controller.outletExpired && <EndedOffer product={product} />}
      <ProductCardInfo controller={controller} card={card} onRatingTap={showRatings} />
      {product && (
        <>
          {isInStock && product.discounts.length > 0 && <Discounts controller={controller} />}
          {isInStock && <BuyProduct controller={controller} onButtonVisibility={onBuyButtonVisibility} />}
          {isInStock && <LazyBlock name="AffiliateSharing" controller={controller} />}
          {product.stock <= 0 &&
            (product.outOfLine ? (
              <LazyBlock name="OutOfLineBlock" controller={controller} />
            ) : (
              <LazyBlock name="OutOfStockBlock" controller={controller} />
            ))}
          {isInStock && <LazyBlock name="FreightSimulation" controller={controller} />}
          <DescriptionProductDetail product={product} />
          {isInStock && controller.showAttendant && (
            <ShowWhenOffscreen gap={12}>
              <LazyBlock name="SpecialistContact" controller={controller} />
            </ShowWhenOffscreen>
          )}
          {isInStock && controller.buyTogetherItems.length > 0 && (
            <ShowWhenOffscreen gap={12}>
              <BuyTogether controller={controller} />
            </ShowWhenOffscreen>
          )}
          <section ref={ratings} tabIndex={-1} aria-label="Avaliações">
            <LazyBlock name="RatingsSection" controller={controller} />
          </section>
        </>
      )}
    </div>
  )
}

/** The outline of a product that nothing is known of yet. */
const ProductDetailSkeleton = () => (
  <div className={styles.skeleton}>
    <Skeleton height="38dvh" radius={0} />
    <div className={styles.blocks}>
      <Skeleton height={44} />
      <Skeleton height={20} width="60%" />
      <Skeleton height={40} width="45%" />
      <Skeleton height={120} />
    </div>
  </div>
)
