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
  const isCartGone = status === 404 && json !== undefined // the 404 of a gateway has no JSON
  if (isCartGone) throw new CartGone()
  const { text, has } = answer.read()
  // if the answer also has an `error`, this message is for developers, not for the customer
  const outerMessage = has('error') ? '' : text('message')
  const messageForCustomer = answer.read('results').text('message') || outerMessage
  if (isRefusal && messageForCustomer) throw new Refused(messageForCustomer)
  return answer
}
