import type { ReactNode } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import styles from './SideBySide.module.css'

/** A product's picture with what is said about it on its right. */
export function SideBySide({ image, children }: { image: string; children: ReactNode }) {
  return (
    <div className={styles.product}>
      <ProductImage src={image} alt="" className={styles.picture} />
      <div className={styles.text}>{children}</div>
    </div>
  )
}
