/** For each queue, a promise that resolves when its last work has ended. */
const queues = new Map<string, Promise<unknown>>()

/**
 * Runs work when all earlier work in the same queue has ended, whichever page or class has started that. `queue` is any text that
 * names what the work changes, such as `addresses 1001`.
 */
export function runInQueue<R>(queue: string, work: () => Promise<R>): Promise<R> {
  const result = (queues.get(queue) ?? Promise.resolve()).then(work)
  queues.set(
    queue,
    // the next work runs even if this one fails
    result.catch(() => undefined),
  )
  return result
}
