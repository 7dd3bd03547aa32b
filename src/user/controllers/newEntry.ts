import { type Kind, newThing } from './newThing'

interface EntryKind<Entry, Sent> extends Omit<Kind<Entry, Sent>, 'find'> {
  /** Those that are known at the first try: they may come later than the form. */
  before: () => Entry[]
  codeOf: (entry: Entry) => number | string
  /** Reads the list anew; none when it can't be had. */
  read: () => Promise<Entry[] | undefined>
}

/** `newThing` for an entry of a list: one that is new since the first try and holds all that one of the tries sent is theirs. */
export function newEntry<Entry, Sent>({ before, codeOf, read, ...kind }: EntryKind<Entry, Sent>) {
  let known: Set<number | string>
  const save = newThing<Entry, Sent>({
    ...kind,
    find: async tries => {
      const isTheirs = (entry: Entry) => !known.has(codeOf(entry)) && tries.some(sent => kind.isSame(entry, sent))
      const list = await read()
      return list && (list.find(isTheirs) ?? null)
    },
  })
  return (sent: Sent) => {
    known ??= new Set(before().map(codeOf))
    return save(sent)
  }
}
