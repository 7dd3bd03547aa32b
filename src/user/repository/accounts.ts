import { Data } from '#/appConfig/Data'
import { findList, isRecord, read, readUsableEntries } from '#/core/models/read'
import { type Answer, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import type { UserDataModel } from '#/user/models/UserDataModel'
import { readOutcome } from './outcome'
import { encryptPassword } from './passwords'

/** The part of an account that the app may see before the customer has signed in. */
export type AccountModel = ReturnType<typeof AccountModel.fromJson>

export const AccountModel = {
  fromJson(json: unknown) {
    const { requiredInteger, text } = read(json)
    return {
      code: requiredInteger('codCliente'),
      name: text('nome'),
      email: text('email'),
      typePerson: text('tipoPessoa').toUpperCase(),
    }
  },
}

/** Returns the accounts with this e-mail address. Undefined if the service gives no clear answer. */
export const findUserByEmail = async (email: string) =>
  readAccounts(await post(Environment.urlClient, '/cliente/email', { email }))

/** Returns the accounts with this CPF or CNPJ, given without separators. Undefined if the service gives no clear answer. */
export const findUserByDocument = async (documento: string) =>
  readAccounts(await post(Environment.urlClient, '/cliente/documento', { documento }))

function readAccounts({ isOk, isRefusal, hasFoundNothing, status, json }: Answer) {
  // the service may refuse the request because nobody has this e-mail address or document
  const isRefusedAsUnknown = isRefusal && [400, 422].includes(status)
  if (hasFoundNothing || isRefusedAsUnknown) return []
  const isReadable = isOk && typeof json === 'object'
  if (!isReadable) return undefined // nobody knows whether there are accounts
  return readUsableEntries(extractAccounts(json), AccountModel.fromJson)
}

function extractAccounts(json: unknown) {
  // `{ results: [account, account] }`, `{ results: account }` or `[account, account]`
  const results = isRecord(json) ? json.results : json
  const isSingleAccount = read(results).has('codCliente')
  return isSingleAccount ? [results] : (findList(results) ?? [])
}

/** If the account was created, the returned outcome contains the customer's code: `value.integer('codCliente')`. */
export async function createAccount({ phone, senha, ...record }: Omit<UserDataModel, 'codCliente'> & { senha: string }) {
  const body = {
    ...record,
    // adds the fields `ddd` and `telefone`
    ...phone,
    senha: encryptPassword(senha),
    ip: Data.deviceIp,
  }
  return readOutcome(await post(Environment.urlClient, '/cliente/v2', body))
}
