import { getShopDateParts } from '#/core/functions/dates'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { saveNotification } from '#/user/repository/notifications'
import { changePassword, isPasswordCorrect } from '#/user/repository/passwords'
import { createOnce, nothingFound, unclearAnswer } from './createOnce'

interface PasswordTry {
  /** An access key is a code from an e-mail, with which a customer can sign in without the password. */
  currentPasswordOrKey: string
  newPassword: string
}

/**
 * Returns a function that changes the password. If the answer to an earlier try got lost, it first checks whether that try has
 * changed the password, because the service would then refuse the old one, and also the used access key.
 */
export function createPasswordChanger(code: number, sendChange = changePassword) {
  // `createOnce` is made for new records, but it helps here too: if the answer to a try got lost, it checks whether the new
  // password was saved.
  const save = createOnce<string, PasswordTry>({
    queue: `password ${code}`,
    isSecret: true,
    findExisting: tries => findSavedPassword(code, getNewPasswords(tries)),
    isSame: (savedPassword, { newPassword }) => savedPassword === newPassword,
    // runs if no earlier try has changed the password
    create: ({ currentPasswordOrKey, newPassword }) => sendChange(code, currentPasswordOrKey, newPassword),
    // Runs if an earlier try has already saved another password. Don't use `sendChange` here: it may expect an access key.
    change: (savedPassword, { newPassword }) => changePassword(code, savedPassword, newPassword),
    successText: 'Senha alterada com sucesso',
    failureText: 'Falha ao alterar senha',
  })
  return (currentPasswordOrKey: string, newPassword: string) => save({ currentPasswordOrKey, newPassword })
}

/** Returns the new passwords that were sent: one of them may be saved although the answer to its try got lost. */
function getNewPasswords(tries: PasswordTry[]) {
  const { currentPasswordOrKey } = tries.at(-1)!
  // Use only tries with the current password or key that was typed last. An earlier try may have saved the same new password,
  // but a customer who now types a wrong current password must still get an error.
  return tries
    .filter(passwordTry => passwordTry.currentPasswordOrKey === currentPasswordOrKey)
    .map(({ newPassword }) => newPassword)
}

async function findSavedPassword(code: number, passwords: string[]) {
  let hasUnclearAnswer = false
  for (const password of passwords) {
    const isCorrect = await isPasswordCorrect(code, password)
    if (isCorrect) return password
    if (isCorrect === undefined) hasUnclearAnswer = true
  }
  return hasUnclearAnswer ? unclearAnswer : nothingFound
}

/** Puts a message into the customer's inbox, so that they notice if somebody else has changed their password. */
export function sendPasswordAlert(code: number) {
  const { day, month, year, hour, minute } = getShopDateParts()
  const time = `${day}/${month}/${year} ${hour}:${minute}`
  const text = `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${time}`
  return saveNotification(code, text, 'Alerta de segurança').catch(() => undefined)
}
