import { expect, test, vi } from 'vitest'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { addDocument, increment, readCollection, setDocument, updateDocument, watchCollection } from './documentStore'

const collection = 'documents.sandbox/live'
const show = (id: string) => sandbox.answer(collection, 200, [{ id, fields: {} }])

/** It sets a timer once it has looked. */
async function hasLooked() {
  while (!vi.getTimerCount()) await new Promise(setImmediate)
}

async function lookAgain() {
  vi.runOnlyPendingTimers()
  await hasLooked()
}

test('a listener hears of every change, and of nothing else, until it stops', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const heard: string[] = []
  show('first')
  const stop = watchCollection('live', ([document]) => heard.push(document!.id))
  await hasLooked()
  await lookAgain()
  sandbox.drop(collection)
  await lookAgain()
  sandbox.answer(collection, 500, [])
  await lookAgain()
  show('second')
  await lookAgain()
  expect(heard).toEqual(['first', 'second'])

  show('third')
  const look = lookAgain()
  await Promise.resolve()
  stop()
  await look
  expect(heard).toEqual(['first', 'second'])
  vi.useRealTimers()
})

test('documents are added, replaced, changed and counted on, whatever their ids look like', async () => {
  const id = 'a/b ção?'
  expect(await setDocument('anotacoes', id, { title: 'Sábado', clicks: 1 })).toBe(true)
  expect(await setDocument('anotacoes', id, { title: 'Domingo', clicks: 4 })).toBe(true)
  expect(await updateDocument('anotacoes', id, { exibe: true })).toBe(true)
  await Promise.all([1, 2, 3].map(() => increment('anotacoes', id, 'clicks')))
  expect((await readCollection('anotacoes')).value).toEqual([{ id, fields: { title: 'Domingo', clicks: 7, exibe: true } }])

  expect(await addDocument('anotacoes/7/clicks', { ppl: 'X' })).toBe(true)
  expect((await readCollection('anotacoes/7/clicks')).value).toMatchObject([{ fields: { ppl: 'X' } }])
})

test('a write that fails is told, and nothing is made up for it', async () => {
  expect(await updateDocument('anotacoes', 'none', { exibe: true })).toBe(false)
  sandbox.drop(collection.replace('live', 'account_delete'))
  expect(await setDocument('account_delete', 1001, {})).toBe(false)
  expect(getDocuments('account_delete')).toEqual([])
})

test.each(['account_delete', 'anotacoes/7/chat', 'anotacoes/7/perguntas/1/respostas'])('nobody gets %s to read', async name => {
  expect(await addDocument(name, { nome: 'Ana' })).toBe(true)
  expect(await readCollection(name)).toMatchObject({ failure: { reason: 'refused' } })
})
