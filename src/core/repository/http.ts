import { ValueNotifier } from '#/core/ChangeNotifier'
import { syncShopClock } from '#/core/functions/shopNow'
import type { Failure, Result } from '#/core/models/Result'
import { findList, isRecord, keepUnparsed, read, readUsableEntries } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'
import { hasNetwork } from '#/platform/network'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { wait } from '#/platform/wait'

/**
 * Thrown if no answer came. The service may have done its work all the same. So before you send a payment or a purchase again,
 * ask the service whether the first one has arrived.
 */
export class NoAnswer extends Error {
  override name = 'NoAnswer'
}

/**
 * Thrown if a service refuses a request, above all by `throwIfRefusedWithReason`. The message is the service's reason, written for
 * the customer, or empty. The functions `get`, `post` and so on never throw it, but return the answer.
 */
export class Refused extends Error {
  override name = 'Refused'
}

/**
 * Returns why a request failed: `refused` if the service has refused it, `offline` if no answer came and the phone has no
 * network, otherwise `failing`.
 */
export async function diagnoseError(error: unknown): Promise<Failure> {
  if (error instanceof Refused) return { reason: 'refused', message: error.message }
  const isOffline = error instanceof NoAnswer && !(await hasNetwork())
  return { reason: isOffline ? 'offline' : 'failing' }
}

/** True when the checkout service no longer accepts this version of the app. */
export const isAppOutdated = new ValueNotifier(false)

interface Options {
  query?: Record<string, string | number | boolean | null | undefined>
  headers?: Record<string, string>
  /**
   * Chooses the header for the app's token: `aux` for requests to `Environment.urlAux`, otherwise `store`, the default. Use
   * `none` for the services of other companies, which must not get the token.
   */
  token?: 'store' | 'aux' | 'none'
  /** Milliseconds until the request fails. The default is 15,000; payments and orders use 60,000. */
  timeout?: number
  /** If false, a redirect is returned as the answer. */
  followRedirects?: boolean
  /** Lets a browser finish the request even if its window is closed. The request's body may have at most 64 kB. */
  keepalive?: boolean
}

/** Builds a path and encodes the values in it: path`/cliente/${code}/recibos`. */
export const path = (texts: TemplateStringsArray, ...values: (string | number)[]) =>
  String.raw({ raw: texts }, ...values.map(value => encodeURIComponent(value)))

export const get = (base: string, path: string, options?: Options) => fetchAndListAsPending('GET', base, path, undefined, options)
export const post = (base: string, path: string, body?: unknown, options?: Options) =>
  fetchAndListAsPending('POST', base, path, body, options)
export const put = (base: string, path: string, body?: unknown, options?: Options) =>
  fetchAndListAsPending('PUT', base, path, body, options)
export const patch = (base: string, path: string, body?: unknown, options?: Options) =>
  fetchAndListAsPending('PATCH', base, path, body, options)
export const del = (base: string, path: string, options?: Options) =>
  fetchAndListAsPending('DELETE', base, path, undefined, options)

const pendingRequests = new Set<Promise<unknown>>()
/** The longest wait of `waitForIdleNetwork`, in milliseconds. */
const maxWait = 5000

/**
 * Waits until all requests have been answered, or until `maxWait` is over. Use it before a request that isn't urgent. Such a
 * request could delay those that the customer is waiting for: a browser sends only six at a time, and they share a slow network.
 */
export const waitForIdleNetwork = () => Promise.race([waitForPendingRequests(), wait(maxWait)])

async function waitForPendingRequests() {
  do {
    await Promise.allSettled(pendingRequests)
    // an answer often leads to the next request, so give the app time to send it
    await new Promise<void>(resolve => runWhenIdle(resolve))
  } while (pendingRequests.size)
}

/** Sends a request. Until its answer comes, `waitForIdleNetwork` waits for it. */
function fetchAndListAsPending(...parameters: Parameters<typeof fetchAnswer>) {
  const answer = fetchAnswer(...parameters)
  pendingRequests.add(answer)
  const removeFromPending = () => pendingRequests.delete(answer)
  // not `finally`, which would report a failed request a second time, as an unhandled error
  answer.then(removeFromPending, removeFromPending)
  return answer
}

