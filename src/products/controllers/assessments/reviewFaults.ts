export interface WrittenReview {
  /** 1 to 5; 0 while none is chosen. */
  stars: number
  title: string
  text: string
  video: string
}

export type ReviewFaults = Partial<Record<keyof WrittenReview, string>>

interface Rules {
  minReviewLength: number
  isVideoInvalid: boolean
  /** The store looks at the words, or at the video, already: then the other must be filled to change anything. */
  areWordsSettled: boolean
  isVideoSettled: boolean
}

const required = 'este campo é requerido'

/** A review has stars, and words with a title or a video. */
export function reviewFaults({ stars, title, text, video }: WrittenReview, rules: Rules): ReviewFaults {
  const { minReviewLength, isVideoInvalid, areWordsSettled, isVideoSettled } = rules
  const [titleLength, textLength] = [title.trim().length, text.trim().length]
  const isTitleMissing = !titleLength && (!!text || !video || isVideoSettled)
  const isTextMissing = !textLength && (!!title || !video || isVideoSettled)
  const isVideoMissing = !video.trim() && ((!title && !text) || areWordsSettled)
  return {
    stars: stars ? undefined : 'toque nas estrelas para avaliar',
    title: isTitleMissing ? required : lengthFault(titleLength, 3, 100),
    text: isTextMissing ? required : lengthFault(textLength, minReviewLength, 3000),
    video: isVideoMissing ? required : isVideoInvalid ? 'url do vídeo inválida ou vídeo não existe' : undefined,
  }
}

function lengthFault(length: number, least: number, most: number) {
  if (length && length < least) return `por favor, forneça ao menos ${least} caracteres.`
  if (length > most) return `por favor, forneça ao máximo ${most} caracteres.`
}
