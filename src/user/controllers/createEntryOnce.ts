import { type CreateOnceOptions, createOnce, nothingFound, unclearAnswer } from './createOnce'

interface CreateEntryOnceOptions<Entry, Sent> extends Omit<CreateOnceOptions<Entry, Sent>, 'findExisting'> {
  /**
   * The entries that the app knows now. Called when the form opens and at the first try, because the list may load in between.
   */
  getKnownEntries: () => Entry[]
  getCode: (entry: Entry) => number | string
  /** Loads the list again, the newest entry last. Returns undefined if that fails. */
  fetchEntries: () => Promise<Entry[] | undefined>
}

/**
 * `createOnce` for an entry of a list. An entry counts as created by an earlier try if it contains everything that this try has
 * sent and wasn't in the list before: neither at that try nor when the form was opened. If customers have already seen the entry
 * in the list and add the same again, they want a second one.
 */
export function createEntryOnce<Entry, Sent>(options: CreateEntryOnceOptions<Entry, Sent>) {
  const { getKnownEntries, getCode, fetchEntries, isSame, create, change, ...otherOptions } = options
  type Code = ReturnType<typeof getCode>
  const getKnownCodes = () => new Set<Code>(getKnownEntries().map(getCode))
  const codesAtOpening = getKnownCodes()
  let codesAtFirstTry: Set<Code> | undefined

  const save = createOnce<Entry, { sent: Sent; codesBefore: Set<Code> }>({
    ...otherOptions,
    findExisting: async tries => {
      const wasCreatedByTry = (entry: Entry) => {
        const code = getCode(entry)
        const wasListedAtOpening = codesAtOpening.has(code)
        if (wasListedAtOpening) return false
        return tries.some(({ sent, codesBefore }) => !codesBefore.has(code) && isSame(entry, sent))
      }
      const entries = await fetchEntries()
      if (!entries) return unclearAnswer
      return entries.findLast(wasCreatedByTry) ?? nothingFound
    },
    isSame: (entry, { sent }) => isSame(entry, sent),
    create: ({ sent }) => create(sent),
    change: (entry, { sent }) => change(entry, sent),
  })

  return (sent: Sent) => {
    codesAtFirstTry ??= getKnownCodes()
    return save({ sent, codesBefore: codesAtFirstTry })
  }
}
