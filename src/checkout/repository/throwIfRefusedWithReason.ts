import { type Answer, Refused } from '#/core/repository/http'

/** Thrown if the checkout service says that the cart doesn't exist. */
export class CartGone extends Error {
  override name = 'CartGone'
}

/** Thrown if the checkout service refuses to show a cart, and the app has no reason to show to the customer. */
export class RefusedWithoutReason extends Error {
  override name = 'RefusedWithoutReason'
}

/** Throws `CartGone` if the cart doesn't exist, and `Refused` if the service refuses with a message for the customer. */
export function throwIfRefusedWithReason(answer: Answer) {
  const isCartGone = answer.status === 404 && answer.json !== undefined // the 404 of a gateway rarely has JSON
  if (isCartGone) throw new CartGone()
  const message = readMessageForCustomer(answer)
  if (answer.isRefusal && message) throw new Refused(message)
}

export function readMessageForCustomer(answer: Answer) {
  const { has, text } = answer.read()
  const messageInResults = answer.read('results').text('message')
  if (messageInResults) return messageInResults
  // if the answer has an `error`, its message is for developers, so don't show it to the customer
  return has('error') ? '' : text('message')
}
