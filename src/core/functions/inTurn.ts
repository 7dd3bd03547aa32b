import { wait } from '#/platform/wait'

/** The last work on each thing. */
const queues = new Map<string, Promise<unknown>>()

/**
 * Runs works on one thing in the order they are given, each once the one before has ended, whatever page or class they come
 * from. `longest`: milliseconds after which it doesn't wait any more.
 */
export function inTurn<R>(thing: string, work: () => Promise<R>, longest?: number): Promise<R> {
  const before = queues.get(thing) ?? Promise.resolve()
  const turn = (longest ? Promise.race([before, wait(longest)]) : before).then(work)
  queues.set(
    thing,
    turn.catch(() => undefined),
  )
  return turn
}
