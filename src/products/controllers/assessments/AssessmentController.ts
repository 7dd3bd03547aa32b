import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { ReviewModel, ReviewStatus } from '#/products/models/ReviewModel'
import { type ReviewFaults, reviewFaults, type WrittenReview } from './reviewFaults'

const fields: Record<string, keyof WrittenReview> = { titulo: 'title', avaliacao: 'text', urlVideo: 'video' }
const isSettled = (status?: ReviewStatus) => status === 'AG' || status === 'AP'

/** The customer's review of one product: to be written, looked at, or done again. */
export class AssessmentController extends ChangeNotifier {
  written: WrittenReview
  faults: ReviewFaults = {}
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
    this.written = this.#fromReview()
    const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = entry.avaliacao ?? {}
    this.isRejected = !!(motivoReprovacaoTexto || motivoReprovacaoVideo) && [statusTexto, statusVideo].includes('RE')
  }

  #fromReview(): WrittenReview {
    const { nota = 0, titulo = '', textoAvaliacao = '', urlVideo = '' } = this.entry.avaliacao ?? {}
    return { stars: nota, title: titulo, text: textoAvaliacao, video: urlVideo }
  }

  get areWordsSettled() {
    return isSettled(this.entry.avaliacao?.statusTexto)
  }

  get isVideoSettled() {
    return isSettled(this.entry.avaliacao?.statusVideo)
  }

  change(part: Partial<WrittenReview>) {
    Object.assign(this.written, part)
    this.notifyListeners()
  }

  redo() {
    this.isRejected = false
    this.isVideoRedone = this.entry.avaliacao?.statusVideo === 'RE'
    this.notifyListeners()
  }

  buttonAction = () =>
    this.during('isSending', async () => {
      const { video } = this.written
      const isVideoInvalid = !!video && !this.isVideoSettled && !(await this.ratings.verifyYoutubeVideo(video))
      const { areWordsSettled, isVideoSettled } = this
      const { minReviewLength } = this.ratings
      this.faults = reviewFaults(this.written, { minReviewLength, isVideoInvalid, areWordsSettled, isVideoSettled })
      if (Object.values(this.faults).some(Boolean)) return
      if (this.entry.avaliacao) await this.#update(this.entry.avaliacao.codAvaliacao)
      else await this.#insert()
    })

  async #insert() {
    const { stars, title, text, video } = this.written
    const { codProduto } = this.entry
    const review = {
      codProduto,
      codCliente: String(this.user.idClient),
      nota: stars,
      avaliacao: text,
      titulo: title,
      urlVideo: video,
    }
    const stored = await this.ratings.insertRating(review)
    if (stored) this.#keep(stored)
    else await this.#lookUp('Avaliação inserida com sucesso')
  }

  async #update(id: number) {
    const { title, text, video } = this.written
    const review = { codCliente: this.user.idClient, avaliacao: text, titulo: title, urlVideo: video || null }
    const { review: changed, validations } = await this.ratings.updateRating(review, id)
    for (const { campo, mensagem } of validations ?? []) {
      const field = fields[campo]
      if (field) this.faults[field] = mensagem
    }
    if (changed) this.#keep(changed)
    else if (!validations) await this.#lookUp('Avaliação alterada com sucesso')
  }

  /** The customer has been told of a failure, but the review may have arrived all the same: its reply was lost. */
  async #lookUp(success: string) {
    const { written } = this
    // somebody else's reviews tell nothing of it
    if (scope.userController.code !== this.user.idClient) return
    const fresh = new ProductRatingController()
    await fresh.getMyRatings(this.entry.codProduto)
    const review = fresh.myRatings?.[0]?.avaliacao
    // a refusal keeps what was typed
    if (!review || JSON.stringify(review) === JSON.stringify(this.entry.avaliacao)) return
    this.#keep(review)
    if (JSON.stringify(this.written) === JSON.stringify(written)) return OurSnackbar.snackBarOf(false, success)
    // the store may have looked at it meanwhile: what can still be sent stays typed
    const { title, text, video } = written
    this.change({ ...(this.areWordsSettled ? {} : { title, text }), ...(this.isVideoSettled ? {} : { video }) })
  }

  #keep(review: ReviewModel) {
    this.entry.avaliacao = review
    this.isVideoRedone = false
    this.written = this.#fromReview()
    this.ratings.notifyListeners()
  }
}
