import { read } from '#/core/models/read'
import { del, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'

const options = { token: 'aux' } as const

/** The partners that led the customer here, with the time of the last click as the service writes it. */
export async function getAffiliates(customer: number) {
  const answer = await get(Environment.urlAux, path`/afiliados/${customer}`, options)
  const affiliate = (json: unknown) => ({ code: read(json).code('codAfiliado'), updatedAt: read(json).text('updatedAt') })
  return (answer.isOk && answer.list(undefined, affiliate)) || []
}

export async function saveAffiliates(codAfiliado: string, customer: number) {
  await post(Environment.urlAux, '/afiliados', { codCli: String(customer), codAfiliado }, options)
}

export async function deleteAffiliates(customer: number) {
  await del(Environment.urlAux, path`/afiliados/${customer}`, undefined, options)
}
