import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { type DatabaseRequest, databaseRunner, type Row } from './databaseRunner'
import { randomId } from './randomId'
import { wait } from './wait'

// Every tab that needs the databases has one such worker, but only one worker can hold their files: the one that has the lock.
// The others send it their questions. When its tab closes, the lock goes to the next one, and all ask that one again.

export interface Question {
  id: number
  request: DatabaseRequest
  /** When the asker gives up, in milliseconds of the clock. */
  until: number
}

export type Answer = { id: number; rows: Row[] } | { id: number; error: string }

/** This worker is of no use any more: a new one opens the files, and whoever waits asks that one. */
export type Trouble = 'files are lost'

type Message =
  | { type: 'who holds?' }
  | { type: 'I hold'; holder: string }
  | { type: 'question'; holder: string; asker: string; question: Question }
  | { type: 'answer'; asker: string; answer: Answer }

const me = randomId()
const tabs = new BroadcastChannel('databases')
const tell = (message: Message) => tabs.postMessage(message)

const unanswered = new Map<number, Question>()
let holder: string | undefined
let files: ReturnType<typeof openFiles> | undefined
let haveWorked = false

self.onmessage = ({ data: question }: MessageEvent<Question>) => {
  unanswered.set(question.id, question)
  void ask(question)
}

tabs.onmessage = async ({ data: message }: MessageEvent<Message>) => {
  if (message.type === 'who holds?' && holder === me) tell({ type: 'I hold', holder: me })
  if (message.type === 'I hold') follow(message.holder)
  if (message.type === 'question' && message.holder === me) {
    tell({ type: 'answer', asker: message.asker, answer: await answer(message.question) })
  }
  if (message.type === 'answer' && message.asker === me) receive(message.answer)
}

tell({ type: 'who holds?' })
void navigator.locks.request('databases', () => {
  tell({ type: 'I hold', holder: me })
  follow(me)
  return new Promise(() => {})
})

function follow(newHolder: string) {
  if (newHolder === holder) return
  holder = newHolder
  for (const question of unanswered.values()) void ask(question)
}

async function ask(question: Question) {
  if (holder === me) receive(await answer(question))
  else if (holder) tell({ type: 'question', holder, asker: me, question })
}

function receive(answer: Answer) {
  unanswered.delete(answer.id)
  postMessage(answer)
}

async function answer({ id, request, until }: Question): Promise<Answer> {
  try {
    files ??= openFiles()
    const run = await files
    // a tab that was put to sleep wakes up to questions whose failure was reported long ago
    if (Date.now() > until) return { id, error: 'too late' }
    const rows = run(request)
    haveWorked = true
    return { id, rows }
  } catch (error) {
    if (!haveWorked) return { id, error: String(error) }
    // Safari takes files back while the app lives
    postMessage('files are lost' satisfies Trouble)
    return new Promise(() => {})
  }
}

async function openFiles() {
  try {
    // it misses loudly the kind of storage that needs special headers, and does with the other
    Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
    const [sqlite3] = await Promise.all([sqlite3InitModule(), filesAreFree()])
    keepFolders()
    const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
    // room for a journal beside each database, also after a first start that ended while it made the files
    await pool.reserveMinimumCapacity(8)
    return databaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
  } catch (error) {
    files = undefined
    throw error
  }
}

/** A tab that closed may let go of the lock a moment before its files, and the library tries each file only once. */
async function filesAreFree() {
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
  const deadline = Date.now() + 3000
  for await (const file of folder.values() as AsyncIterable<LockableFile>) {
    while (!(await isFree(file)) && Date.now() < deadline) await wait(50)
  }
}

/** Only workers have it, and the page's types don't know it. */
interface LockableFile {
  createSyncAccessHandle: () => Promise<{ close: () => void }>
}

const isFree = (file: LockableFile) =>
  file.createSyncAccessHandle().then(
    handle => {
      handle.close()
      return true
    },
    () => false,
  )

/** When the library can't open one file, it deletes the folder with all of them. Nothing here ever needs to delete a folder. */
function keepFolders() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
