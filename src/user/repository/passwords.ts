import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { type Answer, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'

export function changePassword(codCliente: number, senhaAntiga: string, senha: string) {
  const body = { codCliente, senha, repitaSenha: senha, senhaAntiga, ip: Data.deviceIp }
  return put(Environment.urlClient, '/cliente/senha', body).then(readPasswordOutcome)
}

/** For customers who have signed in with an access key, because they may not know the old password. */
export function changePasswordWithKey(codCliente: number, chave: string, password: string) {
  const senha = encrypted(password, { islogin: true })
  const body = { codCliente, chave, senha, repitaSenha: senha, ip: Data.deviceIp }
  return put(Environment.urlClient, '/cliente/senha/chave', body).then(readPasswordOutcome)
}

/**
 * Checks the customer's password by replacing it with itself, because no service only checks one. The service refuses that if
 * the password is wrong. Returns undefined if the answer is unclear.
 */
export const isPasswordCorrect = async (code: number, password: string) =>
  (await changePassword(code, password, password))?.response

/** Compares the message, because nothing else in the answer says whether the password was changed. */
function readPasswordOutcome(answer: Answer) {
  const message = answer.isOk ? answer.read('results').text('message') : ''
  return message ? { response: message.trim().toUpperCase() === 'SENHA ALTERADA COM SUCESSO', message } : undefined
}
