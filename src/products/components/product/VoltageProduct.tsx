/*
 * Draws one button for each entry of `voltages` and hands a tapped `id` to `openProduct`. It keeps
 * no state of its own: the mark follows from comparing each `id` with the `productId` of the shown
 * product.
 */
import { Check } from 'lucide-react'
import { openProduct } from '#/products/controllers/openProduct'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import styles from './VoltageProduct.module.css'

/** The voltages to choose from. Each voltage is a separate product, so a tap opens that product's page. */
export function VoltageProduct({ product: { voltages, productId } }: { product: ProductDetailModel }) {
  return (
    <div>
      <h3 className={styles.heading}>Tensão</h3>
      <div className={styles.voltages}>
        {voltages.map(({ id, tensao }) => {
          // With `productId` 12 and voltages 11 and 12, only the second button gets the tick and
          // `aria-current`.
          const isCurrent = id === productId
          return (
            <button
              key={id}
              type="button"
              aria-label={`Tensão ${tensao}`}
              aria-current={isCurrent || undefined}
              onClick={() => {
                // Without this check, a tap on the ticked voltage would open the same product
                // again.
                if (!isCurrent) openProduct(id)
              }}
            >
              {tensao}
              {isCurrent && <Check className={styles.badge} strokeWidth={4} aria-hidden />}
            </button>
          )
        })}
      </div>
    </div>
  )
}
