/*
 * Draws the fixed purchase bar from two sources: the loaded product if there is one, otherwise the
 * card the customer tapped. The price, the purchase and the analytics report follow that order, so
 * the bar can be used before loading ends. The instalment text needs the product and appears only
 * with it.
 */
import { Amount } from '#/core/components/Amount'
import { findLongestInterestFreePlan } from '#/core/models/InstallmentsModel'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { formatMoney } from '#/core/utils/money'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './BottomBuyProductDetail.module.css'
import { BuyButton } from './BuyButton'
import { getInterestFreeText } from './PriceProduct'
import { QuantityStepper } from './QuantityStepper'

type Props = {
  controller: ProductDetailController
  /** The tapped card. Its price is shown until the product is loaded. */
  card?: ProductCardModel
  /**
   * When false, the bar stays rendered but becomes `inert`, so it takes neither taps nor keyboard
   * focus.
   */
  isShown: boolean
}

/** The bar at the bottom of the product page, with the price and the button "Comprar". */
export function BottomBuyProductDetail({ controller, card, isShown }: Props) {
  const { product } = controller

  // Runs on every tap, also on those that add nothing because the button is busy. With neither
  // product nor card there is nothing to report.
  function trackBuyTap() {
    // Looked up at each tap and called without its object, so `addProductInsiderToCart` must not
    // use `this`.
    const { addProductInsiderToCart: reportAddToCart } = InsiderEvents
    if (product) {
      const { images, title, productId, value } = product
      reportAddToCart(images[0] ?? '', title, String(productId), value)
    } else if (card) {
      reportAddToCart(card.image, card.name, String(card.code), card.billetPrice)
    }
  }

  return (
    <div className={styles.place} data-is-low>
      <div className={styles.bar} inert={!isShown}>
        <div className={styles.line}>
          <QuantityStepper controller={controller} />
          <div className={styles.prices}>
            <p className={styles.cash}>
              <Amount value={product?.value ?? card?.billetPrice ?? 0} />
            </p>
            {product && <Instalments product={product} />}
          </div>
        </div>
        <BuyButton controller={controller} cardPrice={card?.billetPrice} onTap={trackBuyTap} />
      </div>
    </div>
  )
}

/**
 * With a `value` of 90 and an `interestFreeSalePrice` of 100, the text names the 100 first and
 * then the instalments. If both are 100, that first line is left out and "em até" moves in front
 * of the count. The interest-free text is skipped for `isPma` products; for others it describes
 * the longest interest-free plan, or the last plan in the list if none is found.
 */
function Instalments({ product }: { product: ProductDetailModel }) {
  const { value, isPma, installments, interestFreeSalePrice, interestFreeInstallmentPaymentQuantity: count } = product
  const isSamePrice = value === interestFreeSalePrice
  return (
    <>
      {!isSamePrice && <p>ou {formatMoney(interestFreeSalePrice)} à prazo em até</p>}
      <p>
        {isSamePrice && 'em até'}
        <b>
          {' '}
          {count}x de {formatMoney(product.interestFreeInstallmentAmount)}
        </b>
        {!isPma && getInterestFreeText(findLongestInterestFreePlan(installments) ?? installments.at(-1))}
      </p>
    </>
  )
}
