import { getConfigGeneric } from '#/appConfig/ConfigRepository'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import { read } from '#/core/models/read'
import type { ProductRatingModel, RatingFilter } from '#/products/models/ProductRatingModel'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import * as ProductRepository from '#/products/repository/ProductRepository'

/** What customers say about a product, and what the signed-in one may still say. Each screen has its own. */
export class ProductRatingController extends ChangeNotifier {
  /** None until the first answer. Of another filter until its own answer is there. */
  productRatings: ProductRatingModel[] | undefined
  filter: RatingFilter = 'T'
  /** The next page to ask for, and how many there are. */
  productRatingsPage = 1
  productRatingsTotalPages = 1

  /** What the customer bought; none until the first answer. */
  myRatings: PurchasedProductModel[] | undefined
  myRatingsPage = 1
  myRatingsTotalPages = 1

  isLoading = false
  /** Why the last list that was asked for didn't come. */
  failure?: Failure

  minReviewLength = 30
  /** Loyalty points for a review in words and for one with a video. */
  textReviewPoints = 0
  videoReviewPoints = 0

  #startRatingsRequest = trackNewestRequest()

  get hasMoreProductRatings() {
    return this.productRatingsPage <= this.productRatingsTotalPages
  }

  get toReview() {
    return this.myRatings?.filter(purchase => !purchase.avaliacao) ?? []
  }

  get reviewed() {
    return this.myRatings?.filter(purchase => purchase.avaliacao) ?? []
  }

  /** The next page; with another filter the first one, whatever is still on its way. */
  async getProductRatings(productId: number, size: number, filter = this.filter) {
    if (filter === this.filter) {
      if (this.isLoading || !this.hasMoreProductRatings) return
    } else {
      this.filter = filter
      this.productRatingsPage = 1
      this.productRatingsTotalPages = 1
    }
    const isNewest = this.#startRatingsRequest()
    const page = this.productRatingsPage
    this.#setLoading(true)
    const { value: answer, failure } = await ProductRepository.getProductRatings(productId, filter, page, size)
    if (!isNewest()) return
    this.failure = failure
    if (answer) {
      this.productRatings = page === 1 ? answer.results : [...(this.productRatings ?? []), ...answer.results]
      this.productRatingsPage = page + 1
      this.productRatingsTotalPages = answer.totalPages
    } else if (page === 1) {
      // those of the filter before
      this.productRatings = undefined
    }
    this.#setLoading(false)
  }

  /** The next page of the customer's purchases, or the one product that the review area was opened for. */
  async getMyRatings(productId?: number) {
    const { user } = scope.userController
    if (!user || this.myRatingsPage > this.myRatingsTotalPages) return
    await this.runWithFlag('isLoading', async () => {
      const { value: answer, failure } = await ProductRepository.getMyRatings(user.idClient, this.myRatingsPage, productId)
      this.failure = failure
      if (!answer) return
      this.myRatings = [...(this.myRatings ?? []), ...answer.results]
      this.myRatingsPage++
      this.myRatingsTotalPages = answer.totalPages
    })
  }

  /** What a review must have and what it earns; as before when the store doesn't answer. */
  async getConfig() {
    const settings = await getConfigGeneric()
    if (!settings) return
    const { integer } = read(settings)
    this.minReviewLength = integer('qtdMinCaracteresReview', 30)
    this.textReviewPoints = integer('pontosReviewTexto')
    this.videoReviewPoints = integer('pontosReviewVideo')
    this.notifyListeners()
  }

  verifyYoutubeVideo(link: string) {
    return ProductRepository.verifyYoutubeVideo(link).catch(() => false)
  }

  #setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }
}
