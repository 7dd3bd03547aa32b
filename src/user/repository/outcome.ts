import { runInQueue } from '#/core/functions/runInQueue'
import type { Result } from '#/core/models/Result'
import { read } from '#/core/models/read'
import type { Answer } from '#/core/repository/http'

/**
 * Reads whether a service did what it was asked to. Undefined after an error, or if the answer says neither yes nor no. An empty
 * answer counts as a yes, because a service may confirm a change like that.
 */
export function readOutcome(answer: Answer) {
  const results = answer.read('results')
  const isAccepted = answer.isBodyEmpty || results.flag('response', null) // null if the answer doesn't say
  if (!answer.hasSuccessStatus || isAccepted === null) return undefined
  const [firstFault = ''] = results.list('validacoes', json => read(json).text('mensagem'))
  return {
    isAccepted,
    /** Confirms the change, or says why the service refuses it. Can be shown to the customer. */
    message: results.text('message') || firstFault,
    /** What is wrong with the data that was sent. Empty if nothing is. */
    fault: firstFault,
    /** A reader for the record in the answer, as in `value.integer('codCliente')`. Without a record, all fields are defaults. */
    value: results.object('value', read) ?? read({}),
  }
}

/** Reads the list in `results.value`. If there are no entries, the service may send `results: []` instead, without a `value`. */
export const readResultList = <T>(answer: Answer, fromJson: (json: unknown) => T) =>
  readOutcome(answer) ? answer.read('results').list('value', fromJson) : answer.parseList('results', fromJson)

/** What a service says about a change or a search. */
export interface Outcome {
  /** True if the service has made the change, or has found what it was asked for. */
  isAccepted: boolean
  /** Confirms the change, or says why the service refuses it. Can be shown to the customer. */
  message?: string
  /** Why the service refuses the data that the app has sent, for example "CEP inválido." */
  fault?: string
}

interface Change {
  /**
   * Names the changed record and its owner: "addresses 1001". Changes in the same queue run one after another, so that the newest
   * one wins. Never start a change inside another change of the same queue: both would wait forever.
   */
  queue: string
  /**
   * Returns undefined if the service didn't say whether the change was made. If no answer came, a removal must throw, because
   * `isRemoved` needs to know that.
   */
  send: () => Promise<Outcome | undefined>
  /**
   * Loads the changed record and returns true if it contains the change. Returns undefined if it can't be loaded. Use the code of
   * the customer who made the change, because somebody else may have signed in since. For a removal, use `isRemoved`.
   */
  isApplied: (reply: Reply) => Promise<boolean | undefined>
  /** For a change that must not be made twice: sends it only if `isApplied` has returned false. */
  checksFirst?: boolean
  /** Shown to the customer if the service sends no text of its own. */
  successText?: string
  failureText?: string
}

interface Reply {
  /** True if the answer was an error or unclear. False if the service has refused the change, or if the answer got lost. */
  isError: boolean
}

/**
 * Returns true if only the other entries of a list are left, undefined if that is unclear. A service may answer 404 for an empty
 * list, but a gateway also does so while the service is down. So after an error, a 404 doesn't prove that the entry is gone.
 */
export function isRemoved<Entry>(list: Result<Entry[]>, isOther: (entry: Entry) => boolean, { isError }: Reply) {
  const isServiceProbablyDown = isError && list.isNotFound
  return isServiceProbablyDown ? undefined : list.value?.every(isOther)
}

/**
 * Returns undefined in place of an empty list. Use it for the addresses, companies or favourite lists of a customer who has one.
 * Hardly anybody removes the last one, so a gateway has probably answered 404 because the service is down.
 */
export const ignoreEmptyList = <Entry>(list: Entry[] | undefined) => (list?.length ? list : undefined)

interface ChangeResult {
  isDone: boolean
  /**
   * True if nobody knows whether the change was made: the service may still be working on it. Also true if the record couldn't be
   * loaded before the change, so that nothing was sent.
   */
  isUnclear: boolean
  message: string
  fault?: string
}

