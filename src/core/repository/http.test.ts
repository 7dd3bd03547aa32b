import { expect, test } from 'vitest'
import { read, required } from '#/core/models/read'
import { Environment } from '#/core/settings'
import { sandbox } from '#sandbox/index'
import { found, get } from './http'

const ask = () => get(Environment.urlClient, '/cliente/7/alugueis')
const tool = (json: unknown) => required(read(json).integer('codAluguel', null))

test.each<[string, number, unknown, boolean]>([
  ['an empty list', 200, { results: [] }, true],
  ['nothing but an empty list', 200, [], true],
  ['no list', 200, { results: null }, true],
  ['an empty record', 200, {}, true],
  ['null', 200, 'null', true],
  ['an empty answer', 200, '', true],
  ['no content', 204, null, true],
  ['nothing at this address', 404, '', true],
  ['words about it', 404, { results: { message: 'Nenhum aluguel' } }, true],
  ['a page that nobody serves', 404, '\n<!doctype html><title>Not found</title>', false],
  ['another thing than a list', 200, { results: {} }, false],
  ['a list of which nothing can be read', 200, { results: [{ codigo: 1 }] }, false],
  ['an answer that is cut short', 200, '{"results":', false],
  ['a refusal', 400, { results: null }, false],
  ['a wrong token', 401, '', false],
  ['a service in trouble', 500, {}, false],
])('%s (%i) is "there is none", or a failure', async (_, status, body, isNone) => {
  sandbox.answer('/alugueis', status, body)
  const list = await found(ask(), answer => answer.list('results', tool))
  expect(list.value).toEqual(isNone ? [] : undefined)
  expect(!!list.failure).toBe(!isNone)
})

test('a record is not made of nothing, nor of the words that come with it', async () => {
  sandbox.answer('/alugueis', 404, { results: { codAluguel: 0, message: 'Nenhum aluguel' } })
  expect(await found(ask(), answer => answer.read().inner('results', tool))).toMatchObject({ failure: { reason: 'refused' } })
  expect(await found(ask(), answer => answer.read().inner('results', tool), null)).toEqual({ value: null })
  sandbox.answer('/alugueis', 200, { results: [] })
  expect(await found(ask(), answer => answer.read().inner('results', tool), null)).toEqual({ value: null })
})
