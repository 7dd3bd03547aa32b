import type { ReactNode } from 'react'
import styles from './DefaultBottomContainerPay.module.css'

/** The bar at the bottom of the checkout pages. */
export const DefaultBottomContainerPay = ({ children }: { children: ReactNode }) => (
  <section className={styles.bar} aria-label="Resumo">
    {children}
  </section>
)
