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

/** What became of something that a service was asked to do. */
export interface Outcome {
  response: boolean
  message?: string
  fault?: string
}

interface Change {
  /** Sends it. None when the service has no say. */
  ask: () => Promise<Outcome | undefined>
  /** Reads anew what the service keeps: whether that is all that was sent. None when it can't be read. */
  holds: () => Promise<boolean | undefined>
  /** It may be done already, and asked for once more it would do harm: looks first, and sends nothing until that is clear. */
  looksFirst?: boolean
  /** For the customer, where the service finds no words. */
  done?: string
  failure?: string
}

/**
 * What became of a change. Only a yes is the last word on it: the answer may be lost, and a second try be refused because
 * the first was heard. `isUnclear`: the service may still be at work on it.
 */
export async function settled({ ask, holds, looksFirst = false, done = '', failure = '' }: Change) {
  const look = () => holds().catch(() => undefined)
  const wasDone = looksFirst ? await look() : false
  const outcome = wasDone === false ? await ask().catch(() => undefined) : undefined
  if (outcome?.response) return { isDone: true, isUnclear: false, message: outcome.message || done }
  if (wasDone || (wasDone === false && (await look()))) return { isDone: true, isUnclear: false, message: done }
  return { isDone: false, isUnclear: !outcome, message: outcome?.message || failure, fault: outcome?.fault }
}
