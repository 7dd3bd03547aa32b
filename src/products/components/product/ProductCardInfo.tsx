/*
 * Builds the main part of the product page in two stages: from the tapped card at first, then from
 * the loaded product. Both are converted to the same page fields, so the gallery, title and code
 * are drawn by the same elements throughout. Parts that need more than these fields, such as
 * rating, voltage and payment, wait for the product, with placeholders for some of them while it
 * loads. The controller supplies the product, the stock state and the loading state.
 */
import type { ReactNode } from 'react'
import { Skeleton } from '#/core/components/Skeleton'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { push } from '#/routes/stack'
import { ExclusiveOffer } from './ExclusiveOffer'
import { ExpressDelivery } from './ExpressDelivery'
import { Gallery } from './Gallery'
import { LazyBlock } from './LazyBlock'
import { PaymentForm } from './PaymentForm'
import { CardPrice, PriceProduct } from './PriceProduct'
import styles from './ProductCardInfo.module.css'
import { ProductDiscountPromotion } from './ProductDiscountPromotion'
import { ProductWarranties } from './ProductWarranties'
import { cardToPageFields, type ProductPageFields, productToPageFields } from './productPageFields'
import { RateProduct } from './RateProduct'
import { UnavailableNotice } from './UnavailableNotice'
import { VoltageProduct } from './VoltageProduct'

type Props = {
  controller: ProductDetailController
  /** The tapped card. Its data is shown until the product is loaded. */
  card?: ProductCardModel
  /**
   * Handed on to the rating, which calls it only if the product has ratings.
   */
  onRatingTap: () => void
}

/** The main card of the product page: photos, name, price and the options for the purchase. */
export function ProductCardInfo({ controller, card, onRatingTap }: Props) {
  const { product, outletExpired } = controller
  // The loaded product replaces the card entirely; their fields are never mixed.
  const fields = product ? productToPageFields(product) : card && cardToPageFields(card)
  // Without product and card there is nothing to draw. This happens when the page was opened
  // without a card and the product isn't loaded.
  if (!fields) return null
  // Made once but placed in one of two spots: right below the notice if the product is
  // unavailable, otherwise further down among the purchase options. Both spots test
  // `unavailableText`, so the price can't appear twice.
  const price = product ? <PriceProduct controller={controller} product={product} /> : card && <CardPrice card={card} />
  return (
    <section className={styles.info}>
      {outletExpired && <p className={styles.instead}>mas temos esse, talvez você goste!</p>}
      <Gallery controller={controller} fields={fields} />
      <div className={styles.words}>
        {fields.unavailableText && (
          <>
            <UnavailableNotice>{fields.unavailableText}</UnavailableNotice>
            {price}
          </>
        )}
        {fields.isExpress && <ExpressDelivery />}
        {fields.endsToday && <ProductDiscountPromotion />}
        {product && <ExclusiveOffer controller={controller} />}
        <h2 className={styles.title}>
          {fields.title}
          {fields.reference && <span data-expected={!product}> - {fields.reference}</span>}
        </h2>
        <div className={styles.facts}>
          {product ? (
            <RateProduct product={product} onRatingTap={onRatingTap} />
          ) : (
            <span>{controller.isLoading && <Skeleton width={72} height={16} />}</span>
          )}
          <CodeAndBrand fields={fields} />
        </div>
        {product && (
          <PurchaseOptions controller={controller} product={product}>
            {!fields.unavailableText && price}
          </PurchaseOptions>
        )}
        {!product && card && (
          <ProductInfoSkeleton card={card} isLoading={controller.isLoading}>
            {!fields.unavailableText && price}
          </ProductInfoSkeleton>
        )}
      </div>
    </section>
  )
}

/**
 * `children` is the price, or false if it already stands below the notice.
 */
type PurchaseOptionsProps = { controller: ProductDetailController; product: ProductDetailModel; children: ReactNode }

function PurchaseOptions({ controller, product, children }: PurchaseOptionsProps) {
  const { isInStock } = controller
  // Doesn't depend on the stock, so a customer can still switch to another voltage when this one
  // is sold out.
  const comesInVoltages = product.voltages.length > 0
  return (
    <>
      {(isInStock || comesInVoltages) && <hr className={styles.divider} />}
      {comesInVoltages && <VoltageProduct product={product} />}
      {children}
      <div className={styles.foot}>
        {isInStock && <PaymentForm product={product} />}
        {isInStock && product.guarantees.length > 0 && <ProductWarranties controller={controller} />}
        {isInStock && product.eligibleBndes && <LazyBlock name="FinancingCard" controller={controller} />}
        <Seller product={product} />
      </div>
    </>
  )
}

/**
 * Works for card and product alike, as it needs only the page fields. Without a brand the button
 * is disabled, because the search would have nothing to look for.
 */
function CodeAndBrand({ fields: { idSku, nameBrand } }: { fields: ProductPageFields }) {
  return (
    <button
      type="button"
      className={styles.code}
      disabled={!nameBrand}
      onClick={() => void push('SearchPage', { brand: nameBrand })}
    >
      Cod. {idSku} <b>{nameBrand}</b>
    </button>
  )
}

/**
 * A product without `marketplace` is sold by the shop itself, which has no seller page to open.
 * The button then only serves as text.
 */
function Seller({ product: { marketplace } }: { product: ProductDetailModel }) {
  return (
    <button
      type="button"
      className={styles.seller}
      disabled={!marketplace}
      onClick={() => marketplace && void push('SellerPage', { id: marketplace.urlSeller })}
    >
      Vendido e entregue por <b>{marketplace ? marketplace.companyName : 'Torvale'}</b>
    </button>
  )
}

/** Placeholders for the parts of the product that are unknown until it is loaded. */
function ProductInfoSkeleton({ card, isLoading, children }: { card: ProductCardModel; isLoading: boolean; children: ReactNode }) {
  // Guesses from the name whether to keep space for the voltage choice, as the real list comes
  // with the product. "Furadeira 220V" and "Serra 127 v" match; "Motor 1220V" doesn't, because the
  // number must stand alone. If loading ends without a product, the placeholders go and the card's
  // price stays.
  const comesInVoltages = /\b(110|127|220)\s?V\b/i.test(card.name)
  return (
    <>
      <hr className={styles.divider} />
      {isLoading && comesInVoltages && <Skeleton height={72} />}
      {children}
      {isLoading && <Skeleton height={160} />}
    </>
  )
}
