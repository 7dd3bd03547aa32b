import { Minus, Plus } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './QuantityStepper.module.css'

export const QuantityStepper = ({
  controller: { product, quantity, moreProduct, lessProduct },
}: {
  controller: ProductDetailController
}) => (
  <div className={styles.stepper}>
    <IconButton label="Diminuir a quantidade" disabled={quantity <= 1} onClick={() => void lessProduct()}>
      <Minus size={20} />
    </IconButton>
    <output aria-label="Quantidade">{quantity}</output>
    <IconButton label="Aumentar a quantidade" disabled={!product} onClick={() => void moreProduct()}>
      <Plus size={20} />
    </IconButton>
  </div>
)
