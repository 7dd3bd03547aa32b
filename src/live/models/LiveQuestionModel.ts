import { read } from '#/core/models/read'
import type { StoredDocument } from '#/platform/documentStore'

export type LiveQuestionModel = ReturnType<typeof LiveQuestionModel.fromDocument>

/** A question in a live sale. Viewers may answer the question while `isOpen` is true. */
export const LiveQuestionModel = {
  fromDocument({ id, fields }: StoredDocument) {
    const { text, flag, decimal } = read(fields)
    return {
      id,
      order: decimal('ordem'),
      title: text('titulo'),
      answers: (['r1', 'r2', 'r3', 'r4'] as const).map(key => ({ key, text: text(key) })),
      correctAnswer: text('correta'),
      isOpen: flag('exibe'),
    }
  },
}
