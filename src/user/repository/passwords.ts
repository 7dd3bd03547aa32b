import { Data } from '#/appConfig/Data'
import { encrypted } from '#/core/functions/Functions'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

const failure = 'Falha ao alterar senha'

/** Gives the service's word; `isPasswordChanged` tells what it means. The same text as old and new password only checks it. */
export async function changePassword(codCliente: number, current: string, senha: string) {
  const body = { codCliente, senha, repitaSenha: senha, senhaAntiga: current, ip: Data.deviceIp }
  const answer = await put(Environment.urlClient, '/cliente/senha', body)
  return (answer.isOk && answer.read('results').text('message')) || failure
}

/** For a customer who signed in by access key and may not know the password. */
export async function changePasswordWithKey(codCliente: number, chave: string, password: string) {
  const senha = encrypted(password, { islogin: true })
  const body = { codCliente, chave, senha, repitaSenha: senha, ip: Data.deviceIp }
  return outcomeOf(await put(Environment.urlClient, '/cliente/senha/chave', body))?.message || failure
}

export const isPasswordChanged = (message: string) => message.trim().toUpperCase() === 'SENHA ALTERADA COM SUCESSO'
