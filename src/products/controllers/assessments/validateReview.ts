import type { ReviewDraft } from '#/products/models/ReviewModel'

export type ReviewErrors = Partial<Record<keyof ReviewDraft, string>>

interface ReviewToValidate {
  draft: ReviewDraft
  minReviewLength: number
  isVideoInvalid: boolean
  /** The store checks the text and the video separately. A locked part is being checked or was approved. */
  isTextLocked: boolean
  isVideoLocked: boolean
}

const missingFieldError = 'este campo é requerido'

/** A review needs a text with a title, a video, or both. If one of these is locked against changes, the other is required. */
export function validateReview(review: ReviewToValidate): ReviewErrors {
  const { draft, minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked } = review
  const { stars, title, text, video } = draft
  const hasTitleOrText = !!(title || text)
  const hasNewVideo = !!video && !isVideoLocked
  // next to a new video, the customer may leave out the title and the text, but not only one of them
  const isTitleRequired = !!text || !hasNewVideo
  const isTextRequired = !!title || !hasNewVideo
  const isVideoRequired = isTextLocked || !hasTitleOrText
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    // The customer can't correct a locked title or text. It may break today's rules, because the store can change them.
    title: isTextLocked ? undefined : getTextError(title, { isRequired: isTitleRequired, min: 3, max: 100 }),
    text: isTextLocked ? undefined : getTextError(text, { isRequired: isTextRequired, min: minReviewLength, max: 3000 }),
    video: getVideoError(video, { isRequired: isVideoRequired, isInvalid: isVideoInvalid }),
  }
}

function getVideoError(video: string, { isRequired, isInvalid }: { isRequired: boolean; isInvalid: boolean }) {
  if (isRequired && !video.trim()) return missingFieldError
  if (isInvalid) return 'url do vídeo inválida ou vídeo não existe'
}

function getTextError(text: string, { isRequired, min, max }: { isRequired: boolean; min: number; max: number }) {
  const { length } = text.trim()
  if (!length) return isRequired ? missingFieldError : undefined
  if (length < min) return `por favor, forneça ao menos ${min} caracteres.`
  if (length > max) return `por favor, forneça ao máximo ${max} caracteres.`
}
