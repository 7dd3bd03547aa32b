import type { PhoneModel } from '#/core/models/PhoneModel'
import type { UserDataModel } from '#/core/models/UserDataModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

/** The service wants every key, and null for what the customer doesn't have. */
export async function changeUser({ phone, ...record }: UserDataModel & { phone: PhoneModel }) {
  const { codCliente, nomeRazaoSocial = null, nomeComprador = null, documento = null, tipoPessoa } = record
  const body = { codCliente, nomeRazaoSocial, nomeComprador, documento, tipoPessoa, ...phone }
  return outcomeOf(await put(Environment.urlClient, '/cliente/v2', body))
}

export const changeEmail = async (codCliente: number, email: string) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/email/v2', { codCliente, email }))
