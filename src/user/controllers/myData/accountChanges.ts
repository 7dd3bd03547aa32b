import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { signOutEverywhere } from '#/user/controllers/devices'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { checkOwnPassword, passwordLock } from '#/user/controllers/login/passwordLock'
import { preparePasswordChange, sendPasswordAlert } from '#/user/controllers/preparePasswordChange'
import * as ClientRepository from '#/user/repository/ClientRepository'

// What customers change about themselves. Each gives whether it was done, and the words for the customer.

const ignoreError = () => undefined

export async function changeData(user: UserModel, typed: { name?: string; phone?: string; document?: string }) {
  const { name, phone, document } = typed
  const { ddd, telefone } = PhoneModel.fromText(phone ?? '')
  const outcome = await ClientRepository.changeUser(user.idClient, {
    // an unchanged name goes back as it stands on the record, with its accents
    ...(name !== undefined && { newName: name === user.newName ? name : stripAccents(name) }),
    ...(phone !== undefined && { ddd, phone: telefone }),
    ...(document && { document: document.replace(/\D/g, '') }),
  })
  if (outcome.isDone) void scope.userController.updateUser(user.idClient)
  return outcome
}

/**
 * Gives nothing where another account has the address, or the customer's own still has the one that they were `shown`: a change
 * whose answer got lost may have replaced that. In turn, since the question takes its time and the later change has to come last.
 */
export const changeEmail = ({ idClient, email: shown }: Pick<UserModel, 'idClient' | 'email'>, typed: string) =>
  runInQueue(`new e-mail ${idClient}`, async () => {
    const email = typed.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(ignoreError)
    if (accounts?.some(({ code }) => code !== idClient || email === shown)) return
    const outcome = await ClientRepository.changeEmail(idClient, email)
    if (outcome.isDone) void scope.userController.updateUser(idClient)
    return outcome
  })

/**
 * Gives what changes the password. Whoever knew the old one is signed out everywhere, and the customer finds a message
 * about it.
 */
export function prepareOwnPasswordChange({ idClient }: UserModel) {
  const change = preparePasswordChange(idClient)
  return async (current: string, password: string) => {
    if (passwordLock.waitText) return { isDone: false, message: passwordLock.waitText }
    const outcome = await change(current.trim(), password.trim())
    // a wrong guess counts; it may be the new one that is refused
    if (!outcome.isDone && !outcome.isUnclear) await checkOwnPassword(idClient, current)
    if (outcome.isDone) {
      void signOutEverywhere(idClient)
      void sendPasswordAlert(idClient)
    }
    return outcome
  }
}
