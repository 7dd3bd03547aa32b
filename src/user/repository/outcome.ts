import { read } from '#/core/models/read'
import type { Answer } from '#/core/repository/http'

/** What a service says of something it was asked to do. None when it had no say. */
export function outcomeOf(answer: Answer) {
  const results = answer.read('results')
  const response = results.flag('response', null)
  if (!answer.isOk || response === null) return
  const [firstFault = ''] = results.list('validacoes', json => read(json).text('mensagem'))
  return {
    /** Whether it was done. */
    response,
    /** For the customer. */
    message: results.text('message') || firstFault,
    /** What is wrong with the data. */
    fault: firstFault,
    /** Readers of what came with it. */
    value: results.inner('value', read) ?? read({}),
  }
}
