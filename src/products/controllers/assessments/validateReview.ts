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
  /** The store checks the text and the video separately. A locked part is being checked or was approved. */
  isTextLocked: boolean
  isVideoLocked: boolean
}

const requiredText = 'este campo é requerido'

export function validateReview({ stars, title, text, video }: ReviewDraft, rules: ReviewRules): ReviewErrors {
  const { minReviewLength, isVideoInvalid, isTextLocked, isVideoLocked } = rules
  // A review needs a title and a text, or a video, or all three. A locked part can't be changed, so it doesn't count.
  // Here, a title or a text is enough, because the other one is then required below.
  const sendsTexts = !!(title || text) && !isTextLocked
  const sendsVideo = !!video && !isVideoLocked
  const isVideoRequired = !sendsTexts
  // with a video, title and text may both be left out, but not only one of them
  const isTitleRequired = !sendsVideo || !!text
  const isTextRequired = !sendsVideo || !!title
  const videoError = isVideoInvalid ? 'url do vídeo inválida ou vídeo não existe' : undefined
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    title: getTextError(title, { isRequired: isTitleRequired, min: 3, max: 100 }),
    text: getTextError(text, { isRequired: isTextRequired, min: minReviewLength, max: 3000 }),
    video: isVideoRequired && !video.trim() ? requiredText : videoError,
  }
}

function getTextError(text: string, { isRequired, min, max }: { isRequired: boolean; min: number; max: number }) {
  const { length } = text.trim()
  if (!length) return isRequired ? requiredText : undefined
  if (length < min) return `por favor, forneça ao menos ${min} caracteres.`
  if (length > max) return `por favor, forneça ao máximo ${max} caracteres.`
}
