import { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { get, NoConnection, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** None when there is no such postal code. A failing service throws: the code may be right all the same. */
export async function getZipcode(zipCode: string) {
  const answer = await get(Environment.urlZipCode, path`/${zipCode.replaceAll('-', '')}`, {
    headers: { Accept: 'application/json', 'Content-Type': 'application/json; charset=utf-8' },
  })
  if (answer.status >= 500 || (answer.isOk && answer.json === undefined)) throw new NoConnection(true)
  const place = ZipCodeModel.fromJson(answer.json)
  return answer.isOk && place.cep ? place : undefined
}
