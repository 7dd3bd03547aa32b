/*
 * Puts the title of a choice and its price on one line and exposes the chosen state to the styles
 * through a data attribute. `Price` can also be used without the title.
 */
import type { ReactNode } from 'react'
import { money } from '#/core/utils/money'
import styles from './OptionHead.module.css'

type Props = {
  title: ReactNode
  price: number
  /** What 0 reads as. */
  free?: string
  isChosen: boolean
}

/** The first line of each choice of the delivery step. */
export const OptionHead = ({ title, price, free, isChosen }: Props) => (
  <span className={styles.head} data-is-chosen={isChosen}>
    <b className={styles.title}>{title}</b>
    <Price value={price} free={free} />
  </span>
)

/**
 * Amounts above 0 are formatted as money. For 0 or less, `free` is shown and `data-is-free` is
 * true.
 */
export const Price = ({ value, free = 'Frete Grátis' }: { value: number; free?: string }) => (
  <b className={styles.price} data-is-free={value <= 0}>
    {value > 0 ? money(value) : free}
  </b>
)
