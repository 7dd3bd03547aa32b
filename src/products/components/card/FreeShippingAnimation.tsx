import { Truck } from 'lucide-react'
import styles from './FreeShippingAnimation.module.css'

/** A strip that shows "FRETE GRÁTIS" and `label`, the region where the delivery is free, by turns. */
export function FreeShippingAnimation({ label }: { label: string }) {
  return (
    <p className={styles.strip}>
      <span>
        <Truck size={16} aria-hidden />
        FRETE GRÁTIS
      </span>
      <span>{label.trim().toUpperCase()}</span>
    </p>
  )
}
