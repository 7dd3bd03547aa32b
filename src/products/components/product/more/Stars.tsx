import { Star } from 'lucide-react'
import { formatDecimal } from '#/core/utils/money'
import styles from './Stars.module.css'

type Props = {
  /** From 0 to 5. */
  score: number
  size: number
}

/** Five stars, filled up to the score. With a score of 3.5, the fourth star is half filled. */
export const Stars = ({ score, size }: Props) => (
  <span role="img" aria-label={`${formatDecimal(score)} de 5 estrelas`} className={styles.stars}>
    {[0, 1, 2, 3, 4].map(position => (
      <span key={position}>
        <Star size={size} />
        <span className={styles.lit} style={{ width: `${Math.min(1, Math.max(0, score - position)) * 100}%` }}>
          <Star size={size} />
        </span>
      </span>
    ))}
  </span>
)
