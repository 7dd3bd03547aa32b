import { expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { watchCollection } from './documentStore'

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
