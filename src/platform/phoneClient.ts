import { CapacitorHttp } from '@capacitor/core'
import { fileToBase64 } from '#/core/functions/fileToBase64'
import { settings } from '#/core/settings'
import { randomId } from './randomId'
import { fetchWithRedirects, findServiceOrigins } from './redirects'

/** Milliseconds until the phone itself gives up; whoever asks has mostly done so before. */
const timeout = 60_000

/** They get the app's tokens, wherever one sends on to another. */
const serviceOrigins = findServiceOrigins(settings)

/** Sends a request through the phone's own client, which is bound by no rule for pages. */
export function sendNatively(address: string, init: RequestInit) {
  // left to itself it takes tokens along to whatever host it is sent on to
  return init.redirect === 'manual'
    ? sendOnce(address, init)
    : fetchWithRedirects(address, { ...init, headers: new Headers(init.headers) }, serviceOrigins, 5, sendOnce)
}

/** The client takes and gives only texts. */
async function sendOnce(address: string, { method = 'GET', headers: given, body, signal }: RequestInit) {
  const form = body instanceof FormData ? encodeForm(body) : undefined
  const names = new Headers(given)
  if (form) names.set('Content-Type', form.type)
  const request = {
    url: new URL(address).href,
    method,
    headers: Object.fromEntries(names),
    data: form ? await fileToBase64(form) : body,
    dataType: form ? ('file' as const) : undefined,
    // files come whole; what is declared as JSON comes read all the same
    responseType: 'arraybuffer' as const,
    disableRedirects: true,
    connectTimeout: timeout,
    readTimeout: timeout,
  }
  signal?.throwIfAborted()
  // it can't be called off
  const late = new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  const answer = await Promise.race([CapacitorHttp.request(request), late])
  const place = getHeader(answer, 'location')
  const headers = new Headers(place && URL.canParse(place, address) ? { location: new URL(place, address).href } : {})
  for (const name of ['date', 'age']) if (getHeader(answer, name)) headers.set(name, getHeader(answer, name))
  return new Response([204, 205, 304].includes(answer.status) ? null : readBody(answer), {
    status: answer.status,
    headers,
  })
}

/** By hand: not every version of the iPhone's engine gives a form that holds a file as a body. */
function encodeForm(form: FormData) {
  // in small letters, as a blob's type is
  const boundary = `form-${randomId()}`
  const quoted = (name: string) => `"${name.replace(/["\r\n]/g, encodeURIComponent)}"`
  const parts = [...form].flatMap(([name, value]) => {
    const head = `--${boundary}\r\nContent-Disposition: form-data; name=${quoted(name)}`
    const ofFile = (file: File) => `; filename=${quoted(file.name)}\r\nContent-Type: ${file.type || 'application/octet-stream'}`
    return [head, typeof value === 'string' ? '' : ofFile(value), '\r\n\r\n', value, '\r\n']
  })
  return new Blob([...parts, `--${boundary}--\r\n`], { type: `multipart/form-data; boundary=${boundary}` })
}

type Answer = Awaited<ReturnType<typeof CapacitorHttp.request>> & {
  /** Android: the body is an error's, as it stands. */
  error?: boolean
}

function readBody(answer: Answer) {
  const { data, error } = answer
  // the iPhone's client says of an empty answer that it is none, in a sentence of its own
  if (getHeader(answer, 'content-length') === '0') return ''
  if (typeof data !== 'string') return JSON.stringify(data)
  if (error || /application\/json/i.test(getHeader(answer, 'content-type'))) return data
  return Uint8Array.from(atob(data), letter => letter.charCodeAt(0))
}

const getHeader = ({ headers }: Answer, name: string) =>
  Object.entries(headers).find(([key]) => key.toLowerCase() === name)?.[1] ?? ''
