import { ValueNotifier } from '#/core/ChangeNotifier'
import { syncShopClock } from '#/core/functions/shopNow'
import type { Failure, Result } from '#/core/models/Result'
import { findList, isRecord, read, readList } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'
import { hasNetwork } from '#/platform/network'
import { wait } from '#/platform/wait'
import { whenIdle } from '#/platform/whenIdle'

/** No answer came, though the service may have done its work: what became of a payment or an order is looked up, never repeated. */
export class NoAnswer extends Error {
  override name = 'NoAnswer'
}

/** A service says no, and why: its words are written for the customer. */
export class Refused extends Error {
  override name = 'Refused'
}

/** Why something can't be had after `error`. A service that is silent while the phone has network is in trouble itself. */
export async function toFailure(error: unknown): Promise<Failure> {
  if (error instanceof Refused) return { reason: 'refused', message: error.message }
  const isOffline = error instanceof NoAnswer && !(await hasNetwork())
  return { reason: isOffline ? 'offline' : 'failing' }
}

/** The checkout takes this version of the app no more. */
export const isAppOutdated = new ValueNotifier(false)

interface Options {
  query?: Record<string, string | number | boolean | null | undefined>
  headers?: Record<string, string>
  /** Which services the fixed token goes to: the store's (default), the auxiliary ones, or none of them. */
  token?: 'store' | 'aux' | 'none'
  /** Milliseconds until the call counts as lost; payments and orders take 60,000. */
  timeout?: number
  /** False hands a redirect back as the answer. */
  followRedirects?: boolean
  /** The request outlives the page; its body may hold 64 kB at most. */
  keepalive?: boolean
}

/** Encodes every value in a path: path`/cliente/${code}/recibos`. */
export const path = (texts: TemplateStringsArray, ...values: (string | number)[]) =>
  String.raw({ raw: texts }, ...values.map(value => encodeURIComponent(value)))

export const get = (base: string, path: string, options?: Options) => request('GET', base, path, undefined, options)
export const post = (base: string, path: string, body?: unknown, options?: Options) => request('POST', base, path, body, options)
export const put = (base: string, path: string, body?: unknown, options?: Options) => request('PUT', base, path, body, options)
export const patch = (base: string, path: string, body?: unknown, options?: Options) =>
  request('PATCH', base, path, body, options)
export const del = (base: string, path: string, body?: unknown, options?: Options) => request('DELETE', base, path, body, options)

/** What is asked for now. */
const pendingRequests = new Set<Promise<unknown>>()
/** Milliseconds that `whenNetworkIdle` waits for them at most. */
const maxWait = 5000

/**
 * For questions that nobody waits for: a browser sends six at a time, and a thin line shares itself among all. They leave
 * once what the customer does wait for has its answers.
 */
export async function whenNetworkIdle() {
  let isLate = false
  const late = wait(maxWait).then(() => {
    isLate = true
  })
  do {
    await Promise.race([Promise.allSettled(pendingRequests), late])
    // an answer may lead to the next question
    await new Promise<void>(resolve => whenIdle(resolve))
  } while (pendingRequests.size && !isLate)
}

function request(...question: Parameters<typeof fetchAnswer>) {
  const answer = fetchAnswer(...question)
  pendingRequests.add(answer)
  const end = () => void pendingRequests.delete(answer)
  answer.then(end, end)
  return answer
}

async function fetchAnswer(method: string, base: string, path: string, body: unknown, options: Options = {}) {
  const { query, headers, token = 'store', timeout = 15_000, followRedirects = true, keepalive } = options
  const address = addQuery(base + path, query)
  if (!URL.canParse(address)) throw new NoAnswer()
  const isForm = body instanceof FormData
  const asked = Date.now()
  try {
    const response = await sendRequest(address, {
      method,
      headers: { ...(isForm ? {} : { 'Content-Type': 'application/json' }), ...createTokenHeader(token), ...headers },
      body: body === undefined || isForm ? (body as FormData | undefined) : JSON.stringify(body),
      signal: AbortSignal.timeout(timeout),
      redirect: followRedirects ? 'follow' : 'manual',
      // what a customer is told, and what stands in the address, stays out of the browser's files
      cache: 'no-store',
      keepalive,
    })
    if (response.status === 426 && base === Environment.urlCheckout) isAppOutdated.value = true
    syncShopClock(response.headers, asked)
    return new Answer(response.status, new Uint8Array(await response.arrayBuffer()))
  } catch {
    throw new NoAnswer()
  }
}

