/*
 * Describes the pages and dialogs about assessments to the router: the types say which parameters
 * each one takes, and the tables give titles, addresses and loaders under the same names. The
 * loaders use dynamic imports, so the code of a page is requested only when its `load` is called.
 * The other imports are types only and add nothing to the bundle.
 */
import type { RejectionReasonsParams } from '#/products/components/assessments/RejectionReasons'
import type { ReviewTipsParams } from '#/products/components/assessments/ReviewTips'
import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { RatingFilter } from '#/products/models/ProductRatingModel'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { DialogTable } from '#/routes/dialogs'
import type { PageTable } from '#/routes/table'

export type AssessmentsPages = {
  /**
   * Optional, because the page is also reachable by an address that has no place for a product.
   */
  MyAssessmentsPage: { productId?: number }
  /**
   * Both are live objects that can't be written into an address, hence `memoryOnly` in the table
   * below.
   */
  NewAssessmentsPage: { entry: PurchasedProductModel; controller: ProductRatingController }
  SeeMoreReviewsScreen: {
    productId: number
    /**
     * The address of this screen holds only `productId`, so this value and the two below it have
     * to come from the page that opens it.
     */
    amountOfEvaluation: number
    totalRating: number
    filter: RatingFilter
  }
}

export const assessmentsPages: PageTable<AssessmentsPages> = {
  MyAssessmentsPage: {
    title: 'Minhas Avaliações',
    address: '/minhas-avaliacoes',
    load: () => import('./MyAssessmentsPage'),
  },
  NewAssessmentsPage: {
    title: 'Minhas Avaliações',
    address: '/minhas-avaliacoes/nova',
    load: () => import('./NewAssessmentsPage'),
    memoryOnly: ['entry', 'controller'],
    endsAtReload: true,
  },
  SeeMoreReviewsScreen: {
    title: 'Avaliações',
    address: '/produto/#productId/avaliacoes',
    link: false,
    load: () => import('./SeeMoreReviewsScreen'),
  },
}

export type AssessmentsDialogs = {
  RejectionReasons: RejectionReasonsParams
  ReviewTips: ReviewTipsParams
}

export const assessmentsDialogs: DialogTable<AssessmentsDialogs> = {
  RejectionReasons: {
    kind: 'dialog',
    load: () => import('#/products/components/assessments/RejectionReasons'),
  },
  ReviewTips: { kind: 'dialog', load: () => import('#/products/components/assessments/ReviewTips') },
}
