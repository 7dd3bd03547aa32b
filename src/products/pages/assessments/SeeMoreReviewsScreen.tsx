/*
 * Shows a product's ratings in portions: a summary panel on top and, below it, the list that the
 * controller fetches. The summary is drawn from the page parameters alone, so it appears before
 * any request has finished. The first request starts as part of creating the controller, and
 * further ones go through `load`, which is shared by the button under the list and the loader
 * object given to `AsyncContent`. The controller holds the ratings and the loading state, and the
 * screen keeps no state of its own.
 */
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { TopBar } from '#/core/components/TopBar'
import { formatDecimal, formatPoints } from '#/core/utils/money'
import styles from '#/products/components/assessments/assessments.module.css'
import { ProductRatingTile } from '#/products/components/product/more/ProductRatingTile'
import { Stars } from '#/products/components/product/more/Stars'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import { push } from '#/routes/stack'
import type { AssessmentsPages } from './table'

/**
 * The first request and the later ones must ask for the same number of ratings, so both read it
 * from here.
 */
const pageSize = 10

/** All ratings of a product that match the `filter`. */
export function SeeMoreReviewsScreen(props: AssessmentsPages['SeeMoreReviewsScreen']) {
  const { productId, amountOfEvaluation, totalRating, filter } = props
  const controller = useController(() => {
    const ratings = new ProductRatingController()
    // The promise is dropped on purpose: the screen learns the result from `isLoading`, `failure`
    // and `productRatings` of the controller.
    void ratings.getProductRatings(productId, pageSize, filter)
    return ratings
  })
  // `hasMoreProductRatings` decides whether the button for further ratings is drawn. With an empty
  // list neither the panel nor the button appears.
  const { productRatings: value, isLoading, failure, hasMoreProductRatings } = controller
  const load = () => controller.getProductRatings(productId, pageSize)
  return (
    <>
      <TopBar title="Avaliações" />
      <main className="cards">
        <Panel>
          <div className={styles.summary}>
            <b>{formatDecimal(amountOfEvaluation)}</b>
            <Stars score={amountOfEvaluation} size={23} />
            <p>{formatPoints(totalRating)} avaliações</p>
            <ButtonOutilneWidget width="auto" height={44} onClick={() => push('MyAssessmentsPage', { productId })}>
              Faça sua avaliação
            </ButtonOutilneWidget>
          </div>
        </Panel>
        <AsyncContent loader={{ value, isLoading, failure, load }} skeleton={<Skeleton height={400} />}>
          {ratings =>
            ratings.length > 0 && (
              <Panel>
                <ul className={styles.ratings}>
                  {ratings.map((rating, position) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: ratings have no id
                    <li key={position}>
                      <ProductRatingTile rating={rating} />
                    </li>
                  ))}
                </ul>
                {hasMoreProductRatings && <ButtonOutilneWidget onClick={load}>Ver mais avaliações</ButtonOutilneWidget>}
              </Panel>
            )
          }
        </AsyncContent>
      </main>
    </>
  )
}
