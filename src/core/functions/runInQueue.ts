/** A promise for each queue. It resolves when all work in the queue has ended. */
const queues = new Map<string, Promise<unknown>>()

/**
 * Runs work as soon as all earlier work in the same queue has ended. `queue` is any text that names what the work changes, such
 * as `addresses 1001`. All pages and classes that use the same text share a queue.
 */
export function runInQueue<R>(queue: string, work: () => Promise<R>): Promise<R> {
  const earlierWork = queues.get(queue) ?? Promise.resolve()
  const result = earlierWork.then(work)
  // the next work must run even if this one fails
  const endOfWork = result.catch(() => undefined)
  queues.set(queue, endOfWork)
  return result
}
