import { Data } from '#/appConfig/Data'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import type { SocialProvider } from '#/platform/socialSignIn'
import { readOutcome } from './outcome'
import { encryptPassword } from './passwords'

export async function signIn(codCliente: number, password: string) {
  const body = { codCliente, senha: encryptPassword(password), ip: Data.deviceIp }
  return readOutcome(await post(Environment.urlClient, '/cliente/login', body))
}

/** Sends a six-digit key to the account's e-mail address. */
export const sendAccessKey = async (codCliente: number) =>
  readOutcome(await post(Environment.urlClient, '/cliente/chave-acesso', { codCliente }))

export const signInWithKey = async (codCliente: number, chave: string) =>
  readOutcome(await post(Environment.urlClient, '/cliente/chave-acesso/validar', { codCliente, chave }))

/** In the returned outcome, `value` contains `codCliente` or, for a person without an account, their `nome` and `email`. */
export const signInSocial = async (provedor: SocialProvider, token: string) =>
  readOutcome(await post(Environment.urlClient, '/cliente/login-social', { provedor, token }))
