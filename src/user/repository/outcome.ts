import { runInQueue } from '#/core/functions/runInQueue'
import { read } from '#/core/models/read'
import type { Answer } from '#/core/repository/http'

/** Returns what a service says about a request. Undefined if the answer comes from somewhere else, for example from a gateway. */
export function readOutcome(answer: Answer) {
  const results = answer.read('results')
  const response = results.flag('response', null)
  const isFromService = answer.isOk && response !== null
  if (!isFromService) return undefined
  const [firstFault = ''] = results.list('validacoes', json => read(json).text('mensagem'))
  return {
    /** True if the service did what it was asked to do. */
    response,
    /** A text for the customer. */
    message: results.text('message') || firstFault,
    /** What is wrong with the data that was sent. Empty if nothing is. */
    fault: firstFault,
    /** Readers for the record that came with the answer, such as the code of a new address. */
    value: results.object('value', read) ?? read({}),
  }
}

/** Reads the list in an outcome. If there are no entries, the service may send an empty list instead of an outcome. */
export const readResultList = <T>(answer: Answer, fromJson: (json: unknown) => T) =>
  readOutcome(answer) ? answer.read('results').list('value', fromJson) : answer.parseList('results', fromJson)

/** What a service says about a change. */
export interface Outcome {
  /** True if the change was made. */
  response: boolean
  /** A text for the customer. */
  message?: string
  /** What is wrong with the data that was sent. */
  fault?: string
}

interface Change {
  /**
   * Names what is changed and whose it is, for example "addresses 1001". Changes in one queue run one after another, also if
   * they come from different pages, so that the newest one wins. Never start a change inside another one of the same queue:
   * it would wait forever.
   */
  queue: string
  /** Sends the change. Returns undefined if the service didn't say whether the change was made. */
  send: () => Promise<Outcome | undefined>
  /**
   * Loads the service's record again and returns whether it contains everything that was sent. Returns undefined if it can't be
   * loaded. Load the record of the customer who made the change: somebody else may have signed in meanwhile.
   */
  isApplied: () => Promise<boolean | undefined>
  /**
   * For a change that may have been made already and would do harm if it was made twice: calls `isApplied` first, and sends
   * nothing unless that returns false.
   */
  checksFirst?: boolean
  /** Shown to the customer if the service sends no text of its own. */
  successText?: string
  failureText?: string
}

interface VerifiedOutcome {
  isDone: boolean
  /** True if nobody knows whether the change was made. The service may still be working on it. */
  isUnclear: boolean
  /** A text for the customer. */
  message: string
  /** What is wrong with the data that was sent. */
  fault?: string
}

/**
 * Sends a change. Unless the service confirms it, checks with `isApplied` whether it was made all the same: the answer may be
 * lost, and a second try may be refused because the first one arrived.
 */
export const sendAndVerify = (change: Change) => runInQueue(change.queue, () => sendAndVerifyNow(change))

async function sendAndVerifyNow(change: Change): Promise<VerifiedOutcome> {
  const { send, isApplied, checksFirst, successText = '', failureText = '' } = change
  const success = { isDone: true, isUnclear: false, message: successText }
  const unclear = { isDone: false, isUnclear: true, message: failureText }
  const checkIsApplied = () => isApplied().catch(() => undefined)

  if (checksFirst) {
    const wasApplied = await checkIsApplied()
    if (wasApplied) return success
    const isUnknown = wasApplied === undefined
    if (isUnknown) return unclear
  }
  const outcome = await send().catch(() => undefined)
  if (outcome?.response) return { ...success, message: outcome.message || successText }
  if (await checkIsApplied()) return success
  if (!outcome) return unclear
  return { isDone: false, isUnclear: false, message: outcome.message || failureText, fault: outcome.fault }
}

/** Converts a result of `sendAndVerify`, so that another change can return it from its `send`. */
export const toOutcome = ({ isDone, isUnclear, message, fault }: VerifiedOutcome): Outcome | undefined =>
  isUnclear ? undefined : { response: isDone, message, fault }

interface RecordUpdate<R> extends Omit<Change, 'send' | 'isApplied' | 'checksFirst'> {
  /**
   * Loads the current record. Don't add the default values of a form, because they would be saved with it. Returns undefined if it
   * can't be loaded.
   */
  read: () => Promise<R | undefined>
  /** The fields that the customer has changed. All others are sent back as they were loaded. */
  touched: Partial<NoInfer<R>>
  write: (record: NoInfer<R>) => Promise<Outcome | undefined>
}

/**
 * Changes some fields of a record that a service takes only as a whole. It loads the record again first, because an old copy
 * would undo what others have changed since. So export a function that uses this, never the bare request. The result contains
 * the service's current `record`, or undefined if nobody knows it.
 */
export async function updateWholeRecord<R extends object>({ read, touched, write, ...options }: RecordUpdate<R>) {
  /** The record as the service has it, as far as the app knows. */
  let record: R | undefined

  async function loadAndSend() {
    const current = await read()
    if (!current) return undefined
    record = { ...current, ...touched }
    return write(record)
  }

  async function loadAndCompare() {
    const wasSent = !!record
    // the service may have refused the record that was sent, and it may be impossible to load the current one
    record = undefined
    if (!wasSent) return undefined
    record = await read()
    return record && isPartOf(touched, record)
  }

  const outcome = await sendAndVerify({ ...options, send: loadAndSend, isApplied: loadAndCompare })
  return { ...outcome, record }
}

/** Returns true if the record contains all fields of the part with the same values. */
export const isPartOf = <R extends object>(part: Partial<R>, record: R) =>
  Object.entries(part).every(([key, value]) => record[key as keyof R] === value)
