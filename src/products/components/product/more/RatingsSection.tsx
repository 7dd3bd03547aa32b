/*
 * Shows a summary of a product's ratings and the first few of them. `RatingsSection` decides
 * whether there is anything to show, and `ProductRatings` then creates a
 * `ProductRatingController`, which holds the list, the filter and the state of loading. The filter
 * buttons and the retry button both call `getProductRatings` on that controller, and `Ratings`
 * draws the outcome.
 */
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ShowWhenNear } from '#/core/components/ShowWhenNear'
import { Skeleton } from '#/core/components/Skeleton'
import { formatDecimal, formatPoints } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { RatingFilter } from '#/products/models/ProductRatingModel'
import { push } from '#/routes/stack'
import { Block, LinkRow } from '../Block'
import { ProductRatingTile } from './ProductRatingTile'
import styles from './RatingsSection.module.css'
import { Stars } from './Stars'

/** How many ratings the section shows. `SeeMoreReviewsScreen` shows all. */
const firstRatingsCount = 5

/** The average rating of the product and the first ratings. Shows nothing if there are none. */
export function RatingsSection({ controller: { product } }: { controller: ProductDetailController }) {
  // This check also spares the request for ratings when the product has none.
  if (!product || product.totalRating <= 0) return null
  // The content is passed as a function, so `ProductRatings`, whose controller sends the first
  // request, doesn't exist until `ShowWhenNear` calls it.
  return <ShowWhenNear height={760}>{() => <ProductRatings product={product} />}</ShowWhenNear>
}

function ProductRatings({ product }: { product: ProductDetailModel }) {
  const { productId, amountOfEvaluation, totalRating, reviewVideo } = product
  const controller = useController(() => createControllerAndLoadRatings(productId))
  const { filter } = controller
  // The filters appear from the first video on. The retry passes no filter and relies on the
  // controller to keep the chosen one: after videos failed to load, it must ask for videos again.
  // The link to all ratings waits for a loaded list and hands over `filter`, so that the next
  // screen can begin with the same choice.
  return (
    <Block heading="Avaliações">
      <div className={styles.summary}>
        <b>{formatDecimal(amountOfEvaluation)}</b>
        <Stars score={amountOfEvaluation} size={23} />
        <p>{formatPoints(totalRating)} avaliações</p>
        <ButtonOutilneWidget width="auto" height={44} onClick={() => void push('MyAssessmentsPage', { productId })}>
          Faça sua avaliação
        </ButtonOutilneWidget>
      </div>
      {reviewVideo > 0 && (
        <RatingFilters
          product={product}
          selected={filter}
          onSelect={newFilter => void controller.getProductRatings(productId, firstRatingsCount, newFilter)}
        />
      )}
      <Ratings controller={controller} onRetry={() => void controller.getProductRatings(productId, firstRatingsCount)} />
      {controller.hasMoreProductRatings && controller.productRatings && (
        <div className={styles.more}>
          <LinkRow
            icon={null}
            onClick={() => push('SeeMoreReviewsScreen', { productId, amountOfEvaluation, totalRating, filter })}
          >
            Ver mais avaliações
          </LinkRow>
        </div>
      )}
    </Block>
  )
}

/**
 * Starts the first load and returns the controller without waiting for it; the ratings, or the
 * failure, reach the section through the controller.
 */
function createControllerAndLoadRatings(productId: number) {
  const controller = new ProductRatingController()
  void controller.getProductRatings(productId, firstRatingsCount)
  return controller
}

type RatingFiltersProps = {
  product: ProductDetailModel
  selected: RatingFilter
  onSelect: (filter: RatingFilter) => void
}

function RatingFilters({ product: { totalRating, reviewVideo }, selected, onSelect }: RatingFiltersProps) {
  function selectFilter(filter: RatingFilter) {
    // Tapping the pressed button again would request the list that is already chosen. With "V"
    // selected, "V" does nothing and "T" loads all ratings.
    if (filter !== selected) onSelect(filter)
  }

  // The label follows the count: 1 gives "Vídeo", 2 gives "Vídeos".
  return (
    <div className={styles.kinds}>
      <button type="button" aria-pressed={selected === 'T'} onClick={() => selectFilter('T')}>
        Tudo ({formatPoints(totalRating)})
      </button>
      <button type="button" aria-pressed={selected === 'V'} onClick={() => selectFilter('V')}>
        {reviewVideo > 1 ? 'Vídeos' : 'Vídeo'} ({formatPoints(reviewVideo)})
      </button>
    </div>
  )
}

type RatingsProps = {
  controller: ProductRatingController
  onRetry: () => void
}

/**
 * Draws the list along with the state of its loading.
 */
function Ratings({ controller: { productRatings, isLoading, failure }, onRetry }: RatingsProps) {
  // The first load shows four skeletons, since there is no list yet; a later one keeps the old
  // list in place. A failure is hidden as soon as a retry is running, and its message can stand
  // above ratings that were loaded earlier.
  return (
    <>
      {failure && !isLoading && (
        <p role="alert" className={styles.failure}>
          Não foi possível carregar as avaliações.
          <button type="button" onClick={onRetry}>
            Tentar novamente
          </button>
        </p>
      )}
      {!productRatings && isLoading && (
        <div className={styles.waiting}>
          {[1, 2, 3, 4].map(row => (
            <Skeleton key={row} height={96} />
          ))}
        </div>
      )}
      {/* `aria-busy` fades the old ratings while new ones are loading. The first ones appear without fading in. */}
      <ul className={styles.ratings} aria-busy={isLoading && !!productRatings}>
        {productRatings?.map((rating, position) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: ratings have no id
          <li key={position}>
            <ProductRatingTile rating={rating} />
          </li>
        ))}
      </ul>
    </>
  )
}
