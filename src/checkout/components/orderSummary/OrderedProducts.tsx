/*
 * Renders the products of an order as a plain list, each with its image, quantity and, on request,
 * its price.
 */
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { formatMoney } from '#/core/utils/money'
import { OrderedProduct } from '../orders/OrderedProduct'
import styles from './OrderedProducts.module.css'

type Props = {
  products: ItensProductResumeOrderModel[]
  /**
   * If this is left out, the price passed on is undefined and `value` isn't formatted at all.
   */
  hasPrices?: boolean
}

/**
 * An empty title falls back to the product's id, as a missing one does.
 */
export const OrderedProducts = ({ products, hasPrices }: Props) => (
  <ul className={styles.products}>
    {products.map(({ productId, title, image, quantity, value }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a product may be listed twice, and the list never changes
      <li key={index}>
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
