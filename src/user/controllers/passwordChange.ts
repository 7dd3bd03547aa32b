import { changePassword } from '#/user/repository/passwords'

/**
 * Gives what changes a password, however often the customer tries: where an answer was lost, the password of that try may be
 * the current one by now.
 */
export function passwordChange(code: number) {
  const unclear: { current: string; password: string }[] = []

  return async (current: string, password: string) => {
    const outcome = await changePassword(code, current, password)
    if (outcome.isUnclear) unclear.push({ current, password })
    if (outcome.isDone || outcome.isUnclear) return outcome
    for (const earlier of unclear.filter(each => each.current === current)) {
      const later = await changePassword(code, earlier.password, password)
      if (later.isDone) return later
    }
    return outcome
  }
}
