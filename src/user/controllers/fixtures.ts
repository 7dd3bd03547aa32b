import { onTestFinished, vi } from 'vitest'
import * as waiting from '#/platform/wait'
import { sandbox } from '#sandbox/index'

/**
 * Lets a service answer with an old list for some seconds, as if it were slow to show changes. Ends at `sandbox.heal()` too. The
 * app's waits take no time meanwhile. Returns a function that tells how often the app has waited 2 s to load a list again.
 */
export function keepOldList(address: string, oldAnswer: unknown, seconds = Infinity) {
  sandbox.answer(address, 200, JSON.stringify(oldAnswer)) // as text, because the test will change the original
  let secondsPassed = 0
  const wait = vi.spyOn(waiting, 'wait').mockImplementation(async milliseconds => {
    secondsPassed += milliseconds / 1000
    if (secondsPassed >= seconds) sandbox.heal()
  })
  onTestFinished(() => wait.mockRestore())
  return () => wait.mock.calls.filter(([milliseconds]) => milliseconds === 2000).length
}
