import { shopClock } from '#/core/functions/dates'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { saveNotification } from '#/user/repository/notifications'
import { changePassword, isPassword } from '#/user/repository/passwords'
import { newThing } from './newThing'

interface Try {
  /** The current password, or an access key. */
  proof: string
  password: string
}

/**
 * Gives what changes a password, however often the customer tries. Where an answer was lost, the password of that try may be the
 * current one by now, and the key spent.
 */
export function passwordChange(code: number, ask = changePassword) {
  const save = newThing<string, Try>({
    of: `password ${code}`,
    isSecret: true,
    find: async tries => {
      const { proof } = tries.at(-1)!
      let isClear = true
      for (const { password } of tries.filter(each => each.proof === proof)) {
        const isCurrent = await isPassword(code, password)
        if (isCurrent) return password
        isClear &&= isCurrent === false
      }
      return isClear ? null : undefined
    },
    isSame: (current, { password }) => current === password,
    create: ({ proof, password }) => ask(code, proof, password),
    change: (current, { password }) => changePassword(code, current, password),
    done: 'Senha alterada com sucesso',
    failure: 'Falha ao alterar senha',
  })
  return (proof: string, password: string) => save({ proof, password })
}

/** The message by which customers learn of a new password that isn't their own doing. */
export function leaveAlert(code: number) {
  const { day, month, year, hour, minute } = shopClock()
  const time = `${day}/${month}/${year} ${hour}:${minute}`
  const text = `Sua senha foi alterada por ${DeviceInfo.title} - ${DeviceInfo.model}, em ${time}`
  return saveNotification(code, text, 'Alerta de segurança').catch(() => undefined)
}
