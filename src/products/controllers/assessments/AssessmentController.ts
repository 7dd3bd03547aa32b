import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { ReviewModel, ReviewStatus } from '#/products/models/ReviewModel'
import { getMyRatings, insertRating, updateRating } from '#/products/repository/ratings'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { sendAndVerify } from '#/user/repository/outcome'
import { type ReviewDraft, type ReviewErrors, validateReview } from './validateReview'

const fieldsByServiceName: Record<string, keyof ReviewDraft> = { titulo: 'title', avaliacao: 'text', urlVideo: 'video' }
/** A part of a review can't be changed while the store checks it (`AG`), nor after its approval (`AP`). */
const isLocked = (status?: ReviewStatus) => status === 'AG' || status === 'AP'

/** The form for a review of one product. The customer can write it, read it, and write it again if the store has rejected it. */
export class AssessmentController extends ChangeNotifier {
  draft: ReviewDraft
  errors: ReviewErrors = {}
  isSending = false
  /** True if the store has rejected the text or the video. The customer first reads why, then `unlockReview` unlocks the form. */
  mustReadReasons: boolean
  /** True while the customer replaces a rejected video. */
  isReplacingVideo = false

  constructor(
    readonly user: UserModel,
    readonly purchase: PurchasedProductModel,
    /** The controller whose lists contain `purchase`. They are redrawn when the review has been saved. */
    readonly ratings: ProductRatingController,
  ) {
    super()
    this.draft = toReviewDraft(purchase.avaliacao)
    const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = purchase.avaliacao ?? {}
    this.mustReadReasons = !!(motivoReprovacaoTexto || motivoReprovacaoVideo) && [statusTexto, statusVideo].includes('RE')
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

  unlockReview() {
    this.mustReadReasons = false
    this.isReplacingVideo = this.purchase.avaliacao?.statusVideo === 'RE'
    this.notifyListeners()
  }

  buttonAction = () =>
    this.runWithFlag('isSending', async () => {
      const { video } = this.draft
      const isVideoInvalid = !!video && !this.isVideoLocked && !(await this.ratings.verifyYoutubeVideo(video))
      const { isTextLocked, isVideoLocked } = this
      const { minReviewLength } = this.ratings
      this.errors = validateReview(this.draft, { minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked })
      if (!this.#hasErrors) await this.#sendReviewAndShowResult()
    })

  async #sendReviewAndShowResult() {
    const { draft, purchase, user } = this
    const { avaliacao: oldReview, codProduto } = purchase
    const showNotice = prepareCustomerNotice()
    /** The review as the store has saved it. Undefined if the store has refused it, or if nothing has changed there. */
    let savedReview: ReviewModel | undefined
    const { isDone, message } = await sendAndVerify({
      queue: `review ${user.idClient} ${codProduto}`,
      send: async () => {
        const answer = await this.#insertOrUpdateReview(oldReview?.codAvaliacao)
        this.#addServiceErrors(answer?.validations ?? [])
        savedReview = answer?.review
        return answer && { response: !!savedReview, message: answer.message }
      },
      isApplied: async () => {
        const { value } = await getMyRatings(user.idClient, 1, codProduto)
        const latestReview = value?.results[0]?.avaliacao
        if (latestReview && !isEqual(latestReview, oldReview)) savedReview = latestReview
        return !!savedReview && isEqual(toReviewDraft(savedReview), draft)
      },
      failureText: `Não foi possível ${oldReview ? 'alterar' : 'inserir'} a avaliação`,
    })
    if (isDone) showNotice(false, `Avaliação ${oldReview ? 'alterada' : 'inserida'} com sucesso`)
    else if (!this.#hasErrors) showNotice(true, message)
    if (!savedReview) return
    this.#setSavedReview(savedReview)
    if (!isDone) this.#restoreUnlockedFields(draft)
  }

  /**
   * Puts back what the customer has typed, if it still can be sent. Another phone may have saved a review meanwhile, or the store
   * may have approved a part of it: that part is locked now, and keeps the store's version.
   */
  #restoreUnlockedFields({ title, text, video }: ReviewDraft) {
    this.setFields({ ...(this.isTextLocked ? {} : { title, text }), ...(this.isVideoLocked ? {} : { video }) })
  }

  #addServiceErrors(validations: { campo: string; mensagem: string }[]) {
    for (const { campo, mensagem } of validations) {
      const field = fieldsByServiceName[campo]
      if (field) this.errors = { ...this.errors, [field]: mensagem }
    }
  }

  /** Changes the review with this id, or creates one. The stars of an existing review can't be changed. */
  #insertOrUpdateReview(id?: number) {
    const { stars, title, text, video } = this.draft
    const { idClient } = this.user
    const texts = { avaliacao: text, titulo: title }
    if (id) return updateRating({ ...texts, codCliente: idClient, urlVideo: video || null }, id)
    const { codProduto } = this.purchase
    return insertRating({ ...texts, codProduto, codCliente: String(idClient), nota: stars, urlVideo: video })
  }

  #setSavedReview(review: ReviewModel) {
    this.purchase.avaliacao = review
    this.isReplacingVideo = false
    this.draft = toReviewDraft(review)
    this.ratings.notifyListeners()
  }
}

const isEqual = (one: object, other?: object) => JSON.stringify(one) === JSON.stringify(other)

function toReviewDraft(review?: ReviewModel | null): ReviewDraft {
  const { nota = 0, titulo = '', textoAvaliacao = '', urlVideo = '' } = review ?? {}
  return { stars: nota, title: titulo, text: textoAvaliacao, video: urlVideo }
}
