import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

/** The result of a search if the service answers that the thing doesn't exist. */
export const nothingFound = null
/** The result of a search if the service gives no clear answer: the thing may exist. */
export const unclearAnswer = undefined

export interface CreateOnceOptions<Thing, Sent> {
  /**
   * What is created and for whom: "addresses 1001" for an address of customer 1001. Tries with the same `queue` run one after
   * another, and each of them looks for what the earlier ones may have created.
   */
  queue: string
  /** True if passwords or cards are sent. What was sent is then forgotten when the form closes, not only when the app ends. */
  isSecret?: boolean
  /** Looks for what this try or an earlier one has created. `tries` contains what each of them has sent, this one last. */
  findExisting: (tries: Sent[]) => Promise<Thing | typeof nothingFound | typeof unclearAnswer>
  /** Returns true if `thing` contains everything that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /**
   * The outcome may contain the new thing as `created`. Don't call `sendAndVerify` with the same `queue` inside `create` or
   * `change`: they already run in this queue, so they would wait for themselves forever.
   */
  create: (sent: Sent) => Promise<(Outcome & { created?: Thing }) | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** These texts are shown if the service sends no message. */
  successText?: string
  failureText?: string
}

/**
 * Contains what was sent and got no clear answer, by `queue`: the service may have saved it. The app remembers this after the
 * form has closed, so that a customer who opens the form again and sends the same doesn't create it twice.
 */
const unclearTries = new Map<string, unknown[]>()

/** Returns true if an earlier try in this queue may have created something although its answer got lost. */
export const hasUnclearTry = (queue: string) => unclearTries.has(queue)

/**
 * Returns a function that creates something only once, however often the customer tries and corrects the form. If an earlier try
 * was saved although its answer got lost, the function changes what that try has created. In the result, `existing` is the
 * created or changed thing, if the app knows it.
 */
export function createOnce<Thing, Sent>(options: CreateOnceOptions<Thing, Sent>) {
  const { queue, isSecret, findExisting, isSame, create, change, ...texts } = options
  const triesByQueue: typeof unclearTries = isSecret ? new Map() : unclearTries
  const getEarlierTries = () => (triesByQueue.get(queue) ?? []) as Sent[]
  const hasEarlierTry = () => getEarlierTries().length > 0

  return async (sent: Sent) => {
    /** What this try or an earlier one has created, as far as that is known. */
    let existing: Thing | typeof nothingFound | typeof unclearAnswer
    /** True if certainly nothing was created: the service has refused this try, and there was no earlier one. */
    let isNothingCreated = false
    const findCreated = () => findExisting([...getEarlierTries(), sent])

    async function createOrChange() {
      const outcome = await create(sent)
      if (outcome?.isAccepted) existing = outcome.created
      const isRefused = outcome?.isAccepted === false
      if (!isRefused) return outcome // without a clear answer, `isApplied` looks for what was created
      isNothingCreated = !hasEarlierTry()
      if (isNothingCreated) return outcome
      // the service may have refused this try because an earlier one has created the thing after all: then change that thing
      existing = await findCreated()
      return existing ? changeIfDifferent(existing) : outcome
    }

    const changeIfDifferent = (thing: Thing) => (isSame(thing, sent) ? { isAccepted: true } : change(thing, sent))

    const outcome = await sendAndVerify({
      queue,
      ...texts,
      // This is a getter, because `sendAndVerify` reads it only after the earlier tries have ended. Only then does
      // `hasEarlierTry` know whether one of them got no answer, and may have created the thing.
      get checksFirst() {
        return hasEarlierTry()
      },
      send: () => (existing ? change(existing, sent) : createOrChange()),
      isApplied: async () => {
        if (isNothingCreated) return false
        existing = await findCreated()
        if (existing === unclearAnswer) return undefined
        return existing !== nothingFound && isSame(existing, sent)
      },
    })
    if (outcome.isDone) triesByQueue.delete(queue)
    else if (outcome.isUnclear) triesByQueue.set(queue, [...getEarlierTries(), sent])
    return { ...outcome, existing }
  }
}
