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

const missingFieldError = 'este campo é requerido'

export function validateReview(draft: ReviewDraft, rules: ReviewRules): ReviewErrors {
  const { stars, title, text, video } = draft
  const required = getRequiredFields(draft, rules)
  const isVideoMissing = required.video && !video.trim()
  const invalidVideoError = rules.isVideoInvalid ? 'url do vídeo inválida ou vídeo não existe' : undefined
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    title: getTextError(title, { isRequired: required.title, min: 3, max: 100 }),
    text: getTextError(text, { isRequired: required.text, min: rules.minReviewLength, max: 3000 }),
    video: isVideoMissing ? missingFieldError : invalidVideoError,
  }
}

/** A review needs a title and a text, or a video, or all three. If one part is locked, the customer must fill in the other. */
function getRequiredFields({ title, text, video }: ReviewDraft, { isTextLocked, isVideoLocked }: ReviewRules) {
  const sendsVideo = !!video && !isVideoLocked
  const sendsTitleOrText = !!(title || text) && !isTextLocked
  const isVideoRequired = !sendsTitleOrText
  if (!sendsVideo) return { title: true, text: true, video: isVideoRequired }
  // next to a video, the customer may leave out the title and the text, but not only one of them
  return { title: !!text, text: !!title, video: isVideoRequired }
}

function getTextError(text: string, { isRequired, min, max }: { isRequired: boolean; min: number; max: number }) {
  const { length } = text.trim()
  if (!length) return isRequired ? missingFieldError : undefined
  if (length < min) return `por favor, forneça ao menos ${min} caracteres.`
  if (length > max) return `por favor, forneça ao máximo ${max} caracteres.`
}
