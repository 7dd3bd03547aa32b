import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { formatMoney } from '#/core/utils/money'
import { OrderedProduct } from '../orders/OrderedProduct'
import styles from './OrderedProducts.module.css'

type Props = {
  products: ItensProductResumeOrderModel[]
  hasPrices?: boolean
}

/** What is bought, and how many of each. */
export const OrderedProducts = ({ products, hasPrices }: Props) => (
  <ul className={styles.products}>
    {products.map(({ productId, title, image, quantity, value }, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a product may be there twice, and nothing moves
      <li key={i}>
        <OrderedProduct
          name={title || productId}
          image={image}
          quantity={`Qtd ${quantity}`}
          price={hasPrices && formatMoney(value)}
        />
      </li>
    ))}
  </ul>
)
