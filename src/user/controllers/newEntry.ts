import { type Outcome, settled } from '#/user/repository/outcome'

interface Kind<Entry, Sent> {
  /** Those that are known at the first try: they may come later than the form. */
  before: () => Entry[]
  codeOf: (entry: Entry) => number | string
  /** Reads the list anew; none when it can't be had. */
  read: () => Promise<Entry[] | undefined>
  /** Whether the entry holds all that was sent. */
  isSame: (entry: Entry, sent: Sent) => boolean
  create: (sent: Sent) => Promise<Outcome | undefined>
  change: (entry: Entry, sent: Sent) => Promise<Outcome | undefined>
}

/**
 * Gives what saves a new entry of a list that a service keeps, however often the customer tries and corrects it. An entry that
 * is new since the first try and holds all that one of them sent is theirs, though its answer was lost: it is changed then.
 */
export function newEntry<Entry, Sent>({ before, codeOf, read, isSame, create, change }: Kind<Entry, Sent>) {
  let known: Set<number | string>
  /** What may have arrived. */
  const tries: Sent[] = []

  return async (sent: Sent) => {
    known ??= new Set(before().map(codeOf))
    let entry: Entry | undefined
    const looksFirst = tries.length > 0
    tries.push(sent)
    const outcome = await settled({
      looksFirst,
      ask: () => (entry ? change(entry, sent) : create(sent)),
      holds: async () => {
        const list = await read()
        entry = list?.find(each => !known.has(codeOf(each)) && tries.some(every => isSame(each, every)))
        return list && !!entry && isSame(entry, sent)
      },
    })
    if (!outcome.isUnclear) tries.pop()
    return { ...outcome, entry }
  }
}
