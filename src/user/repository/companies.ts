import { get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CompanyModel } from '#/user/models/CompanyModel'

/** The inactive ones too. */
export async function getAllCompany(code: number) {
  const answer = await get(Environment.urlClient, path`/cliente/${code}/filiais`)
  const { flag, list } = answer.read('results')
  return answer.isOk && flag('response') ? list('value', CompanyModel.fromJson) : []
}
