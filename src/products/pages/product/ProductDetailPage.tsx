import { Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { NetworkGate } from '#/core/components/NetworkGate'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { Unseen } from '#/products/components/home/WhenNear'
import { BottomBuyProductDetail } from '#/products/components/product/BottomBuyProductDetail'
import { BuyProduct } from '#/products/components/product/BuyProduct'
import { BuyTogether } from '#/products/components/product/BuyTogether'
import { CartProductDetail } from '#/products/components/product/CartProductDetail'
import { DescriptionProductDetail } from '#/products/components/product/DescriptionProductDetail'
import { Discounts } from '#/products/components/product/Discounts'
import { EndedOffer } from '#/products/components/product/EndedOffer'
import { LateBlock } from '#/products/components/product/LateBlock'
import { ProductCardInfo } from '#/products/components/product/ProductCardInfo'
import { ProductNotFound } from '#/products/components/product/ProductNotFound'
import { fetchProduct, openPage } from '#/products/controllers/product/fetchProduct'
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

export function ProductDetailPage({ card, ...opening }: Props) {
  const controller = useController(() => openPage(opening))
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
        <NetworkGate
          of={{ value: hasContent || undefined, isLoading, failure, load: () => fetchProduct(controller) }}
          failing="Não foi possível carregar o produto"
          skeleton={<Waiting />}
        >
          {() =>
            product || isExpected ? (
              <Blocks controller={controller} card={card} onBuyingSight={setBuyingInSight} />
            ) : controller.unavailable ? (
              <LateBlock name="ProductUnavailable" controller={controller} />
            ) : (
              <ProductNotFound />
            )
          }
        </NetworkGate>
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
  onBuyingSight: (isInSight: boolean) => void
}

function Blocks({ controller, card, onBuyingSight }: BlocksProps) {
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
          {isInStock && <BuyProduct controller={controller} onSight={onBuyingSight} />}
          {isInStock && <LateBlock name="AffiliateSharing" controller={controller} />}
          {product.stock <= 0 &&
            (product.outOfLine ? (
              <LateBlock name="OutOfLineBlock" controller={controller} />
            ) : (
              <LateBlock name="OutOfStockBlock" controller={controller} />
            ))}
          {isInStock && <LateBlock name="FreightSimulation" controller={controller} />}
          <DescriptionProductDetail product={product} />
          {isInStock && controller.showAttendant && (
            <Unseen gap={12}>
              <LateBlock name="SpecialistContact" controller={controller} />
            </Unseen>
          )}
          {isInStock && controller.buyTogetherItems.length > 0 && (
            <Unseen gap={12}>
              <BuyTogether controller={controller} />
            </Unseen>
          )}
          <section ref={ratings} tabIndex={-1} aria-label="Avaliações">
            <LateBlock name="RatingsSection" controller={controller} />
          </section>
        </>
      )}
    </div>
  )
}

/** The outline of a product that nothing is known of yet. */
const Waiting = () => (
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
