import type { Answer } from '#/core/repository/http'

/** The service says that it has no such cart. */
export class CartGone extends Error {
  override name = 'CartGone'
}

/** A 404 without a readable answer comes from somewhere else. */
export function requireCart(answer: Answer) {
  if (answer.status === 404 && answer.json !== undefined) throw new CartGone()
  return answer
}
