import { isRecord } from '#/core/models/read'
import { del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'

const options = { token: 'aux' } as const

export async function saveCartToRecover(cartId: number, tokenClient: string) {
  return (await post(Environment.urlAux, '/carts', { tokenClient, cartId }, options)).isOk
}

export async function updateSavedCart(productIds: number[], token: string) {
  await put(Environment.urlAux, path`/carts/${token}/items`, { items: productIds.map(productId => ({ productId })) }, options)
}

/** Number of the cart that was last used on this phone; null without one. A service that fails doesn't say there is none. */
export async function recoverSavedCart(token: string) {
  const answer = await get(Environment.urlAux, path`/carts/${token}`, options)
  if (answer.isUnclear || (answer.isOk && !isRecord(answer.json))) throw new UnknownException(`Status ${answer.status}`)
  return answer.isOk ? answer.read().integer('cartId', null) : null
}

export async function deleteCartToRecover(token: string) {
  await del(Environment.urlAux, path`/carts/${token}`, undefined, options)
}
