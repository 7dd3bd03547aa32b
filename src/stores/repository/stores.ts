import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { StoreModel } from '#/stores/models/StoreModel'

/** None, not even an empty list, when the service doesn't tell. */
export async function getAllStores() {
  const answer = await get(Environment.urlGeneric, '/lojas-fisicas').catch(() => undefined)
  return answer?.isOk ? answer.list('results', StoreModel.fromJson) : undefined
}
