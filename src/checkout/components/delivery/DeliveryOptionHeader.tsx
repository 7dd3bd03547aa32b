/*
 * Renders the head of a delivery choice, with its title on one side and its price on the other.
 * `Price` is exported as well, so that a single delivery inside a card shows its cost in the same
 * way.
 */
import type { ReactNode } from 'react'
import { formatMoney } from '#/core/utils/money'
import styles from './DeliveryOptionHeader.module.css'

type Props = {
  title: ReactNode
  price: number
  /** Shown instead of a price of 0. */
  freeText?: string
  isChosen: boolean
}

export const DeliveryOptionHeader = ({ title, price, freeText, isChosen }: Props) => (
  <span className={styles.head} data-is-chosen={isChosen}>
    <b className={styles.title}>{title}</b>
    <Price value={price} freeText={freeText} />
  </span>
)

/**
 * The text and `data-is-free` switch at the same limit: 0 gives `freeText` and true, 15 gives the
 * formatted amount and false.
 */
export const Price = ({ value, freeText = 'Frete Grátis' }: { value: number; freeText?: string }) => (
  <b className={styles.price} data-is-free={value <= 0}>
    {value > 0 ? formatMoney(value) : freeText}
  </b>
)
