import { getShopDateParts } from '#/core/functions/dates'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { saveNotification } from '#/user/repository/notifications'
import { changePassword, isPasswordCorrect } from '#/user/repository/passwords'
import { createOnce, nothingFound, unclearAnswer } from './createOnce'

interface PasswordTry {
  /** Shows who the customer is: their current password, or an access key. */
  proof: string
  password: string
}

/**
 * Returns a function that changes the password. It also works after a try whose answer got lost: that try may have changed the
 * password already, and used up the access key.
 */
export function preparePasswordChange(code: number, sendChange = changePassword) {
  // `createOnce` usually creates a record, or finds and changes it: here the "record" is the customer's current password
  const save = createOnce<string, PasswordTry>({
    queue: `password ${code}`,
    isSecret: true,
    findExisting: tries => findCurrentPassword(code, getPossiblePasswords(tries)),
    isSame: (current, { password }) => current === password,
    create: ({ proof, password }) => sendChange(code, proof, password),
    change: (current, { password }) => changePassword(code, current, password),
    successText: 'Senha alterada com sucesso',
    failureText: 'Falha ao alterar senha',
  })
  return (proof: string, password: string) => save({ proof, password })
}

/** Returns the passwords that a try with the same proof as the last one may have set. */
function getPossiblePasswords(tries: PasswordTry[]) {
  const currentTry = tries.at(-1)!
  // ignore other proofs: a try with a wrong one must fail, even if an earlier try has changed the password
  return tries.filter(({ proof }) => proof === currentTry.proof).map(({ password }) => password)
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
