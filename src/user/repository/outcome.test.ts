import { expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { setAddress } from './addresses'

test.each<[string, number, unknown, boolean | undefined]>([
  ['a yes', 201, { results: { response: true } }, true],
  ['no content', 204, '', true],
  ['an empty record', 200, {}, true],
  ['null as results', 200, { results: null }, true],
  ['a no', 200, { results: { response: false } }, false],
  ['null as results beside a refusal', 200, { response: false, results: null }, undefined],
  ['null as results beside a text', 200, { results: null, message: 'CEP inválido' }, undefined],
  ['a firewall’s page', 200, '<html><title>Request blocked</title></html>', undefined],
  ['an error', 404, {}, undefined],
])('%s (%i, %j) means that the service has made the change: %s', async (_, status, body, isAccepted) => {
  sandbox.answer('/endereco/principal', status, body)
  expect((await setAddress(11, 1001))?.isAccepted).toBe(isAccepted)
})
