/*
 * Checks how `http.ts` turns the raw answers of a service into a value, an empty value or a
 * failure. Most tests set a status and a body with `sandbox.answer`, send the same request through
 * `get`, and look at what `toResult` or `Answer` makes of it. The last one covers the order of
 * requests instead, and needs all earlier requests to be finished.
 */
import { expect, test, vi } from 'vitest'
import type { Failure } from '#/core/models/Result'
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { sandbox } from '#sandbox/index'
import { get, toResult, waitForIdleNetwork } from './http'

const fetchRentals = () => get(Environment.urlClient, '/cliente/7/alugueis')
/**
 * Throws if `codAluguel` is missing, which makes an entry such as `{ codigo: 1 }` unusable.
 */
const readTool = (json: unknown) => read(json).requiredInteger('codAluguel')

// Rows without a reason expect an empty list. A 403 with JSON is the service's own refusal, but a
// 403 with a web page comes from a firewall and counts as failing, as do 401 and 429. `{ results:
// {} }` fails because a record stands where the list belongs, while `{}` says nothing at all and
// counts as empty.
test.each<[string, number, unknown, Failure['reason']?]>([
  ['an empty list', 200, { results: [] }],
  ['an empty list as the whole answer', 200, []],
  ['null in place of the list', 200, { results: null }],
  ['null in place of the list, and a message', 200, { results: null, message: 'Nenhum aluguel' }],
  ['an empty record', 200, {}],
  ['null', 200, 'null'],
  ['an empty answer', 200, ''],
  ['no content', 204, null],
  ['"not found"', 404, ''],
  ['"not found" with a message', 404, { results: { message: 'Nenhum aluguel' } }],
  ['"not found" as a web page', 404, '\n<!doctype html><title>Not found</title>', 'failing'],
  ['a record in place of the list', 200, { results: {} }, 'failing'],
  ['a list without a readable entry', 200, { results: [{ codigo: 1 }] }, 'failing'],
  ['an incomplete answer', 200, '{"results":', 'failing'],
  ['a refusal', 400, { results: null }, 'refused'],
  ['a refusal with a message', 403, { results: { message: 'Cliente bloqueado' } }, 'refused'],
  ['a wrong token', 401, { message: 'Unauthorized' }, 'failing'],
  ['a rate limit', 429, { message: 'API rate limit exceeded' }, 'failing'],
  ['a firewall’s page', 403, '<html><title>Request blocked</title></html>', 'failing'],
  ['a failing service', 500, {}, 'failing'],
])('a request for a list gets %s (%i): the result is an empty list or a failure', async (_, status, body, reason) => {
  sandbox.answer('/alugueis', status, body)
  const list = await toResult(fetchRentals(), answer => answer.parseList('results', readTool))
  expect([list.value, list.failure?.reason]).toEqual([reason ? undefined : [], reason])
})

test('if there is no record, the result is a failure or the given empty value, not a record of defaults', async () => {
  // The 0 would pass as a valid `codAluguel` if this body were parsed. `toResult` must read its
  // empty answer instead.
  sandbox.answer('/alugueis', 404, { results: { codAluguel: 0, message: 'Nenhum aluguel' } })
  expect(await toResult(fetchRentals(), answer => answer.read().object('results', readTool))).toMatchObject({
    failure: { reason: 'refused' },
  })
  // `null` counts as a given empty value; only undefined means that none was passed.
  expect(await toResult(fetchRentals(), answer => answer.read().object('results', readTool), null)).toEqual({
    value: null,
    isNotFound: true,
  })
  // Here the status is 200 and `results` isn't null, so `hasFoundNothing` is false. The empty list
  // is recognized only after `object` has returned undefined, and `isNotFound` stays unset.
  sandbox.answer('/alugueis', 200, { results: [] })
  expect(await toResult(fetchRentals(), answer => answer.read().object('results', readTool), null)).toEqual({ value: null })
})

// A missing `response` counts as a yes, so only an explicit false refuses, at the top or inside
// `results`.
test.each<[string, number, unknown, boolean]>([
  ['a yes', 200, { results: { response: true } }, true],
  ['nothing but its status', 201, '', true],
  ['no content', 204, null, true],
  ['an empty record', 200, {}, true],
  ['a refusal', 200, { response: false }, false],
  ['a refusal in its results', 201, { results: { response: false } }, false],
  ['a firewall’s page', 200, '<html><title>Request blocked</title></html>', false],
  ['a redirect', 302, '', false],
  ['an error', 404, {}, false],
])('after %s (%i, %j) a change is done: %s', async (_, status, body, isDone) => {
  sandbox.answer('/alugueis', status, body)
  expect((await fetchRentals()).isSuccess).toBe(isDone)
})

test.each(['utf-8', 'windows-1252'])('accents are readable if a service sends its text as %s', async encoding => {
  // In Windows-1252, "ã" is the single byte 227. In UTF-8 that byte would start a sequence of
  // three, but "o" can't continue it, so strict decoding fails and `decodeText` falls back to
  // Windows-1252.
  const text = '{"results":[{"cidade":"São Paulo"}]}'
  // the codes of these characters are the same in Windows-1252 and in Unicode
  const body = encoding === 'utf-8' ? text : Uint8Array.from(text, character => character.charCodeAt(0))
  vi.spyOn(sandbox, 'fetch').mockResolvedValueOnce(new Response(body))
  expect((await fetchRentals()).parseList('results', json => read(json).text('cidade'))).toEqual(['São Paulo'])
})

test('a request that isn’t urgent waits for all others, also for those that follow an answer, but at most 5 s', async () => {
  const finished: string[] = []
  // The second request is sent only after the first has left the pending ones, so a single look at
  // them could miss it.
  void fetchRentals().then(async () => {
    await fetchRentals()
    finished.push('second request')
  })
  await waitForIdleNetwork()
  expect(finished).toEqual(['second request'])

  // The clock must be fake before `waitForIdleNetwork` starts its 5 s. The steps below stop at
  // 4900 ms, just before the limit, and at 5100 ms, just after it.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const release = sandbox.hold('/alugueis')
  void fetchRentals()
  void waitForIdleNetwork().then(() => finished.push('wait'))
  await vi.advanceTimersByTimeAsync(4900)
  expect(finished).not.toContain('wait')
  await vi.advanceTimersByTimeAsync(200)
  vi.useRealTimers()
  expect(finished).toContain('wait')
  // Lets the held request finish, so that it doesn't stay pending after the test.
  await release()
})
