import { type CreateOnceOptions, createOnce, nothingFound, unclearAnswer } from './createOnce'

interface CreateEntryOnceOptions<Entry, Sent> extends Omit<CreateOnceOptions<Entry, Sent>, 'findExisting'> {
  /**
   * The entries that already exist, to tell a new one from them. Called by `createEntryOnce`, usually when the form opens, and
   * again when the customer first sends the form, because the entries may have loaded in between.
   */
  getKnownEntries: () => Entry[]
  getCode: (entry: Entry) => number | string
  /** Loads the current list, the newest entry last. Returns undefined if that fails. */
  fetchEntries: () => Promise<Entry[] | undefined>
}

/**
 * Returns a function that adds an entry to a list, but not twice if the answer to an earlier try got lost. To find the entry that
 * such a try has created, it looks for one that contains everything that was sent and that is new: it was in the list neither
 * when the form opened nor before the first try. An older entry with the same content doesn't count, because a customer who adds
 * the same again wants a second one.
 */
export function createEntryOnce<Entry, Sent>(options: CreateEntryOnceOptions<Entry, Sent>) {
  const { getKnownEntries, getCode, fetchEntries, isSame, create, change, ...otherOptions } = options
  const getKnownCodes = () => new Set(getKnownEntries().map(getCode))
  const codesAtOpening = getKnownCodes()
  let codesAtFirstTry: typeof codesAtOpening | undefined

  const save = createOnce<Entry, { sent: Sent; codesBefore: typeof codesAtOpening }>({
    ...otherOptions,
    findExisting: async tries => {
      const entries = await fetchEntries()
      if (!entries) return unclearAnswer
      const entriesSinceOpening = entries.filter(entry => !codesAtOpening.has(getCode(entry)))
      const wasCreatedByTry = (entry: Entry) =>
        tries.some(({ sent, codesBefore }) => !codesBefore.has(getCode(entry)) && isSame(entry, sent))
      return entriesSinceOpening.findLast(wasCreatedByTry) ?? nothingFound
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
