import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** By the name in the shop's address, or by its code; null when there is none, undefined when the service doesn't tell. */
export async function getSeller(key: string) {
  const answer = await get(Environment.urlProduct, path`/mktplace/seller/${key}`).catch(() => undefined)
  if (answer?.status === 404) return null
  return answer?.isOk ? answer.read().inner('results', SellerModel.fromJson) : undefined
}
