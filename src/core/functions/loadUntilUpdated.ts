import { wait } from '#/platform/wait'

const maxLoads = 4
const retryDelay = 2000

/**
 * Loads a list that must contain what the customer has just done. A service may need some seconds to show a change in its lists,
 * so this loads the list up to four times, 2 s apart, as long as `isOutdated` returns true. Returns the last answer.
 *
 * `isOutdated` must return false for a failure, and if nobody needs the list any more, for example after a sign-out. Pass
 * `getMaxLoads` if four loads may be too many.
 */
export async function loadUntilUpdated<T>(
  load: () => Promise<T>,
  isOutdated: (answer: T) => boolean,
  getMaxLoads = () => maxLoads,
) {
  let answer = await load()
  for (let loads = 1; loads < getMaxLoads() && isOutdated(answer); loads++) {
    await wait(retryDelay)
    // check again, because the customer may have signed out during the wait
    if (!isOutdated(answer)) break
    answer = await load()
  }
  return answer
}
