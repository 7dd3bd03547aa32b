import { isRecord } from '#/core/models/read'
import { del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'

const auxToken = { token: 'aux' } as const

/**
 * Saves the number of this phone's cart at the service, to restore the cart later. Returns false if the service refuses it. Throws if
 * the service fails.
 */
export async function saveCartToRecover(cartId: number, phoneToken: string) {
  const answer = await post(Environment.urlAux, '/carts', { tokenClient: phoneToken, cartId }, auxToken)
  const mayBeDown = answer.isFailing || answer.status === 404 // a gateway sends a 404 while the service is down
  if (mayBeDown) throw new UnknownException(`Status ${answer.status}`)
  return answer.isSuccess
}

/** Replaces the products that the service has saved for this phone's cart. */
export async function updateSavedCart(productIds: number[], phoneToken: string) {
  const items = productIds.map(productId => ({ productId }))
  await put(Environment.urlAux, path`/carts/${phoneToken}/items`, { items }, auxToken)
}

/** Returns the number of this phone's saved cart. Null if the service has none. Throws if the service fails. */
export async function recoverSavedCart(phoneToken: string) {
  const answer = await get(Environment.urlAux, path`/carts/${phoneToken}`, auxToken)
  const isUnclear = answer.isFailing || (answer.isOk && !isRecord(answer.json))
  if (isUnclear) throw new UnknownException(`Status ${answer.status}`) // there may be a cart, so don't return null
  return answer.isOk ? answer.read().integer('cartId', null) : null // without a cart, the service answers with 404
}

export async function deleteCartToRecover(phoneToken: string) {
  await del(Environment.urlAux, path`/carts/${phoneToken}`, auxToken)
}
