import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { ProductImage } from '#/core/components/ProductImage'
import { money } from '#/core/utils/money'
import styles from './OrderedProducts.module.css'

type Props = {
  products: ItensProductResumeOrderModel[]
  hasPrices?: boolean
}

/** What is bought, and how many of each. */
export const OrderedProducts = ({ products, hasPrices = false }: Props) => (
  <ul className={styles.products}>
    {products.map(({ productId, title, image, quantity, value }, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a product may be there twice, and nothing moves
      <li key={i} className={styles.product}>
        <ProductImage className={styles.picture} src={image} alt="" />
        <div className={styles.texts}>
          <p className={styles.name}>{title || productId}</p>
          <p className={styles.facts}>
            <span>Qtd {quantity}</span>
            {hasPrices && <span>{money(value)}</span>}
          </p>
        </div>
      </li>
    ))}
  </ul>
)
