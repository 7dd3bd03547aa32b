import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

/** The result of a search if the service answers that the thing doesn't exist. */
export const nothingFound = null
/** The result of a search if the service gives no clear answer: the thing may exist. */
export const unclearAnswer = undefined

export interface CreateOnceOptions<Thing, Sent> {
  /**
   * What is created and for whom, for example "addresses 1001". Tries with the same `queue` run one after another, and
   * count as tries to create the same thing.
   */
  queue: string
  /** True if passwords or cards are sent. What was sent is then forgotten when the form closes, not only when the app ends. */
  isSecret?: boolean
  /** Looks for what one of the `tries` has created. The current try is at the end. */
  findExisting: (tries: Sent[]) => Promise<Thing | typeof nothingFound | typeof unclearAnswer>
  /** Returns true if `thing` contains everything that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /**
   * The outcome may contain the new thing as `created`. `create` and `change` must not call `sendAndVerify` with this `queue`: it
   * would wait for itself forever.
   */
  create: (sent: Sent) => Promise<(Outcome & { created?: Thing }) | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** These texts are shown if the service sends no message. */
  successText?: string
  failureText?: string
}

/**
 * For each `queue`, the tries whose answer got lost: the service may have saved what they sent. They are kept after the form
 * closes, because a customer who opens it again usually wants to send the same thing.
 */
const unclearTries = new Map<string, unknown[]>()

/** Returns true if an earlier try may have created something although its answer got lost. */
export const hasUnclearTry = (queue: string) => unclearTries.has(queue)

/**
 * Returns a function that creates something only once, however often the customer tries and corrects the form. If an earlier try
 * was saved although its answer got lost, the function changes what that try has created. It returns the thing as `existing`.
 */
export function createOnce<Thing, Sent>(options: CreateOnceOptions<Thing, Sent>) {
  const { queue, isSecret, findExisting, isSame, create, change, ...texts } = options
  const triesByQueue: typeof unclearTries = isSecret ? new Map() : unclearTries
  const getEarlierTries = () => (triesByQueue.get(queue) ?? []) as Sent[]

  return async (sent: Sent) => {
    /** What this try or an earlier one has created, as far as that is known. */
    let existing: Thing | typeof nothingFound | typeof unclearAnswer
    /** True if the service has refused the only try: then there is nothing to look for. */
    let isNothingCreated = false
    const findCreated = () => findExisting([...getEarlierTries(), sent])

    async function createOrChange() {
      const outcome = await create(sent)
      if (outcome?.isAccepted) existing = outcome.created
      const isRefused = outcome?.isAccepted === false
      if (!isRefused) return outcome
      const isOnlyTry = !getEarlierTries().length
      if (isOnlyTry) {
        isNothingCreated = true
        return outcome
      }
      // the service may have refused this try because an earlier one has just arrived
      existing = await findCreated()
      if (!existing) return outcome
      return isSame(existing, sent) ? { isAccepted: true } : change(existing, sent)
    }

    const outcome = await sendAndVerify({
      queue,
      ...texts,
      // a getter, because tries wait for each other: only when this one is sent is it known whether an earlier answer got lost
      get checksFirst() {
        return getEarlierTries().length > 0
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
