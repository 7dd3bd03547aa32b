/*
 * Decides whether a product's delivery is free and draws the strip that says where.
 */
import { Truck } from 'lucide-react'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import styles from './FreeShipping.module.css'

type FreeShippingFlags = Pick<ProductHomeModel, 'bitFreteGratis' | 'bitFreteGratisSulSudeste'>

export const hasFreeShipping = ({ bitFreteGratis, bitFreteGratisSulSudeste }: FreeShippingFlags) =>
  bitFreteGratis || bitFreteGratisSulSudeste

/** Tells in which part of Brazil the delivery of a product is free. */
export function FreeShipping({ product, isFilled = false }: { product: FreeShippingFlags; isFilled?: boolean }) {
  // Check `hasFreeShipping` first: with neither flag set, the strip would still name the South and
  // Southeast. With both set, the whole of Brazil wins.
  return (
    <p className={styles.free} data-is-filled={isFilled}>
      <Truck size={16} aria-hidden />
      {product.bitFreteGratis ? 'FRETE GRÁTIS TODO O BRASIL' : 'FRETE GRÁTIS SUL E SUDESTE'}
    </p>
  )
}
