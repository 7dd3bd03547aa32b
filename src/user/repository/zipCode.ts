import { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Returns the address of a postal code. `value` is null if the code doesn't exist. */
export function getZipcode(zipCode: string) {
  const noAddress = null
  const digits = zipCode.replaceAll('-', '')
  const headers = { Accept: 'application/json', 'Content-Type': 'application/json; charset=utf-8' }
  return toResult(
    get(Environment.urlZipCode, path`/${digits}`, { headers }),
    answer => {
      const address = ZipCodeModel.fromJson(answer.json)
      return address.cep ? address : noAddress
    },
    noAddress, // the result if the service answers with "not found" (404)
  )
}
