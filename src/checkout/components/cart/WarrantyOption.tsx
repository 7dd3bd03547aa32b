import type { ReactNode } from 'react'
import styles from './WarrantyOption.module.css'

type Props = {
  /** The same for all options of a product. */
  name: string
  isChosen: boolean
  onChoose: () => void
  children: ReactNode
}

export const WarrantyOption = ({ name, isChosen, onChoose, children }: Props) => (
  <label className={styles.option} data-chosen={isChosen}>
    <input type="radio" name={name} checked={isChosen} onChange={onChoose} />
    {children}
  </label>
)
