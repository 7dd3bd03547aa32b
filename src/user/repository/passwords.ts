import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { type Answer, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'

export function changePassword(codCliente: number, senhaAntiga: string, senha: string) {
  const body = { codCliente, senha, repitaSenha: senha, senhaAntiga, ip: Data.deviceIp }
  return put(Environment.urlClient, '/cliente/senha', body).then(readPasswordOutcome)
}

/** For a customer who signed in by access key and may not know the password. */
export function changePasswordWithKey(codCliente: number, chave: string, password: string) {
  const senha = encrypted(password, { islogin: true })
  const body = { codCliente, chave, senha, repitaSenha: senha, ip: Data.deviceIp }
  return put(Environment.urlClient, '/cliente/senha/chave', body).then(readPasswordOutcome)
}

/** No service tells a password. One that takes its own place changes nothing, and is taken only where it is the right one. */
export const isPasswordCorrect = async (code: number, password: string) =>
  (await changePassword(code, password, password))?.response

/** Its text alone says whether the service did it. */
function readPasswordOutcome(answer: Answer) {
  const message = answer.isOk ? answer.read('results').text('message') : ''
  return message ? { response: message.trim().toUpperCase() === 'SENHA ALTERADA COM SUCESSO', message } : undefined
}
