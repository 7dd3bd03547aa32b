import { CapacitorHttp } from '@capacitor/core'
import { fileToBase64 } from '#/core/functions/fileToBase64'
import { settings } from '#/core/settings'
import { randomId } from './randomId'
import { fetchWithRedirects, findServiceOrigins } from './redirects'

/** Milliseconds until the phone ends a request. Most callers stop waiting earlier, through their `signal`. */
const timeout = 60_000

/** If one of these services redirects to another, the app's tokens are sent there too. */
const serviceOrigins = findServiceOrigins(settings)

/** Sends a request through the phone's own HTTP client, which may call any host, unlike a page. */
export function sendNatively(address: string, init: RequestInit) {
  // the app follows redirects itself, because the phone's client would send the tokens to any host
  return init.redirect === 'manual'
    ? sendWithoutRedirects(address, init)
    : fetchWithRedirects(address, { ...init, headers: new Headers(init.headers) }, serviceOrigins, 5, sendWithoutRedirects)
}

/** Sends one request and returns the answer, even if it is a redirect. Files are sent and received as base64. */
async function sendWithoutRedirects(address: string, { method = 'GET', headers, body, signal }: RequestInit) {
  const form = body instanceof FormData ? encodeForm(body) : undefined
  const requestHeaders = new Headers(headers)
  if (form) requestHeaders.set('Content-Type', form.type)
  const request = {
    url: new URL(address).href,
    method,
    headers: Object.fromEntries(requestHeaders),
    data: form ? await fileToBase64(form) : body,
    dataType: form ? ('file' as const) : undefined,
    // as text, a file would arrive damaged; an answer that is declared as JSON arrives parsed all the same
    responseType: 'arraybuffer' as const,
    disableRedirects: true,
    connectTimeout: timeout,
    readTimeout: timeout,
  }
  signal?.throwIfAborted()
  // the phone's client can't abort a request: the app only stops waiting for it
  const aborted = new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  const answer = await Promise.race([CapacitorHttp.request(request), aborted])
  const mustBeEmpty = [204, 205, 304].includes(answer.status)
  return new Response(mustBeEmpty ? null : readBody(answer), { status: answer.status, headers: readUsedHeaders(answer, address) })
}

/** Encodes a form as a request body. `new Response(form)` fails in some versions of WebKit if there is a file in the form. */
function encodeForm(form: FormData) {
  // lowercase, because `Blob` changes its type to lowercase, and the boundary must be the same in the type and in the body
  const boundary = `form-${randomId()}`
  const quote = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`
  const parts = [...form].flatMap(([name, value]) => {
    const field = `--${boundary}\r\nContent-Disposition: form-data; name=${quote(name)}`
    if (typeof value === 'string') return [field, '\r\n\r\n', value, '\r\n']
    const file = `; filename=${quote(value.name)}\r\nContent-Type: ${value.type || 'application/octet-stream'}`
    return [field, file, '\r\n\r\n', value, '\r\n']
  })
  return new Blob([...parts, `--${boundary}--\r\n`], { type: `multipart/form-data; boundary=${boundary}` })
}

type Answer = Awaited<ReturnType<typeof CapacitorHttp.request>> & {
  /** Android sets it for statuses from 400. `data` is then the text itself instead of base64. */
  error?: boolean
}

function readBody(answer: Answer) {
  const { data, error } = answer
  // if the body is empty, the iPhone's client returns its own error message as `data`
  if (getHeader(answer, 'content-length') === '0') return ''
  // JSON arrives parsed
  if (typeof data !== 'string') return JSON.stringify(data)
  // JSON that can't be parsed arrives as it was sent
  const isJson = /application\/json/i.test(getHeader(answer, 'content-type'))
  if (error || isJson) return data
  return Uint8Array.from(atob(data), letter => letter.charCodeAt(0))
}

/** Returns the headers that the app uses, with an absolute `location`. */
function readUsedHeaders(answer: Answer, address: string) {
  const headers = new Headers()
  const location = getHeader(answer, 'location')
  if (location && URL.canParse(location, address)) headers.set('location', new URL(location, address).href)
  for (const name of ['date', 'age']) {
    const value = getHeader(answer, name)
    if (value) headers.set(name, value)
  }
  return headers
}

const getHeader = ({ headers }: Answer, name: string) =>
  Object.entries(headers).find(([key]) => key.toLowerCase() === name)?.[1] ?? ''
