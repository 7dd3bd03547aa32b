/*
 * Draws one product of an order: its picture, then its name, a line with the quantity and the
 * optional price, and below them whatever the caller nests. The picture's alternative text is
 * empty because the name stands beside it.
 */
import type { ReactNode } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import styles from './OrderedProduct.module.css'

type Props = {
  name: ReactNode
  image: string
  quantity: ReactNode
  price?: ReactNode
  children?: ReactNode
}

export const OrderedProduct = ({ name, image, quantity, price, children }: Props) => (
  <span className={styles.product}>
    <ProductImage className={styles.picture} src={image} alt="" />
    <span className={styles.texts}>
      <span className={styles.name}>{name}</span>
      <span className={styles.facts}>
        <span>{quantity}</span>
        {price && <span>{price}</span>}
      </span>
      {children}
    </span>
  </span>
)
