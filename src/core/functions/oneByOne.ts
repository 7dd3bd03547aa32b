/** Runs works in the order they are given, each once the one before has ended. */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve()
  return <R>(work: () => Promise<R>): Promise<R> => {
    const turn = last.then(work)
    last = turn.catch(() => undefined)
    return turn
  }
}

const queues = new Map<string, ReturnType<typeof oneByOne>>()

/** The same for all works on one thing, whatever page or class they come from. */
export function inTurn<R>(thing: string, work: () => Promise<R>) {
  const queue = queues.get(thing) ?? oneByOne()
  queues.set(thing, queue)
  return queue(work)
}
