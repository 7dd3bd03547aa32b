/*
 * Draws the row that opens the description page and passes it the loaded product.
 */
import { FileText } from 'lucide-react'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { push } from '#/routes/stack'
import { LinkRow } from './Block'
import styles from './DescriptionProductDetail.module.css'

export function DescriptionProductDetail({ product }: { product: ProductDetailModel }) {
  // Both conditions are needed: a product that is only sold out, or only out of line, keeps its
  // description.
  const isDiscontinued = product.isSoldOut && product.outOfLine
  if (isDiscontinued) return null
  return (
    <div className={styles.description}>
      <LinkRow icon={<FileText size={22} aria-hidden />} onClick={() => push('DescriptionproductPage', { product })}>
        Descrição do produto
      </LinkRow>
    </div>
  )
}
