import { storage } from '#/platform/storage'

const tries = 5
const pause = 60_000

const stored = (key: string) => Number(storage.get(key) ?? 0)

/** After five wrong passwords in a row the next try waits. Kept on the phone: neither leaving nor a restart shortens the wait. */
export const passwordLock = {
  get secondsLeft() {
    const left = stored('passwordLockEnd') - Date.now()
    return Math.ceil(Math.min(Math.max(left, 0), pause) / 1000)
  },

  countWrong() {
    const wrong = stored('wrongPasswords') + 1
    storage.set('wrongPasswords', String(wrong % tries))
    if (wrong >= tries) storage.set('passwordLockEnd', String(Date.now() + pause))
  },

  reset: () => storage.set('wrongPasswords', '0'),
}
