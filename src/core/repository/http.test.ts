import { expect, test } from 'vitest'
import type { Failure } from '#/core/models/Result'
import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { sandbox } from '#sandbox/index'
import { get, toResult } from './http'

const ask = () => get(Environment.urlClient, '/cliente/7/alugueis')
const tool = (json: unknown) => required(read(json).integer('codAluguel', null))

test.each<[string, number, unknown, Failure['reason']?]>([
  ['an empty list', 200, { results: [] }],
  ['nothing but an empty list', 200, []],
  ['no list', 200, { results: null }],
  ['an empty record', 200, {}],
  ['null', 200, 'null'],
  ['an empty answer', 200, ''],
  ['no content', 204, null],
  ['nothing at this address', 404, ''],
  ['words about it', 404, { results: { message: 'Nenhum aluguel' } }],
  ['a page that nobody serves', 404, '\n<!doctype html><title>Not found</title>', 'failing'],
  ['another thing than a list', 200, { results: {} }, 'failing'],
  ['a list of which nothing can be read', 200, { results: [{ codigo: 1 }] }, 'failing'],
  ['an answer that is cut short', 200, '{"results":', 'failing'],
  ['a refusal', 400, { results: null }, 'refused'],
  ['a refusal to this customer', 403, { results: { message: 'Cliente bloqueado' } }, 'refused'],
  ['a wrong token', 401, { message: 'Unauthorized' }, 'failing'],
  ['a limit', 429, { message: 'API rate limit exceeded' }, 'failing'],
  ['a firewall', 403, '<html><title>Request blocked</title></html>', 'failing'],
  ['a service in trouble', 500, {}, 'failing'],
])('%s (%i) is "there is none", or a failure', async (_, status, body, reason) => {
  sandbox.answer('/alugueis', status, body)
  const list = await toResult(ask(), answer => answer.list('results', tool))
  expect([list.value, list.failure?.reason]).toEqual([reason ? undefined : [], reason])
})

test('a record is not made of nothing, nor of the words that come with it', async () => {
  sandbox.answer('/alugueis', 404, { results: { codAluguel: 0, message: 'Nenhum aluguel' } })
  expect(await toResult(ask(), answer => answer.read().object('results', tool))).toMatchObject({ failure: { reason: 'refused' } })
  expect(await toResult(ask(), answer => answer.read().object('results', tool), null)).toEqual({ value: null })
  sandbox.answer('/alugueis', 200, { results: [] })
  expect(await toResult(ask(), answer => answer.read().object('results', tool), null)).toEqual({ value: null })
})
