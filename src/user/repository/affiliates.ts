import { Data } from '#/appConfig/Data'
import { path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome } from './outcome'

/** Adds the customer to the affiliate program or removes them. Accepting the program's terms is a separate request. */
export async function setAffiliate(code: number, isLinked: boolean) {
  const body = { codCliente: String(code), vincular: isLinked }
  return readOutcome(await post(Environment.urlClient, '/cliente/vincular-filiado', body))
}

export async function acceptTermAffiliate(code: number) {
  const body = { codCliente: String(code), canal: 'APP', ip: Data.deviceIp }
  return readOutcome(await put(Environment.urlClient, '/cliente/privacidade/afiliado', body))
}

export const cancelTermAffiliate = async (code: number) =>
  readOutcome(await put(Environment.urlClient, path`/cliente/${code}/remover-aceite-filiado`))
