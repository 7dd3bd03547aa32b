import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { AddressModel } from '#/user/models/AddressModel'

/** Without those that the customer removed. */
export async function getAllAddress(code: number) {
  const answer = await get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } })
  const { flag, list } = answer.read('results')
  return answer.isOk && flag('response') ? list('value', AddressModel.fromJson) : []
}
