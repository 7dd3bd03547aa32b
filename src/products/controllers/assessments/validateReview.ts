export interface ReviewDraft {
  /** 1 to 5, or 0 until the customer chooses. */
  stars: number
  title: string
  text: string
  video: string
}

export type ReviewErrors = Partial<Record<keyof ReviewDraft, string>>

interface ReviewRules {
  minReviewLength: number
  isVideoInvalid: boolean
  /**
   * The store checks the text and the video separately. Once it has received or approved one of them, that one is locked. The
   * customer can then only add or change the other one, which is therefore required.
   */
  isTextLocked: boolean
  isVideoLocked: boolean
}

const requiredText = 'este campo é requerido'

/** Returns the error text of each field. A review needs stars, and also a title with a text, or a video. */
export function validateReview({ stars, title, text, video }: ReviewDraft, rules: ReviewRules): ReviewErrors {
  const { minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked } = rules
  const [titleLength, textLength] = [title.trim().length, text.trim().length]
  const isTextRequired = !video || isVideoLocked
  const isVideoRequired = (!title && !text) || isTextLocked
  const isTitleMissing = !titleLength && (isTextRequired || !!text)
  const isTextMissing = !textLength && (isTextRequired || !!title)
  const isVideoMissing = !video.trim() && isVideoRequired
  const videoError = isVideoInvalid ? 'url do vídeo inválida ou vídeo não existe' : undefined
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    title: isTitleMissing ? requiredText : validateLength(titleLength, 3, 100),
    text: isTextMissing ? requiredText : validateLength(textLength, minReviewLength, 3000),
    video: isVideoMissing ? requiredText : videoError,
  }
}

/** An empty text is valid here: `validateReview` checks whether it is required. */
function validateLength(length: number, min: number, max: number) {
  if (length && length < min) return `por favor, forneça ao menos ${min} caracteres.`
  if (length > max) return `por favor, forneça ao máximo ${max} caracteres.`
}
