import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

const failure = 'Falha ao alterar senha'

/** Gives the service's word; `isPasswordChanged` tells what it means. The same text as old and new password only checks it. */
export async function changePassword(code: number, current: string, password: string) {
  const word = await askToChange(code, current, password).catch(() => '')
  if (word) return word
  // it may be changed all the same: then the new one opens the account by now
  const check = await askToChange(code, password, password)
  return isPasswordChanged(check) ? check : failure
}

async function askToChange(codCliente: number, senhaAntiga: string, senha: string) {
  const body = { codCliente, senha, repitaSenha: senha, senhaAntiga, ip: Data.deviceIp }
  const answer = await put(Environment.urlClient, '/cliente/senha', body)
  return answer.isOk ? answer.read('results').text('message') : ''
}

/** For a customer who signed in by access key and may not know the password. */
export async function changePasswordWithKey(codCliente: number, chave: string, password: string) {
  const senha = encrypted(password, { islogin: true })
  const body = { codCliente, chave, senha, repitaSenha: senha, ip: Data.deviceIp }
  return outcomeOf(await put(Environment.urlClient, '/cliente/senha/chave', body))?.message || failure
}

export const isPasswordChanged = (message: string) => message.trim().toUpperCase() === 'SENHA ALTERADA COM SUCESSO'
