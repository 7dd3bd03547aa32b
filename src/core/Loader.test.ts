/*
 * Runs `Loader` with the real request for the stores, while the sandbox decides what the service
 * answers. The tests cover failures, overlapping loads and refreshes. Both `load` and `refresh`
 * keep an old value when they fail, but only `load` reports the failure.
 */
import { expect, test, vi } from 'vitest'
import { getAllStores } from '#/stores/repository/stores'
import { sandbox } from '#sandbox/index'
import { Loader } from './Loader'

test.each([
  ['no network', () => sandbox.drop(''), 'offline', undefined],
  ['a silent service', () => sandbox.drop('/lojas-fisicas'), 'failing', undefined],
  [
    'a refusal',
    () => sandbox.answer('/lojas-fisicas', 403, '{"results": {"message": "Acesso encerrado"}}'),
    'refused',
    'Acesso encerrado',
  ],
  ['a failing service', () => sandbox.answer('/lojas-fisicas', 500), 'failing', undefined],
  ['a web page in place of the answer', () => sandbox.answer('/lojas-fisicas', 200, '<html>'), 'failing', undefined],
])('if there is %s, the loader has a failure and keeps its old value', async (_, fail, reason, message) => {
  // The fault must be set up before the loader exists, because its constructor starts the first
  // load.
  fail()
  const stores = new Loader(getAllStores)
  await vi.waitFor(() => expect(stores.isLoading).toBe(false))
  expect(stores).toMatchObject({ value: undefined, failure: { reason } })
  // Only the refusal brings a text for the customer; for the other faults the message must be
  // undefined.
  expect(stores.failure!.message).toBe(message)

  // A successful load in between clears the failure and fills `value`, so that the second fault
  // has something to keep.
  sandbox.heal()
  await stores.load()
  expect(stores.failure).toBeUndefined()
  fail()
  await stores.load()
  expect(stores.failure).toMatchObject({ reason })
  expect(stores.value).not.toHaveLength(0)
})

test('if loads overlap, the newest one counts, whichever answer arrives first', async () => {
  // Holds back the answer to the constructor's request until `release()`. The newer load gets its
  // empty list first, so `value` is still `[]` at the end only if the late answer is ignored.
  const release = sandbox.hold('/lojas-fisicas')
  const stores = new Loader(getAllStores)
  sandbox.answer('/lojas-fisicas', 200, { results: [] })
  await stores.load()
  await release()
  expect(stores).toMatchObject({ value: [], isLoading: false })
})

test.each([
  ['no network', () => sandbox.drop('/lojas-fisicas')],
  ['a gateway that knows no stores', () => sandbox.answer('/lojas-fisicas', 404, {})],
])('a refresh with %s changes nothing, but a later one shows the new value', async (_, fail) => {
  const stores = new Loader(getAllStores)
  // The first load has to finish, because a refresh hides a failure only if there is already a
  // value to keep.
  await vi.waitFor(() => expect(stores.isLoading).toBe(false))
  const { value } = stores
  fail()
  await stores.refresh()
  expect(stores).toMatchObject({ value, failure: undefined, isLoading: false })
  sandbox.heal()
  sandbox.answer('/lojas-fisicas', 200, { results: [] })
  await stores.refresh()
  expect(stores.value).toEqual([])
})
