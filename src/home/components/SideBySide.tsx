import type { ReactNode } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import styles from './SideBySide.module.css'

/** The picture of a product, with its texts on the right. */
export function SideBySide({ image, children }: { image: string; children: ReactNode }) {
  return (
    <div className={styles.product}>
      <ProductImage src={image} alt="" className={styles.picture} />
      <div className={styles.text}>{children}</div>
    </div>
  )
}
