import { type Outcome, sendAndVerify } from '#/user/repository/outcome'

export interface CreateOnceOptions<Thing, Sent> {
  /** What is created, and for whom: "addresses 1001". The queue of `sendAndVerify`, and the name for earlier tries. */
  queue: string
  /** True if a password or a card is sent: earlier tries are then forgotten with the form, not kept until the app ends. */
  isSecret?: boolean
  /**
   * Looks for what one of the tries has created; the last of them is the current one. Returns `null` if there is nothing, and
   * `undefined` if the service gives no clear answer.
   */
  findExisting: (tries: Sent[]) => Promise<Thing | null | undefined>
  /** Returns true if `thing` contains everything that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /** Don't call `sendAndVerify` with the same `queue` in `create` and `change`: it would wait for itself forever. */
  create: (sent: Sent) => Promise<Outcome | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** These texts are shown if the service sends no message. */
  successText?: string
  failureText?: string
}

/**
 * Tries whose answer got lost, by `queue`: the service may have saved them. They outlive the form, because a customer who closes
 * it and starts again usually wants to send the same thing.
 */
const unclearTries = new Map<string, unknown[]>()

/** Returns true if an earlier try may have created something although its answer got lost. */
export const hasUnclearTry = (queue: string) => unclearTries.has(queue)

/**
 * Returns a function that creates something only once, however often the customer tries and corrects the form. If an earlier try
 * was saved although its answer got lost, it changes what that try has created, and returns it as `existing`.
 */
export function createOnce<Thing, Sent>({
  queue,
  isSecret,
  findExisting,
  isSame,
  create,
  change,
  ...texts
}: CreateOnceOptions<Thing, Sent>) {
  const triesByQueue: typeof unclearTries = isSecret ? new Map() : unclearTries
  const getEarlierTries = () => (triesByQueue.get(queue) ?? []) as Sent[]

  return async (sent: Sent) => {
    let existing: Thing | null | undefined
    /** True if the service has refused the first try: then nothing can have been created. */
    let isNothingCreated = false

    /** Returns true if everything that was sent is saved, and undefined if the service gives no clear answer. */
    async function checkIfSaved() {
      existing = await findExisting([...getEarlierTries(), sent])
      if (existing) return isSame(existing, sent)
      return existing === null ? false : undefined
    }

    async function createOrChange() {
      const outcome = await create(sent)
      const isRefused = outcome?.response === false
      if (!isRefused) return outcome
      isNothingCreated = !getEarlierTries().length
      if (isNothingCreated) return outcome
      // the service may have refused this try because an earlier one has just arrived
      const isSaved = await checkIfSaved()
      return existing && !isSaved ? change(existing, sent) : outcome
    }

    const outcome = await sendAndVerify({
      queue,
      ...texts,
      // a getter, so that it is read when this try's turn comes: the one before it may have got no answer
      get checksFirst() {
        return getEarlierTries().length > 0
      },
      send: () => (existing ? change(existing, sent) : createOrChange()),
      isApplied: async () => !isNothingCreated && checkIfSaved(),
    })
    if (outcome.isDone) triesByQueue.delete(queue)
    else if (outcome.isUnclear) triesByQueue.set(queue, [...getEarlierTries(), sent])
    return { ...outcome, existing }
  }
}
