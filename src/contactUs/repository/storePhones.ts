import { read } from '#/core/models/read'
import { get, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Where customers call, by area code. */
export const fetchStorePhones = () =>
  toResult(get(Environment.urlAux, '/places', { token: 'aux' }), answer =>
    answer.list(undefined, toStorePhone)?.sort((one, other) => (getAreaCode(one.phone) < getAreaCode(other.phone) ? -1 : 1)),
  )

function toStorePhone(json: unknown) {
  const { text } = read(json)
  return { title: text('title'), phone: text('phone') }
}

/** "(11) 4000-0100" -> "11)"; numbers without an area stand where their digits put them. */
const getAreaCode = (phone: string) => phone.slice(1, 4)
