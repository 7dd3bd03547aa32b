import { isRecord } from '#/core/models/read'
import { del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'

const auxToken = { token: 'aux' } as const

/** Tells the service which cart this phone uses. Returns false after an error status. */
export async function saveCartToRecover(cartId: number, tokenClient: string) {
  const answer = await post(Environment.urlAux, '/carts', { tokenClient, cartId }, auxToken)
  return answer.isOk
}

export async function updateSavedCart(productIds: number[], token: string) {
  const items = productIds.map(productId => ({ productId }))
  await put(Environment.urlAux, path`/carts/${token}/items`, { items }, auxToken)
}

/** Returns the number of the cart that the service has saved for this phone. Null if there is none. Throws if that fails. */
export async function recoverSavedCart(token: string) {
  const answer = await get(Environment.urlAux, path`/carts/${token}`, auxToken)
  const isUnreadable = answer.isOk && !isRecord(answer.json)
  // a failure doesn't mean that there is no saved cart, so throw instead of returning null
  if (answer.isFailing || isUnreadable) throw new UnknownException(`Status ${answer.status}`)
  if (!answer.isOk) return null // a refusal: the service has no cart for this phone
  return answer.read().integer('cartId', null)
}

export async function deleteCartToRecover(token: string) {
  await del(Environment.urlAux, path`/carts/${token}`, auxToken)
}