/**
 * Sends a change. If the service doesn't confirm it, checks with `isApplied` whether it was made all the same: the answer may be
 * lost, or the service may refuse the customer's second try because the first one was successful.
 */
export const sendAndVerify = (change: Change) =>
  runInQueue(change.queue, async () => {
    const sendChange = change.checksFirst ? sendUnlessApplied : sendAndCheckIfApplied
    return toChangeResult(await sendChange(change), change)
  })

const appliedOutcome: Outcome = { isAccepted: true }
const unclearOutcome = undefined

async function sendUnlessApplied(change: Change) {
  const wasApplied = await change.isApplied({ isError: false }).catch(() => undefined)
  if (wasApplied) return appliedOutcome
  const hasCheckFailed = wasApplied === undefined
  // if the check has failed, don't send the change: it may have been made before, and would then be made twice
  return hasCheckFailed ? unclearOutcome : sendAndCheckIfApplied(change)
}

async function sendAndCheckIfApplied(change: Change): Promise<Outcome | undefined> {
  const { outcome, isError } = await change.send().then(
    outcome => ({ outcome, isError: !outcome }),
    () => ({ outcome: unclearOutcome, isError: false }), // no answer came
  )
  if (outcome?.isAccepted) return outcome
  const isNowApplied = await change.isApplied({ isError }).catch(() => undefined)
  // if the record lacks the change or can't be loaded, return what the service has said: a refusal, or undefined if unclear
  return isNowApplied ? appliedOutcome : outcome
}

type Texts = Pick<Change, 'successText' | 'failureText'>

/** Turns the service's answer to a change into a result. Adds a text for the customer if the service has sent none. */
function toChangeResult(outcome: Outcome | undefined, { successText = '', failureText = '' }: Texts): ChangeResult {
  if (!outcome) return { isDone: false, isUnclear: true, message: failureText }
  const { isAccepted, message, fault } = outcome
  const defaultText = isAccepted ? successText : failureText
  return { isDone: isAccepted, isUnclear: false, message: message || defaultText, fault }
}

/** Converts a result back to an `Outcome`. Functions that combine several changes need an `Outcome` for each change. */
export const toOutcome = ({ isDone, isUnclear, message, fault }: ChangeResult): Outcome | undefined =>
  isUnclear ? unclearOutcome : { isAccepted: isDone, message, fault }

interface RecordUpdate<R> extends Texts, Pick<Change, 'queue'> {
  /** Returns undefined if the record can't be loaded. Don't fill missing fields with defaults, because these would be saved. */
  read: () => Promise<R | undefined>
  /** The fields that the customer has changed. All others are sent back as they were loaded. */
  touched: Partial<NoInfer<R>>
  write: (record: NoInfer<R>) => Promise<Outcome | undefined>
}

/**
 * Changes some fields of a record, for services that accept only the whole record. It loads the record first, because an old copy
 * would undo what others have changed since. Don't export the function that you pass as `write`: other code could call it with an
 * old copy. The result's `record` is undefined if it couldn't be loaded.
 */
export const saveTouchedFields = <R extends object>(update: RecordUpdate<R>) =>
  runInQueue(update.queue, async () => {
    const { outcome, record } = await loadAndUpdateRecord(update)
    return { ...toChangeResult(outcome, update), record }
  })

async function loadAndUpdateRecord<R extends object>({ read, touched, write }: RecordUpdate<R>) {
  const savedRecord = await read().catch(() => undefined)
  // The request must contain the whole record, so send nothing without the saved one. The customer then sees `failureText`.
  if (!savedRecord) return { outcome: unclearOutcome }
  const record: R = { ...savedRecord, ...touched }
  const outcome = await write(record).catch(() => unclearOutcome)
  if (outcome?.isAccepted) return { outcome, record }
  // the service may have saved the change without confirming it
  const reloaded = await read().catch(() => undefined)
  const isSaved = reloaded && isPartOf(touched, reloaded)
  return { outcome: isSaved ? appliedOutcome : outcome, record: reloaded }
}

export const isPartOf = <R extends object>(part: Partial<R>, record: R) =>
  Object.entries(part).every(([key, value]) => record[key as keyof R] === value)
