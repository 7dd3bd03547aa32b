import { Star } from 'lucide-react'
import { formatDecimal, formatPoints } from '#/core/utils/money'
import { push } from '#/routes/stack'
import styles from './RateProduct.module.css'

type Props = {
  /** A product, or the record of one that is gone. */
  product: { productId: number; amountOfEvaluation: number; totalRating: number }
  /** Leads to what others say. */
  onRatingTap?: () => void
}

/** What customers think of a product, in one line; without ratings an invitation to be the first. */
export function RateProduct({ product: { productId, amountOfEvaluation, totalRating }, onRatingTap }: Props) {
  const isRated = totalRating > 0
  const score = amountOfEvaluation > 0 ? formatDecimal(amountOfEvaluation) : 0
  return (
    <button
      type="button"
      className={styles.rate}
      data-rated={isRated}
      aria-label={
        isRated ? `Nota ${score} de 5, ${formatPoints(totalRating)} ${totalRating > 1 ? 'avaliações' : 'avaliação'}` : undefined
      }
      onClick={() => (isRated ? onRatingTap?.() : void push('MyAssessmentsPage', { productId }))}
    >
      <Star size={16} aria-hidden />
      {isRated ? (
        <>
          <b>{score}</b> ({formatPoints(totalRating)})
        </>
      ) : (
        'Avalie este produto!'
      )}
    </button>
  )
}
