import { storage } from './storage'
import { wait } from './wait'

/*
 * A web view writes local storage to disk only after some seconds, or even a minute. If the phone ends the app before that, the
 * latest changes are lost. Texts that must not get lost are therefore also saved in IndexedDB, which tells when they are on disk.
 */

interface SavedText {
  key: string
  text: string
  /** Increases with each change of the text. Local storage and IndexedDB each have a copy: the higher version is newer. */
  version: number
}

type SetOptions = Parameters<typeof storage.set>[2]

/**
 * Milliseconds that IndexedDB may take to read the texts after a start. The first page doesn't wait for them, but restoring the
 * sign-in and the cart does: without the latest texts, a signed-out customer or an ordered cart would come back.
 */
const maxReadWait = 5000
/** The longest wait of `waitUntilWritten`, in milliseconds. It is short, because a customer who orders waits for it too. */
const maxSaveWait = 1000

/** The newest version of each text that was changed since the app started. `saveTextToDatabase` saves them from here. */
const changedTexts = new Map<string, SavedText>()
/** Resolves when IndexedDB has tried to save the latest change. It works in order, so it has then tried all earlier ones too. */
let latestSave: Promise<unknown> = Promise.resolve()
let restoring: Promise<void> | undefined

const versionKey = (key: string) => `${key}Version`
/** Returns a number that increases whenever local storage saves a text under this key. 0 if it never has. */
const getVersion = (key: string) => Number(storage.get(versionKey(key)) ?? 0)

export const durableStorage = {
  get: storage.get,

  set(key: string, text: string, options?: SetOptions) {
    const savedText = { key, text, version: getVersion(key) + 1 }
    changedTexts.set(key, savedText)
    saveToLocalStorage(savedText, options)
    // local storage may lose the text if the phone ends the app now, so IndexedDB saves it too
    latestSave = saveTextToDatabase(key)
  },

  /** Resolves when all changes so far are on disk or have failed, but after a second at the latest. */
  waitUntilWritten: () => Promise.race([latestSave, wait(maxSaveWait)]),

  /** Restores texts from IndexedDB if local storage has lost their latest version. Later calls only wait for the first. */
  restore() {
    restoring ??= copyNewerTextsToLocalStorage()
    return restoring
  },
}

function saveToLocalStorage({ key, text, version }: SavedText, textOptions?: SetOptions) {
  const isTextSaved = storage.set(key, text, textOptions)
  // If local storage is full, keep the old version number. The next start then finds a newer version in IndexedDB, and copies it.
  if (isTextSaved) storage.set(versionKey(key), String(version))
}

function saveTextToDatabase(key: string) {
  // if the transaction has to be repeated, the text may have changed again meanwhile: save the newest one
  const putNewestText = (store: IDBObjectStore) => store.put(changedTexts.get(key)!)
  return runTransactionWithRetry('readwrite', putNewestText).catch(() => undefined) // local storage has the text too
}

async function copyNewerTextsToLocalStorage() {
  for (const savedText of await readTextsFromDatabase()) {
    const isNewer = savedText.version > getVersion(savedText.key)
    // A text changed since the start is the newest, even if its version is lower: local storage may have lost the last version.
    const wasChangedSinceStart = changedTexts.has(savedText.key)
    if (isNewer && !wasChangedSinceStart) saveToLocalStorage(savedText)
  }
}

/** Returns no texts if IndexedDB fails or takes too long. The app then continues with those in local storage. */
async function readTextsFromDatabase() {
  const reading = runTransactionWithRetry<SavedText[]>('readonly', store => store.getAll())
  const savedTexts = await Promise.race([reading, wait(maxReadWait)]).catch(() => undefined)
  return savedTexts ?? []
}

/** The name of the IndexedDB database, and also of its only object store. */
const storeName = 'notes'
let connection: Promise<IDBDatabase> | undefined

async function runTransactionWithRetry<T>(mode: IDBTransactionMode, startRequest: (store: IDBObjectStore) => IDBRequest<T>) {
  try {
    return await runTransaction(mode, startRequest)
  } catch {
    // phones close the connection to IndexedDB while the app is asleep: open a new one
    connection = undefined
    return runTransaction(mode, startRequest)
  }
}

async function runTransaction<T>(mode: IDBTransactionMode, startRequest: (store: IDBObjectStore) => IDBRequest<T>) {
  connection ??= openTextsDatabase()
  // `strict` reports success only when the data is on disk
  const transaction = (await connection).transaction(storeName, mode, { durability: 'strict' })
  const request = startRequest(transaction.objectStore(storeName))
  return new Promise<T>((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  })
}

const openTextsDatabase = () =>
  new Promise<IDBDatabase>((resolve, reject) => {
    const opening = indexedDB.open(storeName, 1) // the database has the same name as its store
    opening.onupgradeneeded = () => opening.result.createObjectStore(storeName, { keyPath: 'key' })
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
