import { type Answer, Refused } from '#/core/repository/http'

/** The service says that it has no such cart. */
export class CartGone extends Error {
  override name = 'CartGone'
}

/** What the checkout answers, unless it refuses. A 404 without a readable answer comes from somewhere else. */
export function throwIfRefused(answer: Answer) {
  const { status, json, isRefusal } = answer
  if (status === 404 && json !== undefined) throw new CartGone()
  const { text, has } = answer.read()
  // words beside the name of an `error` are for developers
  const words = answer.read('results').text('message') || (has('error') ? '' : text('message'))
  if (isRefusal && words) throw new Refused(words)
  return answer
}
