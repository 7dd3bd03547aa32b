import type { ReactNode } from 'react'
import styles from './ChoiceCard.module.css'

type Props = {
  /** The same for all cards of one choice. */
  name: string
  isChosen: boolean
  onChoose: () => unknown
  /** A tap on the chosen one: where a choice leads on, this is how to keep it. */
  onKeep?: () => unknown
  disabled?: boolean
  /** Taps anywhere on it choose; buttons inside keep their own. */
  children: ReactNode
}

/** One of several: an address, a delivery, a way to pay. */
export const ChoiceCard = ({ name, isChosen, onChoose, onKeep, disabled, children }: Props) => (
  <label className={styles.card}>
    <input
      type="radio"
      name={name}
      checked={isChosen}
      disabled={disabled}
      onClick={() => isChosen && void onKeep?.()}
      onChange={() => void onChoose()}
    />
    <span className={styles.content}>{children}</span>
  </label>
)
