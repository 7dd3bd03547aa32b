import { type Kind, newThing } from './newThing'

interface EntryKind<Entry, Sent> extends Omit<Kind<Entry, Sent>, 'find'> {
  /** Those that are known by now. Asked when the form opens and at the first try: the list may come later than the form. */
  before: () => Entry[]
  codeOf: (entry: Entry) => number | string
  /** Reads the list anew, the latest last; none when it can't be had. */
  read: () => Promise<Entry[] | undefined>
}

/**
 * `newThing` for an entry of a list. An earlier try has made the one that holds all that it sent, and that wasn't in the list before,
 * neither at that try nor when the form was opened: who has seen it there, and adds the same again, wants both.
 */
export function newEntry<Entry, Sent>(kind: EntryKind<Entry, Sent>) {
  const { before, codeOf, read, isSame, create, change, ...rest } = kind
  type Code = ReturnType<typeof codeOf>
  const codes = () => new Set<Code>(before().map(codeOf))
  const seen = codes()
  let known: Set<Code> | undefined
  const save = newThing<Entry, { sent: Sent; known: Set<Code> }>({
    ...rest,
    find: async tries => {
      const list = await read()
      const isTheirs = (entry: Entry) =>
        !seen.has(codeOf(entry)) && tries.some(({ sent, known }) => !known.has(codeOf(entry)) && isSame(entry, sent))
      return list && (list.findLast(isTheirs) ?? null)
    },
    isSame: (entry, { sent }) => isSame(entry, sent),
    create: ({ sent }) => create(sent),
    change: (entry, { sent }) => change(entry, sent),
  })
  return (sent: Sent) => {
    known ??= codes()
    return save({ sent, known })
  }
}
