import { shopDateParts } from '#/core/functions/dates'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { saveNotification } from '#/user/repository/notifications'
import { changePassword, isPasswordCorrect } from '#/user/repository/passwords'
import { createOnce } from './createOnce'

interface PasswordTry {
  /** The current password, or an access key. */
  proof: string
  password: string
}

/**
 * Gives what changes a password, however often the customer tries. Where an answer was lost, the password of that try may be the
 * current one by now, and the key spent.
 */
export function preparePasswordChange(code: number, sendChange = changePassword) {
  const save = createOnce<string, PasswordTry>({
    queue: `password ${code}`,
    isSecret: true,
    find: async tries => {
      const { proof } = tries.at(-1)!
      let isClear = true
      for (const { password } of tries.filter(each => each.proof === proof)) {
        const isCurrent = await isPasswordCorrect(code, password)
        if (isCurrent) return password
        isClear &&= isCurrent === false
      }
      return isClear ? null : undefined
    },
    isSame: (current, { password }) => current === password,
    create: ({ proof, password }) => sendChange(code, proof, password),
    change: (current, { password }) => changePassword(code, current, password),
    successText: 'Senha alterada com sucesso',
    failureText: 'Falha ao alterar senha',
  })
  return (proof: string, password: string) => save({ proof, password })
}

/** The message by which customers learn of a new password that isn't their own doing. */
export function sendPasswordAlert(code: number) {
  const { day, month, year, hour, minute } = shopDateParts()
  const time = `${day}/${month}/${year} ${hour}:${minute}`
  const text = `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${time}`
  return saveNotification(code, text, 'Alerta de segurança').catch(() => undefined)
}
