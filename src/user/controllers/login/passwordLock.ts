import { durableStorage } from '#/platform/durableStorage'
import { isPasswordCorrect } from '#/user/repository/passwords'

const maxTries = 5
const lockDuration = 60_000

const readNumber = (key: string) => Number(durableStorage.get(key) ?? 0)

/**
 * After five wrong passwords in a row, the customer has to wait before the next try, on every page that asks for a password. This
 * is stored on the phone, so that a restart doesn't end the wait.
 */
export const passwordLock = {
  get secondsLeft() {
    const timeLeft = readNumber('passwordLockEnd') - Date.now()
    // If more than `lockDuration` is left, the phone's clock was set back after the lock began. Then nobody has to wait.
    const isLocked = timeLeft > 0 && timeLeft <= lockDuration
    return isLocked ? Math.ceil(timeLeft / 1000) : 0
  },

  /** Tells the customer how long they have to wait before they can try a password again. Empty if they needn't wait. */
  get waitText() {
    const { secondsLeft } = passwordLock
    return secondsLeft ? `Tente novamente em ${secondsLeft} segundos` : ''
  },

  countWrongPassword() {
    const wrongTries = readNumber('wrongPasswords') + 1
    const mustLock = wrongTries >= maxTries
    // when the lock begins, start to count from 0 again, so that the customer has all tries after the wait
    durableStorage.set('wrongPasswords', mustLock ? '0' : String(wrongTries))
    if (mustLock) durableStorage.set('passwordLockEnd', String(Date.now() + lockDuration))
  },

  reset: () => durableStorage.set('wrongPasswords', '0'),
}

/** Returns whether the password is correct, and counts a wrong one. Returns undefined if the service gives no clear answer. */
export async function checkPasswordAndCountTries(code: number, password: string) {
  const isCorrect = await isPasswordCorrect(code, password.trim()).catch(() => undefined)
  const isUnclear = isCorrect === undefined
  if (isUnclear) return undefined
  if (isCorrect) passwordLock.reset()
  else passwordLock.countWrongPassword()
  return isCorrect
}
