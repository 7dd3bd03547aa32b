import { read } from '#/core/models/read'
import { found, get } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Where customers call, by area code. */
export const getPlaces = () =>
  found(get(Environment.urlAux, '/places', { token: 'aux' }), answer =>
    answer.list(undefined, place)?.sort((one, other) => (areaOf(one.phone) < areaOf(other.phone) ? -1 : 1)),
  )

function place(json: unknown) {
  const { text } = read(json)
  return { title: text('title'), phone: text('phone') }
}

/** "(11) 4000-0100" -> "11)"; numbers without an area stand where their digits put them. */
const areaOf = (phone: string) => phone.slice(1, 4)
