/** The last work on each thing. */
const queues = new Map<string, Promise<unknown>>()

/** Runs works on one thing in the order they are given, each once the one before has ended, whatever page or class they come from. */
export function runInQueue<R>(queue: string, work: () => Promise<R>): Promise<R> {
  const turn = (queues.get(queue) ?? Promise.resolve()).then(work)
  queues.set(
    queue,
    turn.catch(() => undefined),
  )
  return turn
}
