import { Star } from 'lucide-react'
import { useId } from 'react'
import styles from './StarsForm.module.css'

type Props = {
  /** What the stars are for, for those who can't see it. */
  label: string
  /** 1 to 5; 0 for none yet. */
  stars: number
  /** They are missing, as their page says. */
  isFaulty?: boolean
  onChange?: (stars: number) => void
}

/** The choice of one to five stars. */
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
