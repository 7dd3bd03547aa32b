import { TimerOff } from 'lucide-react'
import { ProductImage } from '#/core/components/ProductImage'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { Block } from './Block'
import styles from './EndedOffer.module.css'

/** Tells the customer that the outlet offer has ended. The product follows below, at its regular price. */
export const EndedOffer = ({ product }: { product: ProductDetailModel }) => (
  <Block className={styles.ended}>
    <div className={styles.picture}>
      <ProductImage src={product.images[0]} alt="" />
    </div>
    <div>
      <p className={styles.title}>{product.title}</p>
      <p className={styles.label}>
        <TimerOff size={18} aria-hidden />
        Oferta encerrada
      </p>
    </div>
  </Block>
)
