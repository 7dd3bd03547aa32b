import { Truck } from 'lucide-react'
import { ProductImage } from '#/core/components/ProductImage'
import { money } from '#/core/utils/money'
import { Card, Name } from '#/products/components/card/Card'
import type { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import styles from './CardProductPPL.module.css'

type Props = {
  product: PPLProductModel
  isFirst: boolean
  onOpen: () => void
}

/** A product with its regular and its exclusive price. */
export function CardProductPPL({ product, isFirst, onOpen }: Props) {
  const price = money(product.discountPrice)
  return (
    <Card>
      <div className={styles.picture}>
        <ProductImage src={product.image} alt="" ratio={1.1} isFirst={isFirst} />
      </div>
      <div className={styles.text}>
        <Name className={styles.name} onOpen={onOpen}>
          {product.title}
        </Name>
        <p className={styles.old}>
          De: <s>{money(product.originalPrice)}</s>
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
