import { Truck } from 'lucide-react'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import styles from './FreeShipping.module.css'

type Freight = Pick<ProductHomeModel, 'bitFreteGratis' | 'bitFreteGratisSulSudeste'>

export const hasFreeShipping = ({ bitFreteGratis, bitFreteGratisSulSudeste }: Freight) =>
  bitFreteGratis || bitFreteGratisSulSudeste

/** Where the product is sent without freight. */
export function FreeShipping({ product, isFilled = false }: { product: Freight; isFilled?: boolean }) {
  return (
    <p className={styles.free} data-is-filled={isFilled}>
      <Truck size={16} aria-hidden />
      {product.bitFreteGratis ? 'FRETE GRÁTIS TODO O BRASIL' : 'FRETE GRÁTIS SUL E SUDESTE'}
    </p>
  )
}
