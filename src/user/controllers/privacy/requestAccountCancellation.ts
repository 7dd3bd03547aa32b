import type { UserModel } from '#/core/models/UserModel'
import { setDocument } from '#/platform/documentStore'
import { checkOwnPassword, passwordLock } from '#/user/controllers/login/passwordLock'

/** Asks the store to cancel the account, once the password has proved whose it is. Gives whether the store has the request: none when nobody can tell. */
export async function requestAccountCancellation(customer: UserModel, password: string, reason: string) {
  const { idClient, name, email, dddCellPhone, cellPhone } = customer
  if (passwordLock.waitText || !(await checkOwnPassword(idClient, password))) return false
  const request = {
    Nome: name,
    Email: email,
    Telefone: `${dddCellPhone} ${cellPhone}`,
    Motivo: reason,
    dthora: new Date().toISOString(),
  }
  const send = () => setDocument('account_delete', idClient, request)
  // only the reply may be lost: the same request takes its own place
  return (await send()) || (await send()) || undefined
}
