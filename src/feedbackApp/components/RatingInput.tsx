/*
 * Draws a controlled group of radio buttons: the parent holds the rating and must pass the new one
 * back after `onChange`. With 0, no button is checked.
 */
import { Angry, Frown, Laugh, Meh, Smile } from 'lucide-react'
import { type CSSProperties, useId } from 'react'
import styles from './RatingInput.module.css'

/**
 * The order is the scale: a face's rating is its index plus 1, so "Gostei" at index 3 reports 4.
 */
const faces = [
  { Icon: Angry, label: 'Odiei', colour: 'var(--red)' },
  { Icon: Frown, label: 'Não gostei', colour: 'var(--primary-text)' },
  { Icon: Meh, label: 'Neutra', colour: 'var(--blue)' },
  { Icon: Smile, label: 'Gostei', colour: 'var(--green)' },
  { Icon: Laugh, label: 'Amei', colour: 'var(--green)' },
]

/** Lets the customer choose a rating from 1 to 5, shown as faces. 0 means that none is chosen yet. */
export function RatingInput({ rating, onChange }: { rating: number; onChange: (rating: number) => void }) {
  // The shared name makes the buttons one group, separate from any other `RatingInput` on the
  // page.
  const name = useId()
  return (
    <fieldset className={styles.faces} data-is-chosen={!!rating}>
      <legend className="sr-only">Sua nota</legend>
      {faces.map(({ Icon, label, colour }, index) => (
        <label key={label} style={{ '--face': colour } as CSSProperties}>
          <input type="radio" name={name} checked={rating === index + 1} onChange={() => onChange(index + 1)} />
          <Icon size={40} aria-hidden />
          {label}
        </label>
      ))}
    </fieldset>
  )
}
