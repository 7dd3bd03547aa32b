import { lastingStorage } from '#/platform/lastingStorage'
import { isPassword } from '#/user/repository/passwords'

const tries = 5
const pause = 60_000

const stored = (key: string) => Number(lastingStorage.get(key) ?? 0)

/** After five wrong passwords in a row the next try waits, wherever a password is asked for. Kept on the phone: neither leaving nor a restart shortens the wait. */
export const passwordLock = {
  get secondsLeft() {
    const left = stored('passwordLockEnd') - Date.now()
    // if more than the pause is left, the phone's clock was ahead and has been put right: the wait counts as over
    return left > 0 && left <= pause ? Math.ceil(left / 1000) : 0
  },

  /** For whoever has to wait; empty, nobody has to. */
  get words() {
    const { secondsLeft } = passwordLock
    return secondsLeft ? `Tente novamente em ${secondsLeft} segundos` : ''
  },

  countWrong() {
    const wrong = stored('wrongPasswords') + 1
    lastingStorage.set('wrongPasswords', String(wrong % tries))
    if (wrong >= tries) lastingStorage.set('passwordLockEnd', String(Date.now() + pause))
  },

  reset: () => lastingStorage.set('wrongPasswords', '0'),
}

/** For whoever is signed in: a wrong guess counts. None when nobody can tell. */
export async function isOwnPassword(code: number, typed: string) {
  const isRight = await isPassword(code, typed.trim()).catch(() => undefined)
  if (isRight) passwordLock.reset()
  else if (isRight === false) passwordLock.countWrong()
  return isRight
}
