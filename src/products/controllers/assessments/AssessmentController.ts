import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import { isRejected, type ReviewDraft, type ReviewModel, type ReviewStatus } from '#/products/models/ReviewModel'
import { getMyRatings, insertRating, updateRating } from '#/products/repository/ratings'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { sendAndVerify } from '#/user/repository/outcome'
import { type ReviewErrors, validateReview } from './validateReview'

const fieldsByServiceName: Record<string, keyof ReviewDraft> = { titulo: 'title', avaliacao: 'text', urlVideo: 'video' }

/** A part of a review can't be changed while the store checks it (`AG`), nor after its approval (`AP`). */
const isLocked = (status?: ReviewStatus) => status === 'AG' || status === 'AP'

/** The form for a review of one product. The customer can write it, read it, and write it again if the store has rejected it. */
export class AssessmentController extends ChangeNotifier {
  draft: ReviewDraft
  errors: ReviewErrors = {}
  isSending = false
  /** True if the customer must read why the store has rejected their text or video before they can send a new one. */
  mustReadRejection: boolean
  isReplacingRejectedVideo = false

  constructor(
    readonly user: UserModel,
    readonly purchase: PurchasedProductModel,
    /** The controller whose lists contain `purchase`. They are redrawn when the review has been saved. */
    readonly ratings: ProductRatingController,
  ) {
    super()
    this.draft = toReviewDraft(purchase.avaliacao)
    const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = purchase.avaliacao ?? {}
    const isAnyPartRejected = isRejected(statusTexto) || isRejected(statusVideo)
    const hasReasons = !!motivoReprovacaoTexto || !!motivoReprovacaoVideo
    this.mustReadRejection = isAnyPartRejected && hasReasons
  }

  get isTextLocked() {
    return isLocked(this.purchase.avaliacao?.statusTexto)
  }

  get isVideoLocked() {
    return isLocked(this.purchase.avaliacao?.statusVideo)
  }

  get #hasErrors() {
    return Object.values(this.errors).some(Boolean)
  }

  setFields(part: Partial<ReviewDraft>) {
    Object.assign(this.draft, part)
    this.notifyListeners()
  }

  startRewritingRejectedReview() {
    this.mustReadRejection = false
    this.isReplacingRejectedVideo = isRejected(this.purchase.avaliacao?.statusVideo)
    this.notifyListeners()
  }

  buttonAction = () => this.runWithFlag('isSending', () => this.#validateAndSendReview())

  async #validateAndSendReview() {
    const isVideoInvalid = await this.#isVideoInvalid()
    const { draft, isTextLocked, isVideoLocked } = this
    const { minReviewLength } = this.ratings
    this.errors = validateReview({ draft, minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked })
    if (!this.#hasErrors) await this.#sendReviewAndShowResult()
  }

  async #isVideoInvalid() {
    const { video } = this.draft
    if (!video || this.isVideoLocked) return false
    return !(await this.ratings.verifyYoutubeVideo(video))
  }

  async #sendReviewAndShowResult() {
    const { stars, title, text, video } = this.draft
    // phones add a space after a word; the saved review is read without it, and must equal this one
    const draft = { stars, title: title.trim(), text: text.trim(), video: video.trim() }
    const { avaliacao: oldReview } = this.purchase
    // when the answer arrives, `notice` shows the result only if the same customer is still signed in
    const notice = prepareCustomerNotice()
    const { isDone, message } = await this.#sendReview(draft, oldReview)
    if (isDone) notice.showInfo(`Avaliação ${oldReview ? 'alterada' : 'inserida'} com sucesso`)
    // show the message only if no field has an error, because the page already shows those errors beside the fields
    else if (!this.#hasErrors) notice.showError(message)
  }

  /** Sends the review. If the store refuses some of its fields, adds their error texts to `errors`. */
  #sendReview(draft: ReviewDraft, oldReview: ReviewModel | undefined) {
    return sendAndVerify({
      queue: `review ${this.user.idClient} ${this.purchase.codProduto}`,
      send: () => this.#sendReviewAndReadAnswer(draft, oldReview?.codAvaliacao),
      isApplied: () => this.#reloadReviewAndCheckIfSaved(draft, oldReview),
      failureText: `Não foi possível ${oldReview ? 'alterar' : 'inserir'} a avaliação`,
    })
  }

  async #sendReviewAndReadAnswer(draft: ReviewDraft, oldReviewId: number | undefined) {
    const { idClient } = this.user
    const answer = oldReviewId
      ? await updateRating(oldReviewId, idClient, draft)
      : await insertRating(this.purchase.codProduto, idClient, draft)
    if (!answer) return undefined // the request has failed
    const { review: savedReview, validations, message } = answer
    this.#addServiceErrors(validations)
    if (savedReview) this.#setSavedReviewAndResetDraft(savedReview)
    return { isAccepted: !!savedReview, message }
  }

  /** Loads the customer's review again, and shows it if it has changed. Returns true if the change is the one that was sent. */
  async #reloadReviewAndCheckIfSaved(sentDraft: ReviewDraft, oldReview: ReviewModel | undefined) {
    const changedReview = await this.#fetchChangedReview(oldReview)
    if (!changedReview) return false // the store still has the old review, or doesn't answer
    this.#setSavedReviewAndResetDraft(changedReview)
    const isSentReview = isEqual(toReviewDraft(changedReview), sentDraft)
    // if the loaded review isn't the one that was sent, put back what the customer has typed, so that it isn't lost
    if (!isSentReview) this.#restoreUnlockedFields(sentDraft)
    return isSentReview
  }

  /** Returns the review that the store has now. Undefined if it is still the old one, or if the store doesn't answer. */
  async #fetchChangedReview(oldReview: ReviewModel | undefined) {
    const { value } = await getMyRatings(this.user.idClient, { page: 1, productId: this.purchase.codProduto })
    const latestReview = value?.results[0]?.avaliacao
    const hasChanged = !!latestReview && !isEqual(latestReview, oldReview)
    return hasChanged ? latestReview : undefined
  }

  #restoreUnlockedFields({ title, text, video }: ReviewDraft) {
    if (!this.isTextLocked) this.setFields({ title, text })
    if (!this.isVideoLocked) this.setFields({ video })
  }

  #addServiceErrors(validations: { campo: string; mensagem: string }[]) {
    for (const { campo, mensagem } of validations) {
      const field = fieldsByServiceName[campo]
      // the page moves the focus to the field with the error only if `errors` is a new object
      if (field) this.errors = { ...this.errors, [field]: mensagem }
    }
  }

  #setSavedReviewAndResetDraft(review: ReviewModel) {
    this.purchase.avaliacao = review
    this.isReplacingRejectedVideo = false
    this.draft = toReviewDraft(review)
    // redraws `MyAssessmentsPage`: after its first review, the product moves to the list of reviewed products there
    this.ratings.notifyListeners()
  }
}

const isEqual = (one: object, other?: object) => JSON.stringify(one) === JSON.stringify(other)

function toReviewDraft(review: ReviewModel | undefined): ReviewDraft {
  if (!review) return { stars: 0, title: '', text: '', video: '' }
  return { stars: review.nota, title: review.titulo, text: review.textoAvaliacao, video: review.urlVideo }
}
