import { type Answer, Refused } from '#/core/repository/http'

/** Thrown if the checkout service says that the cart doesn't exist. */
export class CartGone extends Error {
  override name = 'CartGone'
}

/**
 * Returns the checkout service's answer. Throws `CartGone` if the cart doesn't exist, and `Refused` if the service refuses with a
 * message for the customer. A 404 without JSON doesn't count, because a gateway has sent it.
 */
export function throwIfRefused(answer: Answer) {
  const { status, json, isRefusal } = answer
  if (status === 404 && json !== undefined) throw new CartGone()
  const { text, has } = answer.read()
  // next to an `error`, the message is written for developers
  const messageForCustomer = answer.read('results').text('message') || (has('error') ? '' : text('message'))
  if (isRefusal && messageForCustomer) throw new Refused(messageForCustomer)
  return answer
}
