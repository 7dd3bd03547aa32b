import { getShopDateParts } from '#/core/functions/dates'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { saveNotification } from '#/user/repository/notifications'
import { changePassword, isPasswordCorrect } from '#/user/repository/passwords'
import { createOnce, nothingFound, unclearAnswer } from './createOnce'

interface PasswordTry {
  /** The customer's current password, or an access key. */
  passwordOrKey: string
  newPassword: string
}

/**
 * Returns a function that changes the password. It also works after a try whose answer got lost: that try may have changed the
 * password already, and used up the access key.
 */
export function preparePasswordChange(code: number, sendChange = changePassword) {
  // `createOnce` first looks for what an earlier try has created: here, for a new password that an earlier try has already set
  const save = createOnce<string, PasswordTry>({
    queue: `password ${code}`,
    isSecret: true,
    findExisting: tries => findCurrentPassword(code, getPossiblePasswords(tries)),
    isSame: (current, { newPassword }) => current === newPassword,
    create: ({ passwordOrKey, newPassword }) => sendChange(code, passwordOrKey, newPassword),
    change: (current, { newPassword }) => changePassword(code, current, newPassword),
    successText: 'Senha alterada com sucesso',
    failureText: 'Falha ao alterar senha',
  })
  return (passwordOrKey: string, newPassword: string) => save({ passwordOrKey, newPassword })
}

/** Returns the new passwords of all tries that were sent with the same current password or access key as the last one. */
function getPossiblePasswords(tries: PasswordTry[]) {
  const { passwordOrKey } = tries.at(-1)!
  // a try with a wrong password or key must fail, even if an earlier try has changed the password
  return tries.filter(earlierTry => earlierTry.passwordOrKey === passwordOrKey).map(({ newPassword }) => newPassword)
}

async function findCurrentPassword(code: number, passwords: string[]) {
  let areAllWrong = true
  for (const password of passwords) {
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
