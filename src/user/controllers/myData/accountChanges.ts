import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { signOutEverywhere } from '#/user/controllers/devices'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { checkOwnPassword, passwordLock } from '#/user/controllers/login/passwordLock'
import { preparePasswordChange, sendPasswordAlert } from '#/user/controllers/preparePasswordChange'
import * as ClientRepository from '#/user/repository/ClientRepository'

// Changes of the customer's own data. The functions return whether that worked (`isDone`), and a text for the customer.

const ignoreError = () => undefined

export async function changePersonalData(user: UserModel, typed: { name?: string; phone?: string; document?: string }) {
  const { name, phone, document } = typed
  const changes: Parameters<typeof ClientRepository.changeUser>[1] = {}
  // send an unchanged name with its accents, as the service has saved it
  if (name !== undefined) changes.newName = name === user.newName ? name : stripAccents(name)
  if (phone !== undefined) {
    const { ddd, telefone } = PhoneModel.fromText(phone)
    changes.ddd = ddd
    changes.phone = telefone
  }
  if (document) changes.document = document.replace(/\D/g, '')
  const outcome = await ClientRepository.changeUser(user.idClient, changes)
  if (outcome.isDone) void scope.userController.updateUser(user.idClient)
  return outcome
}

/**
 * Returns undefined if another account has the typed address, or if the customer's own already has it. Only the service knows
 * that: after a change whose answer got lost, the `shownEmail` may be outdated.
 */
export const changeEmailIfFree = ({ idClient, email: shownEmail }: Pick<UserModel, 'idClient' | 'email'>, typedEmail: string) =>
  // a queue, so that the later of two changes wins, even if the first one waits longer for its list of accounts
  runInQueue(`new e-mail ${idClient}`, async () => {
    const email = typedEmail.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(ignoreError)
    const isTaken = accounts?.some(({ code }) => code !== idClient)
    // `shownEmail` may be outdated, so the address is unchanged only if the service still has it
    const isUnchanged = email === shownEmail && !!accounts?.length
    if (isTaken || isUnchanged) return
    const outcome = await ClientRepository.changeEmail(idClient, email)
    if (outcome.isDone) void scope.userController.updateUser(idClient)
    return outcome
  })

/** Returns a function that changes the password, then ends all sign-ins, because somebody else may know the old password. */
export function prepareOwnPasswordChange({ idClient }: UserModel) {
  const change = preparePasswordChange(idClient)
  return async (current: string, password: string) => {
    const isLocked = !!passwordLock.waitText
    if (isLocked) return { isDone: false, message: passwordLock.waitText }
    const outcome = await change(current.trim(), password.trim())
    // the service may have refused the new password: count a wrong try only if the current one is wrong
    if (!outcome.isDone && !outcome.isUnclear) await checkOwnPassword(idClient, current)
    if (outcome.isDone) {
      void signOutEverywhere(idClient)
      void sendPasswordAlert(idClient)
    }
    return outcome
  }
}
