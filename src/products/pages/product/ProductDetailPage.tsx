/*
 * Shows one product: first from the tapped card, if there is one, then from the loaded data. The
 * page gets its controller once and works out from product, card, isLoading and failure what fills
 * the screen: the blocks, a skeleton, a failure text or a notice that the product can't be shown.
 * The same controller goes down to the blocks and the bottom bar, so they read one shared state.
 * The buy button among the blocks reports its visibility back up, and the page uses that to decide
 * whether the bottom bar is shown.
 */
import { Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { IconButton } from '#/core/components/IconButton'
import { ShowWithoutLayoutShift } from '#/core/components/ShowWhenNear'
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
import { createControllerAndLoadProduct, fetchProduct } from '#/products/controllers/product/fetchProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { usePageTitle } from '#/routes/PageStack'
import { push } from '#/routes/stack'
import styles from './ProductDetailPage.module.css'
import type { ProductPages } from './table'

export function ProductDetailPage({ card, ...params }: ProductPages['ProductDetailPage']) {
  // The card is split off in the signature, so the controller is made only from the parameters
  // that identify the product and its offer.
  const controller = useController(() => createControllerAndLoadProduct(params))
  const [isBuyButtonVisible, setBuyButtonVisible] = useState(false)
  const { product, isInStock, isLoading, failure } = controller
  usePageTitle(product?.title ?? card?.name)
  // The empty dependency list makes this run once, after the first render. The names have to be
  // keys of the dialog table.
  useEffect(() => preloadDialogsWhenIdle('BottomAddedToCart', 'VoltageDialog', 'CartNoticeDialog'), [])
  // The card stands in for the product during loading and after a failure. Once loading has ended
  // with neither a product nor a failure, it must go, or the page would still present a product
  // that the service didn't deliver.
  const isCardShown = !product && !!card && (isLoading || !!failure)
  // The loaded product overrules the card: if the card says inStock but the product arrives with
  // isInStock false, the bottom bar goes away.
  const isBuyable = product ? isInStock : isCardShown && card.inStock
  // This relies on isLoading being true before the first answer. Otherwise the notice for a
  // missing product would flash up at the start.
  const isKnownToBeMissing = !product && !isLoading && !failure
  // Passed to AsyncContent as its value, with false turned into undefined. Without a card it is
  // false during loading and after a failure, the cases for the skeleton and the failure text. It
  // is true for a missing product, so that the children can render the notice.
  const hasContent = !!product || !!card || isKnownToBeMissing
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
          {() => {
            if (product || isCardShown) {
              return <Blocks controller={controller} card={card} onBuyButtonVisibility={setBuyButtonVisible} />
            }
            if (controller.unavailable) return <LazyBlock name="ProductUnavailable" controller={controller} />
            return <ProductNotFound />
          }}
        </AsyncContent>
      </main>
      {isBuyable && (
        <BottomBuyProductDetail
          controller={controller}
          card={card}
          isShown={!isBuyButtonVisible && !controller.isCartSheetOpen}
        />
      )}
    </>
  )
}

type BlocksProps = {
  controller: ProductDetailController
  card?: ProductCardModel
  /**
   * Receives true when the buy button inside the blocks comes into view, and the page then hides
   * the bottom bar.
   */
  onBuyButtonVisibility: (isVisible: boolean) => void
}

/**
 * Until the product is there, only ProductCardInfo is rendered, from the card. The other blocks
 * read the product, so they stay behind the check for it.
 */
function Blocks({ controller, card, onBuyButtonVisibility }: BlocksProps) {
  const { product, isInStock } = controller
  const ratings = useRef<HTMLElement>(null)

  function scrollToRatings() {
    // A smooth scroll would stop too early if a part above the ratings was loaded meanwhile.
    ratings.current?.scrollIntoView()
    // The negative tabIndex lets the section take focus by script without being a tab stop.
    // Keyboard users then go on from the ratings, and preventScroll keeps the position that the
    // jump has just set.
    ratings.current?.focus({ preventScroll: true })
  }

  return (
    <div className={styles.blocks}>
      {product && controller.outletExpired && <EndedOffer product={product} />}
      <ProductCardInfo controller={controller} card={card} onRatingTap={scrollToRatings} />
      {product && (
        <>
          {isInStock && product.discounts.length > 0 && <Discounts controller={controller} />}
          {isInStock && <BuyProduct controller={controller} onButtonVisibility={onBuyButtonVisibility} />}
          {isInStock && <LazyBlock name="AffiliateSharing" controller={controller} />}
          {product.isSoldOut && (
            <LazyBlock name={product.outOfLine ? 'OutOfLineBlock' : 'OutOfStockBlock'} controller={controller} />
          )}
          {isInStock && <LazyBlock name="FreightSimulation" controller={controller} />}
          <DescriptionProductDetail product={product} />
          {isInStock && controller.showAttendant && (
            <ShowWithoutLayoutShift gap={12}>
              <LazyBlock name="SpecialistContact" controller={controller} />
            </ShowWithoutLayoutShift>
          )}
          {isInStock && controller.buyTogetherItems.length > 0 && (
            <ShowWithoutLayoutShift gap={12}>
              <BuyTogether controller={controller} />
            </ShowWithoutLayoutShift>
          )}
          <section ref={ratings} tabIndex={-1} aria-label="Avaliações">
            <LazyBlock name="RatingsSection" controller={controller} />
          </section>
        </>
      )}
    </div>
  )
}

/** Shown while the product is loading. If the customer has tapped a product card, the page shows the card's data instead. */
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
