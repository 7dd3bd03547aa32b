export interface ReviewDraft {
  /** 1 to 5; 0 while none is chosen. */
  stars: number
  title: string
  text: string
  video: string
}

export type ReviewErrors = Partial<Record<keyof ReviewDraft, string>>

interface Rules {
  minReviewLength: number
  isVideoInvalid: boolean
  /** The store looks at the words, or at the video, already: then the other must be filled to change anything. */
  isTextLocked: boolean
  isVideoLocked: boolean
}

const requiredText = 'este campo é requerido'

/** A review has stars, and words with a title or a video. */
export function validateReview({ stars, title, text, video }: ReviewDraft, rules: Rules): ReviewErrors {
  const { minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked } = rules
  const [titleLength, textLength] = [title.trim().length, text.trim().length]
  const isTitleMissing = !titleLength && (!!text || !video || isVideoLocked)
  const isTextMissing = !textLength && (!!title || !video || isVideoLocked)
  const isVideoMissing = !video.trim() && ((!title && !text) || isTextLocked)
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    title: isTitleMissing ? requiredText : validateLength(titleLength, 3, 100),
    text: isTextMissing ? requiredText : validateLength(textLength, minReviewLength, 3000),
    video: isVideoMissing ? requiredText : isVideoInvalid ? 'url do vídeo inválida ou vídeo não existe' : undefined,
  }
}

function validateLength(length: number, least: number, most: number) {
  if (length && length < least) return `por favor, forneça ao menos ${least} caracteres.`
  if (length > most) return `por favor, forneça ao máximo ${most} caracteres.`
}
