import { read } from '#/core/models/read'
import { del, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

const auxToken = { token: 'aux' } as const

/** Returns the partners whose links the customer has tapped, each with the time of the last tap. Empty after an error status. */
export async function getAffiliates(customer: number) {
  const answer = await get(Environment.urlAux, path`/afiliados/${customer}`, auxToken)
  if (!answer.isOk) return []
  return answer.parseWholeList(parseAffiliate) ?? [] // the answer itself is the list
}

function parseAffiliate(json: unknown) {
  const { code, text } = read(json)
  return { code: code('codAfiliado'), updatedAt: text('updatedAt') }
}

export async function saveAffiliates(codAfiliado: string, customer: number) {
  await post(Environment.urlAux, '/afiliados', { codCli: String(customer), codAfiliado }, auxToken)
}

export async function deleteAffiliates(customer: number) {
  await del(Environment.urlAux, path`/afiliados/${customer}`, auxToken)
}
