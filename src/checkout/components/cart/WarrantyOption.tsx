import type { ReactNode } from 'react'
import styles from './WarrantyOption.module.css'

type Props = {
  /** The name of the radio buttons. All options of a product share it, so that only one can be chosen. */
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
