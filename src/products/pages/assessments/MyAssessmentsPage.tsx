/*
 * Lists the customer's purchases in two tabs, those still to review and those reviewed, and loads
 * further pages on demand. One `ProductRatingController` holds the purchases, the page numbers and
 * the failure, and the component keeps only the choice of tab. Opening an entry hands the same
 * controller to `NewAssessmentsPage`, which reads the points for reviews from it.
 */
import { PackageSearch } from 'lucide-react'
import { useCallback, useState } from 'react'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { EmptyPage, KeepShopping } from '#/core/components/EmptyPage'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import styles from '#/products/components/assessments/assessments.module.css'
import { PurchasedProduct } from '#/products/components/assessments/PurchasedProduct'
import { LoadingMore } from '#/products/components/grid/LoadingMore'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import { Menu } from '#/routes/Menu'
import { push } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'

/** The products that the customer has bought, to write or see their reviews. With a `productId`, only that product. */
export const MyAssessmentsPage = ({ productId }: { productId?: number }) => (
  <>
    <RequireSignIn title="Minhas Avaliações" subject="suas avaliações">
      {() => <Assessments productId={productId} />}
    </RequireSignIn>
    <Menu />
  </>
)

/**
 * Starts both requests without waiting for either, so the page can draw its skeleton at once. The
 * results reach the page through the controller's fields.
 */
function createControllerAndLoadPurchases(productId?: number) {
  const controller = new ProductRatingController()
  void controller.getMyRatings(productId) // loads the customer's purchases
  void controller.getConfig() // loads the rules for reviews
  return controller
}

/**
 * The controller is created in here and not in the page component, so nothing is requested before
 * `RequireSignIn` calls its child.
 */
function Assessments({ productId }: { productId?: number }) {
  const controller = useController(() => createControllerAndLoadPurchases(productId))
  const { myRatings, toReview, reviewed, isLoading, failure, myRatingsPage, myRatingsTotalPages } = controller
  const [isReviewed, setReviewed] = useState(false)
  // Both tabs are fed by the same paged list. The chosen tab can therefore be empty while pages
  // remain, and the page then shows `LoadingMore` and not the message that there are no products.
  const entries = isReviewed ? reviewed : toReview
  // `myRatingsPage` is compared as the page still to be loaded. With 2 pages in total, a value of
  // 2 means that one is left, and 3 means that all are loaded.
  const hasMore = myRatingsPage <= myRatingsTotalPages
  // Serves both as the loader of `AsyncContent` and to fetch the next page. It keeps its identity
  // until the controller or product changes. `LoadingMore` has the tab and page number in its key,
  // so it starts afresh after each loaded page.
  const load = useCallback(() => controller.getMyRatings(productId), [controller, productId])
  // The counts cover the entries in the controller, so they can rise as more pages arrive.
  const tabs = [
    { label: `Para Avaliar (${toReview.length})`, isChosen: !isReviewed, choose: () => setReviewed(false) },
    { label: `Avaliados (${reviewed.length})`, isChosen: isReviewed, choose: () => setReviewed(true) },
  ]
  return (
    <main className="cards">
      {/* once there are products, `LoadingMore` shows the failures */}
      <AsyncContent
        loader={{ value: myRatings, isLoading, failure: myRatings ? undefined : failure, load }}
        skeleton={<Skeleton height={617} />}
      >
        {() => (
          <>
            <div role="tablist" className={styles.tabs}>
              {tabs.map(({ label, isChosen, choose }) => (
                <button key={label} type="button" role="tab" aria-selected={isChosen} onClick={choose}>
                  {label}
                </button>
              ))}
            </div>
            {entries.length ? (
              <Panel isPadded={false}>
                {entries.map(entry => (
                  <article key={entry.codProduto} className={styles.entry}>
                    <PurchasedProduct entry={entry} hasStars />
                    <ButtonOutilneWidget height={44} onClick={() => push('NewAssessmentsPage', { entry, controller })}>
                      {entry.avaliacao ? 'Avaliado' : 'Avaliar agora'}
                    </ButtonOutilneWidget>
                  </article>
                ))}
              </Panel>
            ) : (
              !hasMore && (
                <EmptyPage
                  icon={<PackageSearch size={64} />}
                  title={`Você ainda não possui produtos ${isReviewed ? 'avaliados' : 'para avaliar'}`}
                  text="Clique no botão abaixo para comprar um produto e em seguida retorne para avaliar."
                >
                  <KeepShopping>Comprar produtos</KeepShopping>
                </EmptyPage>
              )
            )}
            {hasMore && (
              <LoadingMore key={`${isReviewed} ${myRatingsPage}`} isLoading={isLoading} hasFailed={!!failure} onLoadMore={load} />
            )}
          </>
        )}
      </AsyncContent>
    </main>
  )
}
