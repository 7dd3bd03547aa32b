import { type CreateOnceOptions, createOnce } from './createOnce'

interface CreateEntryOnceOptions<Entry, Sent> extends Omit<CreateOnceOptions<Entry, Sent>, 'find'> {
  /** Those that are known by now. Asked when the form opens and at the first try: the list may come later than the form. */
  getKnownEntries: () => Entry[]
  getCode: (entry: Entry) => number | string
  /** Reads the list anew, the latest last; none when it can't be had. */
  fetchEntries: () => Promise<Entry[] | undefined>
}

/**
 * `createOnce` for an entry of a list. An earlier try has made the one that holds all that it sent, and that wasn't in the list before,
 * neither at that try nor when the form was opened: who has seen it there, and adds the same again, wants both.
 */
export function createEntryOnce<Entry, Sent>(kind: CreateEntryOnceOptions<Entry, Sent>) {
  const { getKnownEntries, getCode, fetchEntries, isSame, create, change, ...rest } = kind
  type Code = ReturnType<typeof getCode>
  const codes = () => new Set<Code>(getKnownEntries().map(getCode))
  const seen = codes()
  let known: Set<Code> | undefined
  const save = createOnce<Entry, { sent: Sent; known: Set<Code> }>({
    ...rest,
    find: async tries => {
      const list = await fetchEntries()
      const isTheirs = (entry: Entry) =>
        !seen.has(getCode(entry)) && tries.some(({ sent, known }) => !known.has(getCode(entry)) && isSame(entry, sent))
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
