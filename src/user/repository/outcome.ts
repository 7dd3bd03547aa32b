import { runInQueue } from '#/core/functions/runInQueue'
import { read } from '#/core/models/read'
import type { Answer } from '#/core/repository/http'

/** What a service says of something it was asked to do. None when it had no say. */
export function readOutcome(answer: Answer) {
  const results = answer.read('results')
  const response = results.flag('response', null)
  if (!answer.isOk || response === null) return
  const [firstFault = ''] = results.list('validacoes', json => read(json).text('mensagem'))
  return {
    /** Whether it was done. */
    response,
    /** For the customer. */
    message: results.text('message') || firstFault,
    /** What is wrong with the data. */
    fault: firstFault,
    /** Readers of what came with it. */
    value: results.object('value', read) ?? read({}),
  }
}

/** The list that comes with an outcome. An empty one may come in its place. */
export const readResultList = <T>(answer: Answer, fromJson: (json: unknown) => T) =>
  readOutcome(answer) ? answer.read('results').list('value', fromJson) : answer.list('results', fromJson)

/** What became of something that a service was asked to do. */
export interface Outcome {
  response: boolean
  message?: string
  fault?: string
}

interface Change {
  /**
   * What is changed, and whose: "addresses 1001". Changes of one thing run one after another, whatever page they come from, so
   * that the last one has the last word. Never ask for one inside another of the same name: it would wait for ever.
   */
  queue: string
  /** Sends it. None when the service has no say. */
  send: () => Promise<Outcome | undefined>
  /**
   * Reads anew what the service keeps of whoever asked, though somebody else may be signed in by then: whether that is all that
   * was sent. None when it can't be read.
   */
  isApplied: () => Promise<boolean | undefined>
  /** It may be done already, and asked for once more it would do harm: looks first, and sends nothing until that is clear. */
  checksFirst?: boolean
  /** For the customer, where the service finds no words. */
  successText?: string
  failureText?: string
}

/**
 * What became of a change. Only a yes is the last word on it: the answer may be lost, and a second try be refused because
 * the first was heard. `isUnclear`: the service may still be at work on it.
 */
export const sendAndVerify = (change: Change) => runInQueue(change.queue, () => sendAndVerifyNow(change))

async function sendAndVerifyNow({ send, isApplied, checksFirst = false, successText = '', failureText = '' }: Change) {
  const checkIsApplied = () => isApplied().catch(() => undefined)
  const wasDone = checksFirst ? await checkIsApplied() : false
  const outcome = wasDone === false ? await send().catch(() => undefined) : undefined
  if (outcome?.response) return { isDone: true, isUnclear: false, message: outcome.message || successText }
  if (wasDone || (wasDone === false && (await checkIsApplied()))) return { isDone: true, isUnclear: false, message: successText }
  return { isDone: false, isUnclear: !outcome, message: outcome?.message || failureText, fault: outcome?.fault }
}

/** For a change that asks for others: what became of them is the word on it. */
export const toOutcome = ({
  isDone,
  isUnclear,
  message,
  fault,
}: Awaited<ReturnType<typeof sendAndVerify>>): Outcome | undefined =>
  isUnclear ? undefined : { response: isDone, message, fault }

interface RecordUpdate<R> extends Omit<Change, 'send' | 'isApplied' | 'checksFirst'> {
  /** The bare record as it is by now, without anything that a form fills in; none when it can't be had. */
  read: () => Promise<R | undefined>
  /** What the customer has changed of it: all else goes back as it was read. */
  touched: Partial<NoInfer<R>>
  write: (record: NoInfer<R>) => Promise<Outcome | undefined>
}

/**
 * A change of a record that a service takes only whole. `record` is the record as it is then, none when nobody can tell.
 * Export this in place of the bare request: a copy that somebody has kept would undo what others have changed since.
 */
export async function updateWholeRecord<R extends object>({ read, touched, write, ...change }: RecordUpdate<R>) {
  let record: R | undefined
  const outcome = await sendAndVerify({
    ...change,
    send: async () => {
      const now = await read()
      record = now && { ...now, ...touched }
      return record && write(record)
    },
    isApplied: async () => {
      const isSent = !!record
      record = undefined
      if (isSent) record = await read()
      return record && isPartOf(touched, record)
    },
  })
  return { ...outcome, record }
}

/** Whether what is kept is all that was sent. */
export const isPartOf = <R extends object>(part: Partial<R>, whole: R) =>
  Object.entries(part).every(([key, value]) => whole[key as keyof R] === value)
