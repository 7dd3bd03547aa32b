import { runInQueue } from '#/core/functions/runInQueue'
import type { Result } from '#/core/models/Result'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import type { Place } from '#/user/repository/addresses'
import { ignoreEmptyList, type Outcome, toOutcome } from '#/user/repository/outcome'
import { areChangesListed, matchesForm } from './PlaceFormController'

interface Options<Entry extends { isMain: boolean }, Form extends Place & Record<string, string>> {
  /** Names the list and its owner: "addresses 1001". */
  queue: string
  getKnownEntries: () => Entry[]
  getCode: (entry: Entry) => number
  toForm: (entry: Entry) => Form
  fetchEntries: () => Promise<Result<Entry[]>>
  create: (sent: Form) => Promise<Outcome | undefined>
  update: (code: number, changes: Partial<Form>) => Promise<Parameters<typeof toOutcome>[0]>
  makeMain: (code: number) => Promise<Outcome | undefined>
}

/**
 * Returns functions that save an address or a company. In their results, `isSaved` tells whether an entry of a newly loaded list is
 * the saved one, and has the customer's changes.
 */
export function createPlaceSaver<Entry extends { isMain: boolean }, Form extends Place & Record<string, string>>(
  options: Options<Entry, Form>,
) {
  const { queue, getKnownEntries, getCode, toForm, fetchEntries, create, update, makeMain } = options
  const createOnce = createEntryOnce({
    queue,
    getKnownEntries,
    getCode,
    fetchEntries: async () => {
      const { value: entries } = await fetchEntries()
      return getKnownEntries().length ? ignoreEmptyList(entries) : entries
    },
    isSame: (entry, sent: Form) => matchesForm(toForm(entry), sent),
    create,
    change: async (entry, sent) => toOutcome(await update(getCode(entry), sent)),
  })

  return {
    async create(sent: Form) {
      const earlierCodes = new Set(getKnownEntries().map(getCode))
      const { isDone, fault, existing } = await createOnce(sent)
      const isSaved = (entry: Entry) => {
        if (!existing) return !earlierCodes.has(getCode(entry))
        // `existing` was created by an earlier try. If the customer has corrected it since, the list may still show the old texts.
        return getCode(entry) === getCode(existing) && areChangesListed(toForm(entry), toForm(existing), sent)
      }
      return { isDone, fault, isSaved }
    },

    /** Calls `getChanges` only when all earlier changes of the list have ended. */
    updateAndMakeMain: (code: number, getChanges: () => Partial<Form>) =>
      runInQueue(queue, async () => {
        const before = getKnownEntries().find(entry => getCode(entry) === code)
        const changes = getChanges()
        const { isDone, fault } = await update(code, changes)
        // if `makeMain` fails, the customer's changes are saved all the same
        const isNowMain = isDone && !!(await makeMain(code).catch(() => undefined))?.isAccepted
        const isSaved = (entry: Entry) =>
          getCode(entry) === code &&
          (entry.isMain || !isNowMain) &&
          areChangesListed(toForm(entry), before && toForm(before), changes)
        return { isDone, fault, isSaved }
      }),
  }
}
