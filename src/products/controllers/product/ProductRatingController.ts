import { getConfigGeneric } from '#/appConfig/ConfigRepository'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import { read } from '#/core/models/read'
import type { ProductRatingModel, RatingFilter } from '#/products/models/ProductRatingModel'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import * as ProductRepository from '#/products/repository/ProductRepository'

const defaultMinReviewLength = 30

/** Loads the ratings of a product, and the customer's own reviews. */
export class ProductRatingController extends ChangeNotifier {
  /**
   * Undefined until the first answer, and if the ratings for a new filter can't be loaded. While these are loading, the old ones
   * stay.
   */
  productRatings: ProductRatingModel[] | undefined
  filter: RatingFilter = 'T'
  /** The next page to load, starting at 1. */
  productRatingsPage = 1
  productRatingsTotalPages = 1

  /** The products that the customer has bought, with the customer's own reviews. Undefined until the first answer. */
  myRatings: PurchasedProductModel[] | undefined
  /** The next page to load, starting at 1. */
  myRatingsPage = 1
  myRatingsTotalPages = 1

  isLoading = false
  /** Why the latest request for ratings or purchases failed. Undefined if it succeeded. */
  failure?: Failure

  minReviewLength = defaultMinReviewLength
  /** The loyalty points that a customer gets for a text and for a video. */
  textReviewPoints = 0
  videoReviewPoints = 0

  #startRequest = createNewestRequestTracker()

  get hasMoreProductRatings() {
    return this.productRatingsPage <= this.productRatingsTotalPages
  }

  get toReview() {
    return this.myRatings?.filter(purchase => !purchase.avaliacao) ?? []
  }

  get reviewed() {
    return this.myRatings?.filter(purchase => purchase.avaliacao) ?? []
  }

  /** Loads the next page, which has `size` ratings. For a new `filter`, starts again with the first page. */
  async getProductRatings(productId: number, size: number, filter = this.filter) {
    const isNewFilter = filter !== this.filter
    const canLoadMore = !this.isLoading && this.hasMoreProductRatings
    if (isNewFilter) this.#setFilterAndFirstPage(filter)
    if (isNewFilter || canLoadMore) await this.#loadNextRatings(productId, size)
  }

  async #loadNextRatings(productId: number, size: number) {
    const { filter, productRatingsPage: page } = this
    const isNewest = this.#startRequest()
    this.#setLoading(true)
    const { value: answer, failure } = await ProductRepository.getProductRatings(productId, filter, page, size)
    if (!isNewest()) return
    this.failure = failure
    // a new filter starts with page 1: remove the ratings for the old filter, even if loading has failed
    if (page === 1) this.productRatings = undefined
    if (answer) {
      this.productRatings = [...(this.productRatings ?? []), ...answer.results]
      this.productRatingsPage = page + 1
      this.productRatingsTotalPages = answer.totalPages
    }
    this.#setLoading(false)
  }

  /** Loads the next purchased products, each with the customer's own review. With `productId`, loads only that product. */
  async getMyRatings(productId?: number) {
    const { user } = scope.userController
    const nextPage = this.myRatingsPage
    const hasMorePages = nextPage <= this.myRatingsTotalPages
    if (!user || !hasMorePages) return
    await this.runWithFlag('isLoading', async () => {
      const { value: answer, failure } = await ProductRepository.getMyRatings(user.idClient, { page: nextPage, productId })
      this.failure = failure
      if (!answer) return
      this.myRatings = [...(this.myRatings ?? []), ...answer.results]
      this.myRatingsPage = nextPage + 1
      this.myRatingsTotalPages = answer.totalPages
    })
  }

  /** Loads how long a review must be, and how many points it earns the customer. Without an answer, the old values stay. */
  async getConfig() {
    const settings = await getConfigGeneric()
    if (!settings) return
    const { integer } = read(settings)
    this.minReviewLength = integer('qtdMinCaracteresReview', defaultMinReviewLength)
    this.textReviewPoints = integer('pontosReviewTexto')
    this.videoReviewPoints = integer('pontosReviewVideo')
    this.notifyListeners()
  }

  verifyYoutubeVideo(link: string) {
    return ProductRepository.verifyYoutubeVideo(link).catch(() => false)
  }

  #setFilterAndFirstPage(filter: RatingFilter) {
    this.filter = filter
    this.productRatingsPage = 1
    this.productRatingsTotalPages = 1
  }

  #setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }
}
