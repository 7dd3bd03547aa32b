import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import type { SocialProvider } from '#/platform/socialSignIn'
import { readOutcome } from './outcome'

export async function signIn(codCliente: number, password: string) {
  const senha = encrypted(password, { islogin: true })
  return readOutcome(await post(Environment.urlClient, '/cliente/login', { codCliente, senha, ip: Data.deviceIp }))
}

/** Sends a key of six digits to the account's e-mail. */
export const sendAccessKey = async (codCliente: number) =>
  readOutcome(await post(Environment.urlClient, '/cliente/chave-acesso', { codCliente }))

export const signInWithKey = async (codCliente: number, chave: string) =>
  readOutcome(await post(Environment.urlClient, '/cliente/chave-acesso/validar', { codCliente, chave }))

/** Gives the customer's `codCliente`, or `nome` and `email` of someone who has no account yet. */
export const signInSocial = async (provedor: SocialProvider, token: string) =>
  readOutcome(await post(Environment.urlClient, '/cliente/login-social', { provedor, token }))
