import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import type { ProductRatingController } from '#/products/controllers/product/ProductRatingController'
import type { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import type { ReviewModel, ReviewStatus } from '#/products/models/ReviewModel'
import { getMyRatings, insertRating, updateRating } from '#/products/repository/ratings'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { settled } from '#/user/repository/outcome'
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
    this.written = writtenIn(entry.avaliacao)
    const { statusTexto, statusVideo, motivoReprovacaoTexto, motivoReprovacaoVideo } = entry.avaliacao ?? {}
    this.isRejected = !!(motivoReprovacaoTexto || motivoReprovacaoVideo) && [statusTexto, statusVideo].includes('RE')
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
      await this.#send()
    })

  async #send() {
    const { written, entry, user } = this
    const { avaliacao: before, codProduto } = entry
    const notice = noticeForPresent()
    /** As the store has it by now. */
    let review: ReviewModel | undefined
    const { isDone, message } = await settled({
      of: `review ${user.idClient} ${codProduto}`,
      ask: async () => {
        const answer = await this.#ask(before?.codAvaliacao)
        for (const { campo, mensagem } of answer?.validations ?? []) {
          const field = fields[campo]
          if (field) this.faults = { ...this.faults, [field]: mensagem }
        }
        review = answer?.review
        return answer && { response: !!review, message: answer.message }
      },
      holds: async () => {
        const { value } = await getMyRatings(user.idClient, 1, codProduto)
        const now = value?.results[0]?.avaliacao
        if (now && JSON.stringify(now) !== JSON.stringify(before)) review = now
        return !!review && JSON.stringify(writtenIn(review)) === JSON.stringify(written)
      },
      failure: `Não foi possível ${before ? 'alterar' : 'inserir'} a avaliação`,
    })
    if (isDone) notice(false, `Avaliação ${before ? 'alterada' : 'inserida'} com sucesso`)
    else if (!Object.values(this.faults).some(Boolean)) notice(true, message)
    // a refusal keeps what was typed
    if (!review) return
    this.#keep(review)
    if (isDone) return
    // the store may have looked at it meanwhile: what can still be sent stays typed
    const { title, text, video } = written
    this.change({ ...(this.areWordsSettled ? {} : { title, text }), ...(this.isVideoSettled ? {} : { video }) })
  }

  #ask(id?: number) {
    const { stars, title, text, video } = this.written
    const { idClient } = this.user
    const words = { avaliacao: text, titulo: title }
    if (id) return updateRating({ ...words, codCliente: idClient, urlVideo: video || null }, id)
    const { codProduto } = this.entry
    return insertRating({ ...words, codProduto, codCliente: String(idClient), nota: stars, urlVideo: video })
  }

  #keep(review: ReviewModel) {
    this.entry.avaliacao = review
    this.isVideoRedone = false
    this.written = writtenIn(review)
    this.ratings.notifyListeners()
  }
}

function writtenIn(review?: ReviewModel | null): WrittenReview {
  const { nota = 0, titulo = '', textoAvaliacao = '', urlVideo = '' } = review ?? {}
  return { stars: nota, title: titulo, text: textoAvaliacao, video: urlVideo }
}
