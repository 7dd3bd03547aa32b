import { Truck } from 'lucide-react'
import styles from './FreeShippingAnimation.module.css'

/** A strip that shows "FRETE GRÁTIS" (free delivery) and `label`, the region, by turns. Without a region, the text stays. */
export function FreeShippingAnimation({ label }: { label: string }) {
  return (
    <p className={styles.strip}>
      <span>
        <Truck size={16} aria-hidden />
        FRETE GRÁTIS
      </span>
      {label && <span>{label.trim().toUpperCase()}</span>}
    </p>
  )
}
