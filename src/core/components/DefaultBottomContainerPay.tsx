import type { ReactNode } from 'react'
import styles from './DefaultBottomContainerPay.module.css'

/** The panel at the foot of the checkout's pages. */
export const DefaultBottomContainerPay = ({ children }: { children: ReactNode }) => (
  <section className={styles.bar} aria-label="Resumo">
    {children}
  </section>
)
