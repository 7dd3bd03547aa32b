/*
 * Renders a fixed comparison of having no extended warranty with having 12 or 24 more months of
 * it. There are no props or state: each entry of `benefits` becomes one block with the same three
 * rows.
 */
import { CircleCheck, CircleX } from 'lucide-react'
import styles from './WarrantyComparison.module.css'

/**
 * The marks don't depend on the entry. A benefit added here is shown as missing without the
 * warranty and as included in both plans.
 */
const benefits = [
  <>
    Conserto do produto com peças originais e mão de obra especializada <b>após</b> a garantia do fabricante.
  </>,
  'Tranquilidade e conforto, com atendimento para produtos de grande porte.',
  'Mais tempo de garantia, além da garantia do fabricante.',
]

export const WarrantyComparison = () => (
  <section className={styles.table}>
    <h2>Garantia Estendida KVO</h2>
    {benefits.map((benefit, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
      <div key={index}>
        <p>{benefit}</p>
        <ul>
          <li>
            <CircleX size={20} className={styles.no} aria-label="Não" />
            Sem Garantia Estendida
          </li>
          <li>
            <CircleCheck size={20} className={styles.yes} aria-label="Sim" />+ 12 Meses de Garantia
          </li>
          <li>
            <CircleCheck size={20} className={styles.yes} aria-label="Sim" />+ 24 Meses de Garantia
          </li>
        </ul>
      </div>
    ))}
  </section>
)
