import { type ReactNode, useId } from 'react'
import styles from './ChoiceCard.module.css'

type Props = {
  /** The same for all cards of one choice. */
  name: string
  isChosen: boolean
  onChoose: () => unknown
  /** A tap on the chosen one: where a choice leads on, this is how to keep it. */
  onKeep?: () => unknown
  disabled?: boolean
  /** Its first lines, where all that stands on the card would be too long a name to be read out. */
  head?: ReactNode
  /** Taps anywhere on it choose; buttons inside keep their own. */
  children: ReactNode
}

/** One of several: an address, a delivery, a way to pay. */
export function ChoiceCard({ name, isChosen, onChoose, onKeep, disabled, head, children }: Props) {
  const id = useId()
  return (
    <label className={styles.card}>
      <input
        type="radio"
        name={name}
        aria-labelledby={head ? id : undefined}
        checked={isChosen}
        disabled={disabled}
        onClick={() => isChosen && void onKeep?.()}
        onChange={() => void onChoose()}
      />
      <span className={styles.content}>
        {head && <span id={id}>{head}</span>}
        {children}
      </span>
    </label>
  )
}