async function fetchAnswer(method: string, base: string, path: string, body: unknown, options: Options = {}) {
  const { query, headers, token = 'store', timeout = 15_000, followRedirects = true, keepalive } = options
  const address = addQuery(base + path, query)
  if (!URL.canParse(address)) throw new NoAnswer()
  const isForm = body instanceof FormData
  // the browser sets the content type of a form itself
  const contentType: Record<string, string> = isForm ? {} : { 'Content-Type': 'application/json' }
  const sentAt = Date.now()
  try {
    const response = await sendRequest(address, {
      method,
      headers: { ...contentType, ...createTokenHeader(token), ...headers },
      body: isForm ? body : JSON.stringify(body),
      signal: AbortSignal.timeout(timeout),
      redirect: followRedirects ? 'follow' : 'manual',
      // responses and URLs contain the customer's data, so the browser must not save them on the disk
      cache: 'no-store',
      keepalive,
    })
    const isAppRefused = response.status === 426 && base === Environment.urlCheckout
    if (isAppRefused) isAppOutdated.value = true
    syncShopClock(response.headers, sentAt)
    return new Answer(response.status, new Uint8Array(await response.arrayBuffer()))
  } catch {
    throw new NoAnswer()
  }
}

function createTokenHeader(kind: Options['token']): Record<string, string> {
  if (kind === 'none') return {}
  const header = kind === 'aux' ? 'x-access-token' : 'authorization' // the `aux` services expect the token in another header
  return { [header]: `Bearer ${Environment.bearerToken}` }
}

function addQuery(address: string, query: Options['query'] = {}) {
  const pairs: string[] = []
  for (const [key, value] of Object.entries(query)) {
    const isMissing = value === undefined || value === null
    if (!isMissing) pairs.push(`${encodeURIComponent(key)}=${encodeURIComponent(value)}`)
  }
  if (!pairs.length) return address
  const separator = address.includes('?') ? '&' : '?'
  return address + separator + pairs.join('&')
}

/** Decodes UTF-8. If the bytes aren't valid UTF-8, takes them for Windows-1252, because their accents would get lost otherwise. */
function decodeText(bytes: Uint8Array) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** The answer of a service, even if its status is an error. `json` is undefined if the body isn't JSON. `bytes` is for files. */
export class Answer {
  readonly text: string
  readonly json: unknown

  constructor(
    readonly status: number,
    readonly bytes: Uint8Array<ArrayBuffer>,
  ) {
    this.text = decodeText(bytes)
    try {
      this.json = JSON.parse(this.text)
    } catch {
      this.json = undefined
    }
  }

  get hasSuccessStatus() {
    return this.status >= 200 && this.status <= 299
  }

  /** True if the status is that of a success with content: from 200 to 299, except 204. A service may confirm a change with 201. */
  get isOk() {
    return this.hasSuccessStatus && this.status !== 204
  }

  /**
   * True if the service has done what it was asked to: the status is from 200 to 299, and the body contains no refusal. Use it for
   * changes if you read nothing else from the answer, because a service may confirm a change with 204.
   */
  get isSuccess() {
    return this.hasSuccessStatus && !this.isFailing && !this.hasRefusalInBody
  }

  /**
   * True if the service is failing, or if a gateway or a firewall has answered in its place. Such an answer doesn't mean that the
   * service has refused the request.
   */
  get isFailing() {
    const { status, text } = this
    const isServerError = status >= 500
    const isWebPage = text.trimStart().startsWith('<')
    // a gateway in front of the service refuses a wrong token (401), a slow request (408) or too many (429), or sends a web page
    const isFromGateway = [401, 408, 429].includes(status) || isWebPage
    return isServerError || isFromGateway
  }

  /** True if the service itself has refused the request. If a gateway in front of it has done so, `isFailing` is true instead. */
  get isRefusal() {
    return this.status >= 400 && !this.isFailing
  }

  /** True if the answer contains `response: false`. Services also refuse like that with the status of a success. */
  get hasRefusalInBody() {
    return [this.read(), this.read('results')].some(({ flag }) => !flag('response', true))
  }

  /** True if the status or an empty body says that nothing was found. False for an empty list, which `parseList` reads. */
  get hasFoundNothing() {
    if (this.status === 204) return true
    if (this.status === 404) return !this.isFailing // if a gateway sends the 404, the service is failing
    const areResultsNull = isRecord(this.json) && this.json.results === null // there may be a message beside them
    return this.isOk && (areResultsNull || this.isBodyEmpty)
  }

