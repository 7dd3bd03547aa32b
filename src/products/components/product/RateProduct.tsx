import { Star } from 'lucide-react'
import { formatDecimal, formatPoints } from '#/core/utils/money'
import { push } from '#/routes/stack'
import styles from './RateProduct.module.css'

type Props = {
  /** A `ProductDetailModel` or a `ProductUnavailableModel`. */
  product: { productId: number; amountOfEvaluation: number; totalRating: number }
  /** Scrolls down to the list of ratings. Left out if the page doesn't have this list. */
  onRatingTap?: () => void
}

/** The average rating and the number of ratings. If there are none, a button to write the first one. */
export function RateProduct({ product: { productId, amountOfEvaluation, totalRating }, onRatingTap }: Props) {
  const hasRatings = totalRating > 0
  const score = amountOfEvaluation > 0 ? formatDecimal(amountOfEvaluation) : 0
  const ratingLabel = `Nota ${score} de 5, ${formatPoints(totalRating)} ${totalRating > 1 ? 'avaliações' : 'avaliação'}`

  function showRatingsOrStartReview() {
    if (hasRatings) onRatingTap?.()
    // on `MyAssessmentsPage`, a customer who has bought the product can review it
    else void push('MyAssessmentsPage', { productId })
  }

  return (
    <button
      type="button"
      className={styles.rate}
      data-rated={hasRatings}
      aria-label={hasRatings ? ratingLabel : undefined}
      onClick={showRatingsOrStartReview}
    >
      <Star size={16} aria-hidden />
      {hasRatings ? (
        <>
          <b>{score}</b> ({formatPoints(totalRating)})
        </>
      ) : (
        'Avalie este produto!'
      )}
    </button>
  )
}
