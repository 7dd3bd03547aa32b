import { storage } from './storage'
import { wait } from './wait'

/*
 * A web view writes its storage to disk seconds or a minute later, and a phone that ends the app doesn't wait for that. What
 * must not be forgotten also goes into a database, which is on disk as soon as it says so.
 */

interface Note {
  key: string
  text: string
  /** Counts the changes of this note: the higher one is newer. */
  version: number
}

/** Milliseconds that a start waits for its notes, and an order for its own. */
const maxWait = 1000

/** What was written in this run. */
const latest = new Map<string, Note>()
let lastWrite: Promise<unknown> = Promise.resolve()
let restoring: Promise<void> | undefined

const versionKey = (key: string) => `${key}Version`
const getVersion = (key: string) => Number(storage.get(versionKey(key)) ?? 0)

export const durableStorage = {
  get: storage.get,
  /** Increases with each change of the note. */
  versionOf: getVersion,

  set(key: string, text: string, whenFull?: Parameters<typeof storage.set>[2]) {
    const note = { key, text, version: getVersion(key) + 1 }
    latest.set(key, note)
    writeToStorage(note, whenFull)
    // a second try writes what is newest by then
    lastWrite = runTransaction('readwrite', notes => notes.put(latest.get(key)!)).catch(() => undefined)
  },

  /** What was written so far outlives the app. Nobody waits long for it. */
  whenWritten: () => Promise.race([lastWrite, wait(maxWait)]),

  /** What the last run wrote, and the phone forgot when it ended the app, comes back. What comes too late changes nothing. */
  restore() {
    restoring ??= restoreNotes()
    return restoring
  },
}

function writeToStorage({ key, text, version }: Note, whenFull?: Parameters<typeof storage.set>[2]) {
  // one that found no room counts as older than the database's
  if (storage.set(key, text, whenFull)) storage.set(versionKey(key), String(version))
}

async function restoreNotes() {
  const reading = runTransaction<Note[]>('readonly', notes => notes.getAll()).catch(() => [])
  const notes = (await Promise.race([reading, wait(maxWait)])) ?? []
  for (const note of notes) if (!latest.has(note.key) && note.version > getVersion(note.key)) writeToStorage(note)
}

let connection: Promise<IDBDatabase> | undefined

/** Once more with a new connection: a phone closes it while the app is asleep. */
async function runTransaction<T>(mode: IDBTransactionMode, work: (notes: IDBObjectStore) => IDBRequest) {
  const attempt = async () => {
    connection ??= connect()
    const transaction = (await connection).transaction('notes', mode, { durability: 'strict' })
    const request = work(transaction.objectStore('notes'))
    return new Promise<T>((resolve, reject) => {
      transaction.oncomplete = () => resolve(request.result)
      transaction.onabort = () => reject(transaction.error)
    })
  }
  return attempt().catch(() => {
    connection = undefined
    return attempt()
  })
}

const connect = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open('notes', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore('notes', { keyPath: 'key' })
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
