import { ZipCodeModel } from '#/core/models/ZipCodeModel'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Null when there is no such postal code. */
export function getZipcode(zipCode: string) {
  const headers = { Accept: 'application/json', 'Content-Type': 'application/json; charset=utf-8' }
  return toResult(
    get(Environment.urlZipCode, path`/${zipCode.replaceAll('-', '')}`, { headers }),
    answer => {
      const place = ZipCodeModel.fromJson(answer.json)
      return place.cep ? place : null
    },
    null,
  )
}
