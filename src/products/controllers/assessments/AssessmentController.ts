import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { ReviewModel, ReviewStatus } from '#/products/models/ReviewModel'
import { getMyRatings, insertRating, updateRating } from '#/products/repository/ratings'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { sendAndVerify } from '#/user/repository/outcome'
import { type ReviewDraft, type ReviewErrors, validateReview } from './validateReview'

const fieldsByServiceName: Record<string, keyof ReviewDraft> = { titulo: 'title', avaliacao: 'text', urlVideo: 'video' }
const isLocked = (status?: ReviewStatus) => status === 'AG' || status === 'AP'

/** The customer's review of one product: to be written, looked at, or done again. */
export class AssessmentController extends ChangeNotifier {
  draft: ReviewDraft
  errors: ReviewErrors = {}
  isSending = false
  /** The store has rejected a part: its reasons come before a second try. */
  isRejected: boolean
  isVideoRedone = false

  constructor(
    readonly user: UserModel,
    readonly entry: PurchasedProductModel,
    /** Whose lists hold the entry. */
    readonly ratings: ProductRatingController,
  ) {
    super()
    this.draft = toReviewDraft(entry.avaliacao)
    const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = entry.avaliacao ?? {}
    this.isRejected = !!(motivoReprovacaoTexto || motivoReprovacaoVideo) && [statusTexto, statusVideo].includes('RE')
  }

  get isTextLocked() {
    return isLocked(this.entry.avaliacao?.statusTexto)
  }

  get isVideoLocked() {
    return isLocked(this.entry.avaliacao?.statusVideo)
  }

  setFields(part: Partial<ReviewDraft>) {
    Object.assign(this.draft, part)
    this.notifyListeners()
  }

  redoReview() {
    this.isRejected = false
    this.isVideoRedone = this.entry.avaliacao?.statusVideo === 'RE'
    this.notifyListeners()
  }

  buttonAction = () =>
    this.runWithFlag('isSending', async () => {
      const { video } = this.draft
      const isVideoInvalid = !!video && !this.isVideoLocked && !(await this.ratings.verifyYoutubeVideo(video))
      const { isTextLocked, isVideoLocked } = this
      const { minReviewLength } = this.ratings
      this.errors = validateReview(this.draft, { minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked })
      if (Object.values(this.errors).some(Boolean)) return
      await this.#saveReview()
    })

  async #saveReview() {
    const { draft, entry, user } = this
    const { avaliacao: before, codProduto } = entry
    const notice = noticeForCurrentCustomer()
    /** As the store has it by now. */
    let review: ReviewModel | undefined
    const { isDone, message } = await sendAndVerify({
      queue: `review ${user.idClient} ${codProduto}`,
      send: async () => {
        const answer = await this.#sendReview(before?.codAvaliacao)
        for (const { campo, mensagem } of answer?.validations ?? []) {
          const field = fieldsByServiceName[campo]
          if (field) this.errors = { ...this.errors, [field]: mensagem }
        }
        review = answer?.review
        return answer && { response: !!review, message: answer.message }
      },
      isApplied: async () => {
        const { value } = await getMyRatings(user.idClient, 1, codProduto)
        const now = value?.results[0]?.avaliacao
        if (now && JSON.stringify(now) !== JSON.stringify(before)) review = now
        return !!review && JSON.stringify(toReviewDraft(review)) === JSON.stringify(draft)
      },
      failureText: `Não foi possível ${before ? 'alterar' : 'inserir'} a avaliação`,
    })
    if (isDone) notice(false, `Avaliação ${before ? 'alterada' : 'inserida'} com sucesso`)
    else if (!Object.values(this.errors).some(Boolean)) notice(true, message)
    // a refusal keeps what was typed
    if (!review) return
    this.#setSavedReview(review)
    if (isDone) return
    // the store may have looked at it meanwhile: what can still be sent stays typed
    const { title, text, video } = draft
    this.setFields({ ...(this.isTextLocked ? {} : { title, text }), ...(this.isVideoLocked ? {} : { video }) })
  }

  #sendReview(id?: number) {
    const { stars, title, text, video } = this.draft
    const { idClient } = this.user
    const words = { avaliacao: text, titulo: title }
    if (id) return updateRating({ ...words, codCliente: idClient, urlVideo: video || null }, id)
    const { codProduto } = this.entry
    return insertRating({ ...words, codProduto, codCliente: String(idClient), nota: stars, urlVideo: video })
  }

  #setSavedReview(review: ReviewModel) {
    this.entry.avaliacao = review
    this.isVideoRedone = false
    this.draft = toReviewDraft(review)
    this.ratings.notifyListeners()
  }
}

function toReviewDraft(review?: ReviewModel | null): ReviewDraft {
  const { nota = 0, titulo = '', textoAvaliacao = '', urlVideo = '' } = review ?? {}
  return { stars: nota, title: titulo, text: textoAvaliacao, video: urlVideo }
}
