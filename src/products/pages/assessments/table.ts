import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { RatingFilter } from '#/products/models/ProductRatingModel'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { PageTable } from '#/routes/table'

export type AssessmentsPages = {
  MyAssessmentsPage: { productId?: number }
  NewAssessmentsPage: { entry: PurchasedProductModel; controller: ProductRatingController }
  SeeMoreReviewsScreen: {
    productId: number
    amountOfEvaluation: number
    totalRating: number
    reviewVideo: number
    filter: RatingFilter
    /** As far as known. */
    totalPages: number
  }
}

export const assessmentsPages: PageTable<AssessmentsPages> = {
  MyAssessmentsPage: { title: 'Minhas Avaliações', address: '/minhas-avaliacoes' },
  NewAssessmentsPage: {
    title: 'Minhas Avaliações',
    address: '/minhas-avaliacoes/nova',
    handed: ['entry', 'controller'],
    endsAtReload: true,
  },
  SeeMoreReviewsScreen: { title: 'Avaliações', address: '/produto/#productId/avaliacoes', link: false },
}
