import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { findList, isRecord, read, readList, required } from '#/core/models/read'
import { type Answer, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import type { UserDataModel } from '#/user/models/UserDataModel'
import { readOutcome } from './outcome'

/** What the app may know of an account before anyone has signed in to it. */
export type AccountModel = ReturnType<typeof AccountModel.fromJson>

export const AccountModel = {
  fromJson(json: unknown) {
    const { integer, text } = read(json)
    return {
      code: required(integer('codCliente', null)),
      name: text('nome'),
      email: text('email'),
      typePerson: text('tipoPessoa'),
    }
  },
}

/** The accounts with this address, an empty list for a free one; none when the service doesn't tell. */
export const findUserByEmail = async (email: string) =>
  readAccounts(await post(Environment.urlClient, '/cliente/email', { email }))

/** By CPF or CNPJ, without separators. */
export const findUserByDocument = async (documento: string) =>
  readAccounts(await post(Environment.urlClient, '/cliente/documento', { documento }))

function readAccounts({ isOk, isEmpty, json }: Answer) {
  if (isEmpty) return []
  if (!isOk || !(isRecord(json) || Array.isArray(json))) return
  const results = isRecord(json) ? json.results : json
  const accounts = readList([results].flat(), AccountModel.fromJson)
  return accounts.length ? accounts : readList(findList(results) ?? [], AccountModel.fromJson)
}

/** The new customer's code comes as `codCliente`. */
export async function createAccount({ phone, senha, ...record }: Omit<UserDataModel, 'codCliente'> & { senha: string }) {
  const body = { ...record, ...phone, senha: encrypted(senha, { islogin: true }), ip: Data.deviceIp }
  return readOutcome(await post(Environment.urlClient, '/cliente/v2', body))
}
