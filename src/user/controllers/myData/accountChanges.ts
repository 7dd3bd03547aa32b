import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { createPasswordChanger, sendPasswordAlert } from '#/user/controllers/createPasswordChanger'
import { signOutEverywhere } from '#/user/controllers/devices'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { checkPasswordAndCountTries, passwordLock } from '#/user/controllers/login/passwordLock'
import * as ClientRepository from '#/user/repository/ClientRepository'

// The functions in this file change the customer's own data. In what they return, `isDone` tells whether the change is saved, and
// `message` is a text for the customer.

const ignoreError = () => undefined

export async function changePersonalData(user: UserModel, typed: { name?: string; phone?: string; document?: string }) {
  const { name, phone, document } = typed
  const changes: Partial<UserModel> = {}
  if (name !== undefined) {
    // remove accents only from a new name: a customer who changes only their phone number keeps the name as it was saved
    changes.newName = name === user.newName ? name : stripAccents(name)
  }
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
 * Changes the customer's e-mail address. Sends nothing and returns undefined if another account has the typed address, or if the
 * address is unchanged: it must equal `shownEmail`, the address on the page, and also still belong to the customer's account.
 * `shownEmail` alone could be outdated, because the answer to an earlier change may have got lost.
 */
export const changeEmailIfFree = ({ idClient, email: shownEmail }: Pick<UserModel, 'idClient' | 'email'>, typedEmail: string) =>
  // one change after another: otherwise an earlier change whose check takes longer would be sent last and win
  runInQueue(`new e-mail ${idClient}`, async () => {
    const email = typedEmail.trim()
    // if this check fails, treat the address as free: if it is taken, the service refuses the change anyway
    const accounts = await ClientRepository.findUserByEmail(email).catch(ignoreError)
    const isTaken = accounts?.some(({ code }) => code !== idClient)
    const isOwn = accounts?.some(({ code }) => code === idClient)
    // compare the texts too: the service may ignore capital letters, but the customer may want to change "Ana@…" to "ana@…"
    const isUnchanged = isOwn && email === shownEmail
    if (isTaken || isUnchanged) return
    const outcome = await ClientRepository.changeEmail(idClient, email)
    if (outcome.isDone) void scope.userController.updateUser(idClient)
    return outcome
  })

/** Returns a function that changes the password, then ends all sign-ins, because somebody else may know the old password. */
export function createOwnPasswordChanger({ idClient }: UserModel) {
  const change = createPasswordChanger(idClient)
  return async (current: string, password: string) => {
    if (passwordLock.secondsLeft) return { isDone: false, message: passwordLock.waitText }
    const outcome = await change(current.trim(), password.trim())
    if (outcome.isDone) {
      void signOutEverywhere(idClient)
      void sendPasswordAlert(idClient)
    } else if (!outcome.isUnclear) {
      // The service has refused the current password or the new one. Check the current one: only that counts as a wrong try.
      await checkPasswordAndCountTries(idClient, current)
    }
    return outcome
  }
}
