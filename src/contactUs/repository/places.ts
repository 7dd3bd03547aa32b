import { read } from '#/core/models/read'
import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Where customers call; none, not even an empty list, when the service doesn't tell. */
export async function getPlaces() {
  const answer = await get(Environment.urlAux, '/places', { token: 'aux' }).catch(() => undefined)
  if (!answer?.isOk) return
  return answer.list(undefined, json => {
    const { text } = read(json)
    return { title: text('title'), phone: text('phone') }
  })
}
