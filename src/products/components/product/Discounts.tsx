/*
 * Lists the quantity discounts as buttons in a carousel and marks the one that covers the selected
 * quantity. A tap changes the quantity through the controller, and the mark follows from there, so
 * no selection is stored here.
 */
import { Check } from 'lucide-react'
import { Amount } from '#/core/components/Amount'
import { Carousel } from '#/core/components/Carousel'
import { setQuantityAndLoadPrice, showLimitDialog } from '#/products/controllers/product/changeQuantity'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Block } from './Block'
import styles from './Discounts.module.css'

/** The lower prices per unit for larger quantities. A tap on a price selects the smallest quantity for it. */
export function Discounts({ controller }: { controller: ProductDetailController }) {
  const { product, quantity, allowedQuantity } = controller

  // A quantity above the allowed one only opens the limit dialog and leaves the selection as it
  // is. Tapping the quantity that is already selected does nothing, which avoids loading the same
  // price again.
  function selectQuantity(newQuantity: number) {
    if (newQuantity > allowedQuantity) void showLimitDialog()
    else if (newQuantity !== quantity) void setQuantityAndLoadPrice(controller, newQuantity)
  }

  return (
    <Block heading="Leve mais pague menos">
      <div className={styles.bands}>
        <Carousel label="Descontos por quantidade" slideWidth={142} gap={16} inset={16}>
          {product?.discounts.map(({ qtdeInicio, qtdeFim, precoAVista, percentualDesconto }) => {
            // Both ends belong to the range: for 5 to 9, the quantities 5 and 9 are current and 10
            // is not. The mark therefore also shows for quantities between the starting points.
            const isCurrent = qtdeInicio <= quantity && quantity <= qtdeFim
            return (
              <button
                key={qtdeInicio}
                type="button"
                aria-current={isCurrent || undefined}
                onClick={() => selectQuantity(qtdeInicio)}
              >
                <span>compre {qtdeInicio} por</span>
                <span className={styles.price}>
                  <Amount value={precoAVista} />
                </span>
                <span>cada{percentualDesconto > 0 && <b> ({formatPercent(percentualDesconto)}% OFF)</b>}</span>
                {isCurrent && <Check className={styles.badge} strokeWidth={4} aria-hidden />}
              </button>
            )
          })}
        </Carousel>
      </div>
    </Block>
  )
}

/**
 * Whole rates stay as they are and others get two decimals: 10 gives 10, 12.5 gives "12.50".
 */
const formatPercent = (rate: number) => (Number.isInteger(rate) ? rate : rate.toFixed(2))
