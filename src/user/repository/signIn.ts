import { Data } from '#/appConfig/Data'
import { type Answer, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import type { SocialProvider } from '#/platform/socialSignIn'
import { readOutcome } from './outcome'
import { encryptPassword } from './passwords'

/** Like `readOutcome`, but an empty answer isn't a yes, because nobody may be signed in without a clear one. */
const readSignInOutcome = (answer: Answer) => (answer.isBodyEmpty ? undefined : readOutcome(answer))

export async function signIn(codCliente: number, password: string) {
  const body = { codCliente, senha: encryptPassword(password), ip: Data.deviceIp }
  return readSignInOutcome(await post(Environment.urlClient, '/cliente/login', body))
}

/** Sends a six-digit key to the account's e-mail address. Returns true if the service has done so. */
export async function sendAccessKey(codCliente: number) {
  const answer = await post(Environment.urlClient, '/cliente/chave-acesso', { codCliente })
  return answer.isSuccess
}

export const signInWithKey = async (codCliente: number, chave: string) =>
  readSignInOutcome(await post(Environment.urlClient, '/cliente/chave-acesso/validar', { codCliente, chave }))

/** In the returned outcome, `value` contains `codCliente` or, for a person without an account, their `nome` and `email`. */
export const signInSocial = async (provedor: SocialProvider, token: string) =>
  readSignInOutcome(await post(Environment.urlClient, '/cliente/login-social', { provedor, token }))
