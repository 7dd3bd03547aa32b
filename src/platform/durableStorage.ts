import { storage } from './storage'
import { wait } from './wait'

/*
 * A web view writes local storage to disk only after some seconds, or even a minute. If the phone ends the app before that, the
 * latest changes are lost. Notes that must not get lost are therefore also saved in IndexedDB, which says when they are on disk.
 */

interface Note {
  key: string
  text: string
  /** Increases with each change of the note. It tells which copy is newer: the one in local storage or the one in IndexedDB. */
  version: number
}

/** The longest time in milliseconds that a start waits for the notes, or an order for its note to be on disk. */
const maxWait = 1000

/** The notes that were changed since the app started. */
const changedNotes = new Map<string, Note>()
let lastWrite: Promise<unknown> = Promise.resolve()
let restoring: Promise<void> | undefined

const versionKey = (key: string) => `${key}Version`
const getVersion = (key: string) => Number(storage.get(versionKey(key)) ?? 0)

export const durableStorage = {
  get: storage.get,
  /** Increases with each change of the note. */
  getVersion: getVersion,

  set(key: string, text: string, options?: Parameters<typeof storage.set>[2]) {
    const note = { key, text, version: getVersion(key) + 1 }
    changedNotes.set(key, note)
    saveToLocalStorage(note, options)
    // if this runs again after a failure, the note may have changed: `changedNotes` has the newest text
    lastWrite = runTransactionWithRetry('readwrite', notes => notes.put(changedNotes.get(key)!)).catch(() => undefined)
  },

  /** Resolves when all changes so far are on disk, but after a second at the latest. */
  waitUntilWritten: () => Promise.race([lastWrite, wait(maxWait)]),

  /**
   * Brings back notes that local storage lost when the phone ended the app. If the database takes longer than a second, nothing
   * is restored. Runs only once: later calls wait for the first.
   */
  restore() {
    restoring ??= restoreNotes()
    return restoring
  },
}

function saveToLocalStorage({ key, text, version }: Note, options?: Parameters<typeof storage.set>[2]) {
  // if local storage is full, it keeps the old version number, so that the next start restores the note from the database
  if (storage.set(key, text, options)) storage.set(versionKey(key), String(version))
}

async function restoreNotes() {
  const reading = runTransactionWithRetry<Note[]>('readonly', notes => notes.getAll()).catch(() => [])
  const notes = (await Promise.race([reading, wait(maxWait)])) ?? []
  for (const note of notes) {
    const isNewer = note.version > getVersion(note.key)
    if (isNewer && !changedNotes.has(note.key)) saveToLocalStorage(note)
  }
}

let connection: Promise<IDBDatabase> | undefined

/** Runs a request in a transaction. If it fails, tries again with a new connection: phones close it while the app is asleep. */
async function runTransactionWithRetry<T>(mode: IDBTransactionMode, startRequest: (notes: IDBObjectStore) => IDBRequest) {
  const attempt = async () => {
    connection ??= openNotesDatabase()
    const transaction = (await connection).transaction('notes', mode, { durability: 'strict' })
    const request = startRequest(transaction.objectStore('notes'))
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

const openNotesDatabase = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open('notes', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore('notes', { keyPath: 'key' })
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
