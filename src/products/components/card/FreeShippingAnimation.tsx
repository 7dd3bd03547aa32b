import { Truck } from 'lucide-react'
import styles from './FreeShippingAnimation.module.css'

/** Says in turn that the delivery is free, and where. */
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