function createTokenHeader(token: Options['token']): Record<string, string> {
  if (token === 'none') return {}
  return { [token === 'aux' ? 'x-access-token' : 'authorization']: `Bearer ${Environment.bearerToken}` }
}

function addQuery(address: string, query: Options['query'] = {}) {
  const pairs = Object.entries(query).flatMap(([key, value]) =>
    value === undefined || value === null ? [] : [`${encodeURIComponent(key)}=${encodeURIComponent(value)}`],
  )
  if (!pairs.length) return address
  return `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}`
}

/** An answer of any status. `json` is undefined when the body is none; a file is in `bytes`. */
export class Answer {
  readonly text: string
  readonly json: unknown

  constructor(
    readonly status: number,
    readonly bytes: Uint8Array<ArrayBuffer>,
  ) {
    this.text = new TextDecoder().decode(bytes)
    try {
      this.json = JSON.parse(this.text)
    } catch {
      this.json = undefined
    }
  }

  get isOk() {
    return this.status === 200
  }

  /** Neither yes nor no: the service is in trouble, or what stands before it has answered, for a login, a limit or with a page. */
  get isUnclear() {
    const { status, text } = this
    return status >= 500 || [401, 408, 429].includes(status) || (status >= 400 && text.trimStart().startsWith('<'))
  }

  /** The service itself says no. */
  get isRefusal() {
    return this.status >= 400 && !this.isUnclear
  }

  /** "There is none", as services say it. */
  get isEmpty() {
    const { status, text, json } = this
    if (status === 204) return true
    if (status === 404) return this.isRefusal
    if (!this.isOk) return false
    return !text.trim() || json === null || (isRecord(json) && (json.results === null || !Object.keys(json).length))
  }

  /**
   * The list under a key, or the whole answer where it is one; empty when there is none, undefined when the answer holds
   * something else, or nothing of the list can be read.
   */
  list<T>(key: string | undefined, fromJson: (json: unknown) => T): T[] | undefined {
    if (this.isEmpty) return []
    const { json } = this
    const value = findList(key === undefined || Array.isArray(json) ? json : (json as Record<string, unknown> | undefined)?.[key])
    const entries = value && readList(value, fromJson)
    return entries?.length || !value?.length ? entries : undefined
  }

  /** Readers for the answer's record, or for the one under a key such as `results`. */
  read(key?: string) {
    return read(key === undefined ? this.json : (this.json as Record<string, unknown> | undefined)?.[key])
  }
}

/** "There is none", whatever else the service has said. */
const emptyAnswer = new Answer(204, new Uint8Array())

/**
 * Reads the answer to a question that changes nothing. Never throws, since nobody needs to know whether it was sent: gives what
 * `fromAnswer` makes of the answer, or why there is nothing. "There is none" is an answer too: it gives `none`, or without that
 * what `fromAnswer` makes of an empty answer. That is an empty list; a record needs something `required`, or one would come of it.
 */
export async function toResult<T>(
  request: Promise<Answer>,
  fromAnswer: (answer: Answer) => T | undefined,
  none?: T,
): Promise<Result<T>> {
  try {
    const answer = await request
    const { isOk, isEmpty, isRefusal, status, json } = answer
    if (isEmpty && none !== undefined) return { value: none }
    // a redirect that is not followed tells where to
    const isReadable = (isOk || status === 302) && json !== undefined
    const value = isEmpty ? fromAnswer(emptyAnswer) : isReadable ? fromAnswer(answer) : undefined
    if (value !== undefined) return { value }
    // an empty list in place of a record says so too
    if (none !== undefined && isOk && answer.list('results', json => json)?.length === 0) return { value: none }
    if (status !== 204 && !isRefusal) return { failure: { reason: 'failing' } }
    return { failure: { reason: 'refused', message: answer.read('results').text('message') } }
  } catch (error) {
    return { failure: await toFailure(error) }
  }
}
