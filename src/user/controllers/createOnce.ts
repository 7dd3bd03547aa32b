import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

export interface CreateOnceOptions<Thing, Sent> {
  /** As `sendAndVerify` wants it named. */
  queue: string
  /** What is sent holds secrets: no try of it outlasts its form. */
  isSecret?: boolean
  /** What one of these tries has made; the last one is the present one. `null`: nothing; `undefined`: nobody can tell. */
  find: (tries: Sent[]) => Promise<Thing | null | undefined>
  /** Whether it holds all that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /** These two send bare requests, or changes of another name: one of the same name would wait for ever. */
  create: (sent: Sent) => Promise<Outcome | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** For the customer, where the service finds no words. */
  successText?: string
  failureText?: string
}

/** Tries that may have arrived, by name: who leaves the form after a lost answer, and begins anew, still means the same thing. */
const unclearTries = new Map<string, unknown[]>()

/** Whether an earlier try of this name may have made something. */
export const hasUnclearTry = (queue: string) => unclearTries.has(queue)

/**
 * Gives what makes something new, however often the customer tries and corrects it. What an earlier try has made, though its
 * answer was lost, is changed then, not made again. `existing` is what was found.
 */
export function createOnce<Thing, Sent>({
  queue,
  isSecret,
  find,
  isSame,
  create,
  change,
  ...words
}: CreateOnceOptions<Thing, Sent>) {
  const doubts: typeof unclearTries = isSecret ? new Map() : unclearTries
  const tries = () => (doubts.get(queue) ?? []) as Sent[]

  return async (sent: Sent) => {
    let existing: Thing | null | undefined
    let isNothingMade = false
    const checkExisting = async () => {
      existing = await find([...tries(), sent])
      return existing ? isSame(existing, sent) : existing === null ? false : undefined
    }

    async function createUnlessExisting() {
      const outcome = await create(sent)
      if (outcome?.response !== false) return outcome
      isNothingMade = !tries().length
      // an earlier try may have arrived just before this one, which is refused for it
      if (isNothingMade || (await checkExisting()) || !existing) return outcome
      return change(existing, sent)
    }

    const outcome = await sendAndVerify({
      queue,
      ...words,
      // read once it is this try's turn: another form's may have been under way
      get checksFirst() {
        return tries().length > 0
      },
      send: () => (existing ? change(existing, sent) : createUnlessExisting()),
      isApplied: async () => !isNothingMade && checkExisting(),
    })
    if (outcome.isDone) doubts.delete(queue)
    else if (outcome.isUnclear) doubts.set(queue, [...tries(), sent])
    return { ...outcome, existing }
  }
}
