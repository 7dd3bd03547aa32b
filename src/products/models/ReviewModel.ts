import { read } from '#/core/models/read'

export type ReviewModel = ReturnType<typeof ReviewModel.fromJson>

/** What the customer has typed into the form for a review. */
export interface ReviewDraft {
  /** 1 to 5, or 0 until the customer chooses. */
  stars: number
  title: string
  text: string
  /** A link, or an empty text. */
  video: string
}

/** AG: waiting for approval. AP: approved. RE: rejected. */
export type ReviewStatus = 'AG' | 'AP' | 'RE'

export const isRejected = (status: ReviewStatus | undefined) => status === 'RE'

/** The customer's own review of a product. The store approves or rejects the text and the video separately. */
export const ReviewModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, text, has } = read(json)
    // in some answers, the id and the text have other keys
    const idKey = has('codAvaliacao') ? 'codAvaliacao' : 'id'
    const textKey = has('textoAvaliacao') ? 'textoAvaliacao' : 'avaliacao'
    return {
      codAvaliacao: requiredInteger(idKey),
      nota: integer('nota'),
      titulo: text('titulo'),
      textoAvaliacao: text(textKey),
      urlVideo: text('urlVideo'),
      statusTexto: parseReviewStatus(text('statusTexto')),
      statusVideo: parseReviewStatus(text('statusVideo')),
      /** Why the store has rejected the text or the video: HTML with one `li` for each reason. */
      motivoReprovacaoTexto: text('motivoReprovacaoTexto'),
      motivoReprovacaoVideo: text('motivoReprovacaoVideo'),
    }
  },
}

const parseReviewStatus = (text: string) => (['AG', 'AP', 'RE'].includes(text) ? (text as ReviewStatus) : undefined)
