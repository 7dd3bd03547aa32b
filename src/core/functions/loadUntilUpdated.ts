import { wait } from '#/platform/wait'

const maxLoads = 4
const retryDelay = 2000

/**
 * Loads a list that must contain what the customer has just done. A service may need some seconds to show a change in its lists,
 * so this loads the list up to four times, 2 s apart, as long as `isOutdated` returns true. Returns the last answer.
 *
 * `isOutdated` must return false for a failure, and if nobody needs the list any more, for example after a sign-out. It also gets
 * the number of loads so far.
 */
export async function loadUntilUpdated<T>(load: () => Promise<T>, isOutdated: (answer: T, loads: number) => boolean) {
  let answer = await load()
  for (let loads = 1; loads < maxLoads && isOutdated(answer, loads); loads++) {
    await wait(retryDelay)
    // check again, because the customer may have signed out during the wait
    if (!isOutdated(answer, loads)) break
    answer = await load()
  }
  return answer
}
