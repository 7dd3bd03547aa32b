/*
 * Lists the products of one delivery, or says that there are none. Each row is a button that opens
 * the product's page, and shows the warranty bought with the product, if there is one.
 */
import { ShieldCheck } from 'lucide-react'
import { formatMoney } from '#/core/utils/money'
import { push } from '#/routes/stack'
import type { Iten } from '#/user/models/orders/Iten'
import styles from './DeliveryProductsTab.module.css'
import { OrderedProduct } from './OrderedProduct'

/**
 * The warranty's price is shown as it comes, not multiplied by the quantity. For two units with a
 * warranty of 12 months, the line therefore ends in "cada", while a single unit shows just the
 * months and the price.
 */
export function DeliveryProductsTab({ items }: { items: Iten[] }) {
  if (!items.length) return <p className={styles.none}>Não há produtos!</p>
  return (
    <ul>
      {items.map(({ productCode, name, image, quantity, price, warranty }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a product may be listed twice, and the list never changes
        <li key={index}>
          <button
            type="button"
            className={styles.item}
            onClick={() => void push('ProductDetailPage', { productId: productCode })}
          >
            <OrderedProduct name={name} image={image} quantity={`Quantidade: ${quantity}`} price={`Valor: ${formatMoney(price)}`}>
              {warranty && (
                <span className={styles.warranty}>
                  <ShieldCheck size={18} aria-hidden />
                  {warranty.months} meses - {formatMoney(warranty.price)}
                  {quantity > 1 && ' cada'}
                </span>
              )}
            </OrderedProduct>
          </button>
        </li>
      ))}
    </ul>
  )
}
