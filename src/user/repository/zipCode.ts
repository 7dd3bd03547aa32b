import { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** The value is null if the postal code doesn't exist. */
export function getZipcode(zipCode: string) {
  const headers = { Accept: 'application/json', 'Content-Type': 'application/json; charset=utf-8' }
  return toResult(
    get(Environment.urlZipCode, path`/${zipCode.replaceAll('-', '')}`, { headers }),
    answer => {
      const address = ZipCodeModel.fromJson(answer.json)
      return address.cep ? address : null
    },
    null,
  )
}
