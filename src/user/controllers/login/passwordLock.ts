import { durableStorage } from '#/platform/durableStorage'
import { isPasswordCorrect } from '#/user/repository/passwords'

const maxTries = 5
const lockDuration = 60_000

const readNumber = (key: string) => Number(durableStorage.get(key) ?? 0)

/** After five wrong passwords in a row the next try waits, wherever a password is asked for. Kept on the phone: neither leaving nor a restart shortens the wait. */
export const passwordLock = {
  get secondsLeft() {
    const left = readNumber('passwordLockEnd') - Date.now()
    // if more than the pause is left, the phone's clock was ahead and has been put right: the wait counts as over
    return left > 0 && left <= lockDuration ? Math.ceil(left / 1000) : 0
  },

  /** For whoever has to wait; empty, nobody has to. */
  get waitText() {
    const { secondsLeft } = passwordLock
    return secondsLeft ? `Tente novamente em ${secondsLeft} segundos` : ''
  },

  countWrongPassword() {
    const wrong = readNumber('wrongPasswords') + 1
    durableStorage.set('wrongPasswords', String(wrong % maxTries))
    if (wrong >= maxTries) durableStorage.set('passwordLockEnd', String(Date.now() + lockDuration))
  },

  reset: () => durableStorage.set('wrongPasswords', '0'),
}

/** For whoever is signed in: a wrong guess counts. None when nobody can tell. */
export async function checkOwnPassword(code: number, typed: string) {
  const isRight = await isPasswordCorrect(code, typed.trim()).catch(() => undefined)
  if (isRight) passwordLock.reset()
  else if (isRight === false) passwordLock.countWrongPassword()
  return isRight
}
