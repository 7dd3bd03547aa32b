import { type ReactNode, useId } from 'react'
import styles from './ChoiceCard.module.css'

type Props = {
  /** Cards with the same name form a group, in which only one can be chosen. */
  name: string
  isChosen: boolean
  onChoose: () => unknown
  /**
   * Runs after a tap on the card that is already chosen, because `onChoose` doesn't run then. If a choice closes the page, close
   * it here too: the customer has decided to keep the old choice.
   */
  onChooseAgain?: () => unknown
  disabled?: boolean
  /** The first lines of the option. If given, screen readers read only them as the option's name, not all of its content. */
  head?: ReactNode
  /** The content of the option. A tap on it chooses the option, except a tap on a button inside. */
  children: ReactNode
}

/** One option of a choice, for example an address, a delivery or a way to pay. */
export function ChoiceCard({ name, isChosen, onChoose, onChooseAgain, disabled, head, children }: Props) {
  const id = useId()
  return (
    <label className={styles.card}>
      <input
        type="radio"
        name={name}
        aria-labelledby={head ? id : undefined}
        checked={isChosen}
        disabled={disabled}
        onClick={() => {
          if (isChosen) void onChooseAgain?.()
        }}
        onChange={() => void onChoose()}
      />
      <span className={styles.content}>
        {head && <span id={id}>{head}</span>}
        {children}
      </span>
    </label>
  )
}
