import type { UserModel } from '#/core/models/UserModel'
import { saveDocument } from '#/platform/documentStore'
import { checkPasswordAndCountTries, passwordLock } from '#/user/controllers/login/passwordLock'

/**
 * Asks the store to cancel the customer's account. Returns 'sent', 'passwordNotConfirmed' if the password is wrong or
 * couldn't be checked, or 'unclear' if nobody knows whether the request has arrived.
 */
export async function requestAccountCancellation(customer: UserModel, password: string, reason: string) {
  const { idClient, name, email, dddCellPhone, cellPhone } = customer
  if (passwordLock.secondsLeft) return 'passwordNotConfirmed'
  const isPasswordCorrect = await checkPasswordAndCountTries(idClient, password)
  if (!isPasswordCorrect) return 'passwordNotConfirmed'
  const request = {
    Nome: name,
    Email: email,
    Telefone: `${dddCellPhone} ${cellPhone}`,
    Motivo: reason,
    dthora: new Date().toISOString(),
  }
  const sendRequest = () => saveDocument('account_delete', idClient, request)
  // sending the request twice does no harm, because the second one replaces the first
  const isSaved = (await sendRequest()) || (await sendRequest())
  // without an answer, a request may still have arrived
  return isSaved ? 'sent' : 'unclear'
}
