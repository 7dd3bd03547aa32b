/*
 * Sends the store's requests to the sandbox and checks what callers get back. For polling,
 * `answer` and `drop` set how requests end, and fake timers start the next round without a real
 * wait. The tests of changes write first and then look at what is stored.
 */
import { expect, test, vi } from 'vitest'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { addDocument, fetchCollection, incrementField, saveDocument, updateDocument, watchCollection } from './documentStore'

const collection = 'documents.sandbox/live'
const answerWith = (id: string) => sandbox.answer(collection, 200, [{ id, fields: {} }])

/** Waits until `watchCollection` has handled an answer: it then sets a timer for the next request. */
async function waitForPoll() {
  // Only `setTimeout` is fake, so `setImmediate` still runs and lets the request finish. If the
  // polling loop had ended, no timer would come and this would never return.
  while (!vi.getTimerCount()) await new Promise(setImmediate)
}

async function pollAgain() {
  vi.runOnlyPendingTimers()
  await waitForPoll()
}

test('a watched collection reports each change once, no failures, and nothing after the end', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const reportedIds: string[] = []
  answerWith('first')
  const stop = watchCollection('live', ([document]) => reportedIds.push(document!.id))
  await waitForPoll()
  await pollAgain()
  sandbox.drop(collection)
  await pollAgain()
  sandbox.answer(collection, 500, [])
  await pollAgain()
  answerWith('second')
  await pollAgain()
  expect(reportedIds).toEqual(['first', 'second'])

  answerWith('third')
  const lastPoll = pollAgain()
  // Lets the loop start its request before `stop` runs. Stopping earlier would end the loop
  // without a new timer, and `pollAgain` would wait forever.
  await Promise.resolve()
  stop()
  await lastPoll
  expect(reportedIds).toEqual(['first', 'second'])
  vi.useRealTimers()
})

test('documents can be added, replaced, changed and counted up, whatever characters their ids contain', async () => {
  // Becomes "a%2Fb%20%C3%A7%C3%A3o%3F" in the path. Unencoded, the slash would split the id and
  // the question mark would start a query.
  const id = 'a/b ção?'
  expect(await saveDocument('anotacoes', id, { title: 'Sábado', clicks: 1 })).toBe(true)
  expect(await saveDocument('anotacoes', id, { title: 'Domingo', clicks: 4 })).toBe(true)
  expect(await updateDocument('anotacoes', id, { exibe: true })).toBe(true)
  await Promise.all([1, 2, 3].map(() => incrementField('anotacoes', id, 'clicks')))
  // The second save's 4 plus three increments gives 7. The first save's 1 is gone, because saving
  // replaces the whole document.
  expect((await fetchCollection('anotacoes')).value).toEqual([{ id, fields: { title: 'Domingo', clicks: 7, exibe: true } }])

  expect(await addDocument('anotacoes/7/clicks', { ppl: 'X' })).toBe(true)
  expect((await fetchCollection('anotacoes/7/clicks')).value).toMatchObject([{ fields: { ppl: 'X' } }])
})

test('a failed change returns false and creates no document', async () => {
  expect(await updateDocument('anotacoes', 'none', { exibe: true })).toBe(false)
  sandbox.drop(collection.replace('live', 'account_delete'))
  expect(await saveDocument('account_delete', 1001, {})).toBe(false)
  // Looks into the sandbox directly, because the app itself may not read this collection.
  expect(getDocuments('account_delete')).toEqual([])
})

test.each(['account_delete', 'anotacoes/7/chat', 'anotacoes/7/perguntas/1/respostas'])(
  'the app may add to %s but not read it',
  async name => {
    expect(await addDocument(name, { nome: 'Ana' })).toBe(true)
    expect(await fetchCollection(name)).toMatchObject({ failure: { reason: 'refused' } })
  },
)
