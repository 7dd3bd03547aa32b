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

interface Change {
  /** What the service says of it. */
  ask: Promise<{ response: boolean; message: string } | undefined>
  /** Reads anew what the service keeps. Whether that matches all that was sent. */
  holds: () => Promise<boolean>
  /** For the customer, where the service finds no words. */
  done?: string
  failure?: string
}

/**
 * What became of a change. Only a yes is the last word on it: the answer may be lost, and a second try be refused because
 * the first was heard.
 */
export async function settled({ ask, holds, done = '', failure = '' }: Change) {
  const outcome = await ask.catch(() => undefined)
  if (outcome?.response) return { isDone: true, message: outcome.message || done }
  const isDone = await holds().catch(() => false)
  return { isDone, message: isDone ? done : outcome?.message || failure }
}
