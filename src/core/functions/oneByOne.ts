/** Runs works in the order they are given, each once the one before has ended. */
export function oneByOne() {
  let last: Promise<unknown> = Promise.resolve()
  return <R>(work: () => Promise<R>): Promise<R> => {
    const turn = last.then(work)
    last = turn.catch(() => undefined)
    return turn
  }
}
