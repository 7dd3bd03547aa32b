import { ShieldCheck } from 'lucide-react'
import { ProductImage } from '#/core/components/ProductImage'
import { money } from '#/core/utils/money'
import { push } from '#/routes/stack'
import type { Iten } from '#/user/models/orders/Iten'
import styles from './DeliveryProductsTab.module.css'

/** What is in a delivery; a tap leads to the product. */
export function DeliveryProductsTab({ items }: { items: Iten[] }) {
  if (!items.length) return <p className={styles.none}>Não há produtos!</p>
  return (
    <ul>
      {items.map(({ productCode, name, image, quantity, price, warranty }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a product may be there twice, and nothing moves
        <li key={i}>
          <button
            type="button"
            className={styles.item}
            onClick={() => void push('ProductDetailPage', { productId: productCode })}
          >
            <ProductImage className={styles.picture} src={image} alt="" />
            <span className={styles.texts}>
              <span className={styles.name}>{name}</span>
              <span className={styles.facts}>
                <span>Quantidade: {quantity}</span>
                <span>Valor: {money(price)}</span>
              </span>
              {warranty && (
                <span className={styles.warranty}>
                  <ShieldCheck size={18} aria-hidden />
                  {warranty.months} meses - {money(warranty.price)}
                </span>
              )}
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}
