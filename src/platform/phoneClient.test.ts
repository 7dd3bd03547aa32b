/*
 * Checks how `sendNatively` turns a request into calls of the phone's HTTP client, and the
 * client's answers back into a `Response`. The client is replaced by one shared mock: a test first
 * queues its answers, then sends, and finally reads the response or the recorded options. So the
 * answers must be queued before the call.
 */
import type { HttpOptions, HttpResponse } from '@capacitor/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { sendNatively } from './phoneClient'

const address = 'https://client.sandbox/boleto'
/**
 * `vi.mock` is moved above the imports, so the mock that it uses must be created just as early.
 */
const request = vi.hoisted(() => vi.fn<(options: HttpOptions) => Promise<HttpResponse>>())
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request } }))

// A reset also drops queued answers that a test hasn't used up; clearing the calls alone would
// leave them for the next test.
beforeEach(() => void request.mockReset())

const answerWith = (...list: { status: number; data?: unknown; headers?: Record<string, string>; error?: true }[]) => {
  for (const answer of list) request.mockResolvedValueOnce({ url: address, headers: {}, data: '', ...answer })
}

const json = { 'Content-Type': 'application/json' }

// Each row has a title, the client's answer and the expected body, as text or as a list of bytes.
// The bytes are needed for the file: 0xff isn't valid UTF-8, so decoding would hide damage.
test.each([
  ['JSON arrives parsed', { status: 200, data: { results: [1, null] }, headers: json }, '{"results":[1,null]}'],
  [
    'JSON with another content type arrives as base64',
    { status: 200, data: 'e30=', headers: { 'Content-Type': 'text/json' } },
    '{}',
  ],
  ['broken JSON arrives as it was sent', { status: 200, data: '{"results":', headers: json }, '{"results":'],
  ['a file arrives as base64 with line breaks', { status: 200, data: 'JVBE\nRi3/\n' }, [0x25, 0x50, 0x44, 0x46, 0x2d, 0xff]],
  ["Android: an error's text arrives as it was sent", { status: 500, data: 'Falha!', error: true as const }, 'Falha!'],
  ["iPhone: an error's text arrives as base64", { status: 500, data: 'RmFsaGEh' }, 'Falha!'],
  ['an answer without a body', { status: 204 }, ''],
  [
    'iPhone: instead of an empty body, an error message arrives',
    { status: 200, data: 'The data is not in the correct format.', headers: { ...json, 'Content-Length': '0' } },
    '',
  ],
])('%s', async (_, answer, content) => {
  answerWith(answer)
  const response = await sendNatively(address, {})
  const bytes = new Uint8Array(await response.arrayBuffer())
  expect(response.status).toBe(answer.status)
  expect(typeof content === 'string' ? new TextDecoder().decode(bytes) : [...bytes]).toEqual(content)
})

test('the response contains the headers that tell its time', async () => {
  answerWith({ status: 200, headers: { date: 'Thu, 01 Jan 2026 12:00:00 GMT', AGE: '60' } })
  const { headers } = await sendNatively(address, {})
  expect([headers.get('date'), headers.get('age')]).toEqual(['Thu, 01 Jan 2026 12:00:00 GMT', '60'])
})

test('a redirect to another host gets no tokens, and `redirect: manual` returns it as the answer', async () => {
  const redirect = { status: 302, headers: { Location: 'https://other.example/boleto' } }
  // The first call uses up two answers, the redirect and the 200 behind it. The second call gets
  // the last redirect and must not go further.
  answerWith(redirect, { status: 200 }, redirect)
  const headers = { 'x-access-token': 'secret', accept: 'application/pdf' }
  expect((await sendNatively(address, { headers })).status).toBe(200)
  expect((await sendNatively(address, { headers, redirect: 'manual' })).status).toBe(302)
  const requests = request.mock.calls.map(([{ url, headers, disableRedirects }]) => [url, headers, disableRedirects])
  expect(requests).toEqual([
    [address, headers, true],
    ['https://other.example/boleto', { accept: 'application/pdf' }, true],
    [address, headers, true],
  ])
})

test('a form with a file is sent as one base64 text', async () => {
  answerWith({ status: 200 })
  const form = new FormData()
  form.append('titulo', 'Ação')
  // The content has a null byte, a line break and the two dashes that a boundary line starts with,
  // so careless encoding would cut or change it.
  form.append('foto', new File(['\u0000\r\n--'], 'minha "foto".png', { type: 'image/png' }))
  await sendNatively(address, { method: 'PUT', body: form })
  const { data, dataType, headers } = request.mock.calls[0]![0]
  expect(dataType).toBe('file')
  // The parser finds the parts by the boundary in the `content-type` header, so this also proves
  // that header and body name the same one.
  const sent = await new Response(Buffer.from(data, 'base64'), { headers }).formData()
  expect(sent.get('titulo')).toBe('Ação')
  const photo = sent.get('foto') as File
  expect([photo.name, photo.type, await photo.text()]).toEqual(['minha %22foto%22.png', 'image/png', '\u0000\r\n--'])
})

test('a caller waits no longer than its signal allows', async () => {
  // This answer never arrives, so only the signal can end the wait.
  request.mockReturnValueOnce(new Promise(() => {}))
  await expect(sendNatively(address, { signal: AbortSignal.timeout(10) })).rejects.toThrow()
})