  /**
   * True if the body says nothing at all: no text, `null`, `{}` or `{ results: null }`. False if the record has another field,
   * because that may be a refusal.
   */
  get isBodyEmpty() {
    const { text, json } = this
    if (isRecord(json)) return Object.entries(json).every(([key, value]) => key === 'results' && value === null)
    return json === null || !text.trim()
  }

  /**
   * Returns the list under a key. If the answer itself is a list, returns that and ignores the key. Empty if the service has
   * found nothing. Undefined if the answer contains something else, or if no entry can be parsed.
   */
  parseList<T>(key: string, fromJson: (json: unknown) => T) {
    // some services send the list itself, without a record that has the `key`
    const json = Array.isArray(this.json) ? this.json : this.#getField(key)
    return this.#parseEntries(json, fromJson)
  }

  /** Like `parseList`, but the whole answer is the list, not one of its fields. */
  parseWholeList<T>(fromJson: (json: unknown) => T) {
    return this.#parseEntries(this.json, fromJson)
  }

  #parseEntries<T>(json: unknown, fromJson: (json: unknown) => T): T[] | undefined {
    if (this.hasFoundNothing) return []
    const list = findList(json) // `[…]`, or the list in `{ conteudo: […], pagina: 1 }`
    if (!list) return undefined
    const entries = readUsableEntries(list, fromJson)
    const areAllUnusable = list.length > 0 && !entries.length
    return areAllUnusable ? undefined : entries
  }

  /** Returns functions that read the fields of the answer, or of the record under a key such as `results`. */
  read(key?: string) {
    return read(this.#getField(key))
  }

  #getField(key: string | undefined) {
    return key === undefined ? this.json : (this.json as Record<string, unknown> | undefined)?.[key]
  }
}

/** Replaces each answer that means "nothing found". Such an answer may contain a message, which must not be parsed as data. */
const emptyAnswer = new Answer(204, new Uint8Array())

/**
 * Returns the value that a service has answered, or the failure. It never throws. Use it for requests that only read data.
 *
 * If the service has found nothing, the value is `emptyValue`. If you don't pass one, `fromAnswer` gets an empty answer:
 *
 *     it reads a list                    the value is `[]`
 *     it reads a record with `object`    the result is a failure
 *     it reads a `required` field        the result is a failure
 *     it reads only other fields         the value consists of defaults, so pass an `emptyValue`
 */
export async function toResult<T>(
  request: Promise<Answer>,
  fromAnswer: (answer: Answer) => T | undefined,
  emptyValue?: T, // the value if the service has found nothing
): Promise<Result<T>> {
  try {
    const answer = await request
    const value = parseAnswer(answer, fromAnswer, emptyValue)
    if (value === undefined) return { failure: readFailure(answer) }
    return answer.status === 404 ? { value, isNotFound: true } : { value }
  } catch (error) {
    return { failure: await diagnoseError(error) }
  }
}

/** Returns undefined if the answer contains no value that can be read. */
function parseAnswer<T>(answer: Answer, fromAnswer: (answer: Answer) => T | undefined, emptyValue?: T) {
  // if the service has found nothing, return the `emptyValue`; without one, let `fromAnswer` read an empty answer
  if (answer.hasFoundNothing) return emptyValue === undefined ? fromAnswer(emptyAnswer) : emptyValue

  const isRedirect = answer.status === 302 // contains the new address
  const isReadable = (answer.isOk || isRedirect) && answer.json !== undefined
  if (!isReadable) return undefined
  const value = fromAnswer(answer)
  // some services send an empty list in place of a record that doesn't exist
  const isRecordMissing = value === undefined && isEmptyList(answer)
  return isRecordMissing ? emptyValue : value
}

const isEmptyList = (answer: Answer) => answer.isOk && answer.parseList('results', keepUnparsed)?.length === 0

function readFailure(answer: Answer): Failure {
  // 204 means that the record doesn't exist. This counts as a refusal, like the 404 that other services send.
  const isRecordMissing = answer.status === 204
  if (answer.isRefusal || isRecordMissing) return { reason: 'refused', message: answer.read('results').text('message') }
  return { reason: 'failing' }
}
