import { Star } from 'lucide-react'
import { useId } from 'react'
import styles from './StarsForm.module.css'

type Props = {
  /** Tells screen readers what the stars are for. */
  label: string
  /** From 1 to 5, or 0 while nothing is chosen. */
  stars: number
  /** True after the customer has tried to send the form without stars. The focus then moves to the stars. */
  isFaulty?: boolean
  onChange?: (stars: number) => void
}

export function StarsForm({ label, stars, isFaulty, onChange }: Props) {
  const name = useId()
  return (
    <fieldset className={styles.stars} data-faulty={isFaulty}>
      <legend className="sr-only">{label}</legend>
      {[1, 2, 3, 4, 5].map(star => (
        <label key={star} data-lit={star <= stars}>
          <input
            type="radio"
            name={name}
            aria-label={`${star} ${star === 1 ? 'estrela' : 'estrelas'}`}
            checked={star === stars}
            onChange={() => onChange?.(star)}
          />
          <Star size={28} aria-hidden />
        </label>
      ))}
    </fieldset>
  )
}
