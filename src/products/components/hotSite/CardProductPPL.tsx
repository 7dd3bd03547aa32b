/*
 * Draws one product card for a price offer, with the regular price struck through above the
 * exclusive one. A tap is handed to the caller through `onOpen`, so the card itself neither
 * navigates nor applies the price.
 */
import { Truck } from 'lucide-react'
import { ProductImage } from '#/core/components/ProductImage'
import { formatMoney } from '#/core/utils/money'
import { Card, CardTitle } from '#/products/components/card/Card'
import type { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import styles from './CardProductPPL.module.css'

type Props = {
  product: PPLProductModel
  isFirst: boolean
  onOpen: () => void
}

/** Shows a product's regular and exclusive price (PPL). Customers who open the product from here get the exclusive price. */
export function CardProductPPL({ product, isFirst, onOpen }: Props) {
  // Formatted once and then split by position: the last three characters are set small. A text
  // that ends in "5,90" gives "5" large and ",90" small, so the split relies on a separator
  // followed by exactly two decimals.
  const price = formatMoney(product.discountPrice)
  return (
    <Card>
      <div className={styles.picture}>
        <ProductImage src={product.image} alt="" ratio={1.1} isFirst={isFirst} />
      </div>
      <div className={styles.text}>
        <CardTitle className={styles.name} onOpen={onOpen}>
          {product.title}
        </CardTitle>
        <p className={styles.old}>
          De: <s>{formatMoney(product.originalPrice)}</s>
        </p>
        <p className={styles.price}>
          {price.slice(0, -3)}
          <small>{price.slice(-3)}</small>
        </p>
      </div>
      <p className={styles.ready}>
        <Truck size={16} aria-hidden /> PRONTA ENTREGA
      </p>
    </Card>
  )
}
