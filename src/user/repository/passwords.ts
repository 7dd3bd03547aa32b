import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { type Answer, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Encrypts a password for any request except `changePassword`, which sends it as it is. */
export const encryptPassword = (password: string) => encrypted(password, { islogin: true })

export async function changePassword(codCliente: number, senhaAntiga: string, senha: string) {
  // only this request expects passwords that aren't encrypted
  const body = { codCliente, senha, repitaSenha: senha, senhaAntiga, ip: Data.deviceIp }
  return readPasswordChangeOutcome(await put(Environment.urlClient, '/cliente/senha', body))
}

/** Doesn't need the old password, because the customer has signed in with a key from an e-mail (`chave`). */
export async function changePasswordWithKey(codCliente: number, chave: string, password: string) {
  const senha = encryptPassword(password)
  const body = { codCliente, chave, senha, repitaSenha: senha, ip: Data.deviceIp }
  return readPasswordChangeOutcome(await put(Environment.urlClient, '/cliente/senha/chave', body))
}

/** Checks a password by changing it to itself, because no request only checks one. Returns undefined if the answer is unclear. */
export const isPasswordCorrect = async (code: number, password: string) =>
  (await changePassword(code, password, password))?.isAccepted

function readPasswordChangeOutcome(answer: Answer) {
  const message = answer.isOk ? answer.read('results').text('message') : ''
  if (!message) return undefined
  // Only this text means that the password was changed. The field `response`, which `readOutcome` reads, says nothing about it.
  const isAccepted = message.toUpperCase() === 'SENHA ALTERADA COM SUCESSO'
  return { isAccepted, message }
}
