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
 * Returns a function that changes the password. It also works after a try whose answer got lost: that try may have changed the
 * password already, and used up the access key.
 */
export function preparePasswordChange(code: number, sendChange = changePassword) {
  // `createOnce` also works for a password: before a second try, it checks whether an earlier one has already set a new password
  const save = createOnce<string, PasswordTry>({
    queue: `password ${code}`,
    isSecret: true,
    findExisting: tries => findCurrentPassword(code, getPasswordsThatMayBeSaved(tries)),
    isSame: (current, { newPassword }) => current === newPassword,
    // if no earlier try has set a new password
    create: ({ currentPasswordOrKey, newPassword }) => sendChange(code, currentPasswordOrKey, newPassword),
    // if an earlier try has set another new password, which is the `current` one now
    change: (current, { newPassword }) => changePassword(code, current, newPassword),
    successText: 'Senha alterada com sucesso',
    failureText: 'Falha ao alterar senha',
  })
  return (currentPasswordOrKey: string, newPassword: string) => save({ currentPasswordOrKey, newPassword })
}

/** Returns the new passwords from the `tries`: one of them may be the customer's password now, although its answer got lost. */
function getPasswordsThatMayBeSaved(tries: PasswordTry[]) {
  const { currentPasswordOrKey } = tries.at(-1)!
  // Only earlier tries with the same password or key as the last one count. So a last try with a wrong one fails, even if an
  // earlier try has already set the same new password.
  return tries
    .filter(earlierTry => earlierTry.currentPasswordOrKey === currentPasswordOrKey)
    .map(({ newPassword }) => newPassword)
}

async function findCurrentPassword(code: number, passwords: string[]) {
  let areAllWrong = true
  for (const password of passwords) {
    // true, false, or undefined if the service gives no clear answer
    const isCorrect = await isPasswordCorrect(code, password)
    if (isCorrect) return password
    const isUnclear = isCorrect === undefined
    if (isUnclear) areAllWrong = false
  }
  return areAllWrong ? nothingFound : unclearAnswer
}

/** Puts a message into the customer's inbox, so that they notice if somebody else has changed their password. */
export function sendPasswordAlert(code: number) {
  const { day, month, year, hour, minute } = getShopDateParts()
  const time = `${day}/${month}/${year} ${hour}:${minute}`
  const text = `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${time}`
  return saveNotification(code, text, 'Alerta de segurança').catch(() => undefined)
}
