import { CapacitorHttp, type HttpOptions } from '@capacitor/core'
import { fileToBase64 } from '#/core/functions/fileToBase64'
import { fromBase64 } from '#/core/functions/fromBase64'
import { settings } from '#/core/settings'
import { randomId } from './randomId'
import { fetchWithSafeRedirects, findServiceOrigins } from './redirects'

/** Milliseconds until the phone ends a request. The app usually stops waiting earlier, because of the request's `signal`. */
const timeout = 60_000

/** The origins of the app's services. After a redirect, the app's tokens are sent only to one of these. */
const serviceOrigins = findServiceOrigins(settings)

/** Sends a request through the phone's own HTTP client. Unlike `fetch`, it may call any host. */
export function sendNatively(address: string, init: RequestInit) {
  const isCallerReadingRedirects = init.redirect === 'manual'
  if (isCallerReadingRedirects) return sendWithoutRedirects(address, init)
  // the app follows redirects itself, because the phone's HTTP client would send the tokens to any host
  return fetchWithSafeRedirects(address, init, { serviceOrigins, send: sendWithoutRedirects })
}

/** Sends one request and returns the answer, even if it is a redirect. */
async function sendWithoutRedirects(address: string, init: RequestInit) {
  const { signal } = init
  const request = { ...(await buildHttpOptions(address, init)), disableRedirects: true }
  signal?.throwIfAborted()
  // the phone's client can't abort a request: the app only stops waiting for it
  const answer = await Promise.race([CapacitorHttp.request(request), rejectWhenAborted(signal)])
  return toResponse(answer, address)
}

const rejectWhenAborted = (signal: RequestInit['signal']) =>
  new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))

async function buildHttpOptions(address: string, { method = 'GET', headers, body }: RequestInit): Promise<HttpOptions> {
  const options: HttpOptions = {
    url: new URL(address).href,
    method,
    headers: Object.fromEntries(new Headers(headers)),
    data: body,
    // as text, a file would arrive damaged
    responseType: 'arraybuffer',
    connectTimeout: timeout,
    readTimeout: timeout,
  }
  return body instanceof FormData ? addFormAsBody(options, body) : options
}

async function addFormAsBody(options: HttpOptions, form: FormData): Promise<HttpOptions> {
  const encodedForm = encodeForm(form)
  return {
    ...options,
    headers: { ...options.headers, 'content-type': encodedForm.type },
    data: await fileToBase64(encodedForm),
    // because of this type, the phone's HTTP client converts the base64 text back into bytes
    dataType: 'file',
  }
}

function toResponse(answer: Answer, address: string) {
  const { status } = answer
  // a `Response` with one of these statuses must have no body, not even an empty one
  const hasBody = ![204, 205, 304].includes(status)
  return new Response(hasBody ? readBody(answer) : null, { status, headers: pickHeadersForApp(answer, address) })
}

/**
 * Encodes a form as a request body. `new Response(form)` fails in some versions of WebKit if there is a file in the form.
 *
 *     --form-7
 *     Content-Disposition: form-data; name="foto"; filename="serra.png"
 *     Content-Type: image/png
 *
 *     (the bytes of the file)
 *     --form-7--
 */
function encodeForm(form: FormData) {
  // The boundary must be the same in the body and in the type. `Blob` changes its type to lower case, so the boundary must not
  // contain capitals: `randomId` returns none.
  const boundary = `form-${randomId()}`
  const fields = [...form].flatMap(([name, value]) => [
    `--${boundary}\r\n`,
    `${buildFormFieldHeaders(name, value)}\r\n\r\n`,
    value,
    '\r\n',
  ])
  return new Blob([...fields, `--${boundary}--\r\n`], { type: `multipart/form-data; boundary=${boundary}` })
}

function buildFormFieldHeaders(name: string, value: string | File) {
  const disposition = `Content-Disposition: form-data; name=${quote(name)}`
  const isText = typeof value === 'string'
  if (isText) return disposition
  return `${disposition}; filename=${quote(value.name)}\r\nContent-Type: ${value.type || 'application/octet-stream'}`
}

/** Encodes quotes and line breaks in the name, because they would end it: `minha "foto".png` becomes `"minha %22foto%22.png"`. */
const quote = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`

type Answer = Awaited<ReturnType<typeof CapacitorHttp.request>> & {
  /** Android sets this field if the status is 400 or higher. `data` is then the text itself instead of base64. */
  error?: boolean
}

function readBody(answer: Answer) {
  const { data, error: isAndroidError } = answer
  // if the body is empty, the iPhone's client returns its own error message as `data`
  const isEmpty = getHeader(answer, 'content-length') === '0'
  if (isEmpty) return ''
  // the phone's HTTP client has already parsed JSON
  const isParsedJson = typeof data !== 'string'
  if (isParsedJson) return JSON.stringify(data)
  if (isAndroidError) return data // Android returns the body of a failed request as plain text
  // JSON is still a text here only if it was a single text, such as "ok", or invalid: the HTTP client has parsed all other JSON.
  // If the JSON is invalid, `data` contains it on Android, but on an iPhone only an error message.
  const isJson = /application\/json/i.test(getHeader(answer, 'content-type'))
  return isJson ? data : fromBase64(data) // all other bodies arrive as base64
}

function pickHeadersForApp(answer: Answer, address: string) {
  const headers = new Headers()
  // the address of a redirect: "/boleto" becomes "https://client.sandbox/boleto"
  const location = getHeader(answer, 'location')
  if (location && URL.canParse(location, address)) headers.set('location', new URL(location, address).href)
  // the service's time is `date`, when it created the response, plus `age`, the seconds that a cache has kept the response
  for (const name of ['date', 'age']) {
    const value = getHeader(answer, name)
    if (value) headers.set(name, value)
  }
  return headers
}

/** Returns an empty text if the header is missing. Some services write the name of a header with capitals, others without. */
const getHeader = ({ headers }: Answer, name: string) =>
  Object.entries(headers).find(([key]) => key.toLowerCase() === name)?.[1] ?? ''
