/*
 * Shows the quantity between a button for less and one for more. It holds no number of its own:
 * the buttons hand the controller to the functions that change it.
 */
import { Minus, Plus } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import { lessProduct, moreProduct } from '#/products/controllers/product/changeQuantity'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import styles from './QuantityStepper.module.css'

/**
 * The lower limit here is 1. Adding needs a loaded product, and this component sets no upper
 * limit.
 */
export const QuantityStepper = ({ controller }: { controller: ProductDetailController }) => (
  <div className={styles.stepper}>
    <IconButton label="Diminuir a quantidade" disabled={controller.quantity <= 1} onClick={() => void lessProduct(controller)}>
      <Minus size={20} />
    </IconButton>
    <output aria-label="Quantidade">{controller.quantity}</output>
    <IconButton label="Aumentar a quantidade" disabled={!controller.product} onClick={() => void moreProduct(controller)}>
      <Plus size={20} />
    </IconButton>
  </div>
)
