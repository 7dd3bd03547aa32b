import { type Answer, Refused } from '#/core/repository/http'

/** The service says that it has no such cart. */
export class CartGone extends Error {
  override name = 'CartGone'
}

/** These speak of the app's login or its haste, not of what the customer wants. */
const technical = [401, 408, 429]

/** What the checkout answers, unless it refuses. A 404 without a readable answer comes from somewhere else. */
export function unlessRefused(answer: Answer) {
  const { status, json } = answer
  if (status === 404 && json !== undefined) throw new CartGone()
  const { text, has } = answer.read()
  // words beside the name of an `error` are for developers
  const words = answer.read('results').text('message') || (has('error') ? '' : text('message'))
  if (status >= 400 && status < 500 && !technical.includes(status) && words) throw new Refused(words)
  return answer
}
