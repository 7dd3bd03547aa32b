import { get, patch, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { wait } from './wait'

export interface StoredDocument {
  id: string
  /** Unchecked JSON: parse it with `read(fields)`. Times are ISO texts. */
  fields: unknown
}

/** Fetches all documents of a collection. A collection inside a document has a path, such as "hotsite_ppl/7/produtos". */
export const fetchCollection = (name: string) =>
  toResult(get(Environment.urlDocuments, buildDocumentPath(name), { token: 'none' }), answer =>
    answer.parseList(undefined, json => json as StoredDocument),
  )

/**
 * Fetches a collection again and again, and passes it to the listener at first and after every change. Returns a function
 * that stops this. The listener never hears of a failure: if the customer must, call `fetchCollection` first.
 */
export function watchCollection(name: string, listener: (documents: StoredDocument[]) => void, { seconds = 10 } = {}) {
  let isWatched = true
  async function pollUntilStopped() {
    let lastText = ''
    while (isWatched) {
      const documents = document.hidden ? undefined : (await fetchCollection(name)).value
      const text = JSON.stringify(documents)
      // `isWatched` may have changed during the request
      if (isWatched && documents && text !== lastText) {
        lastText = text
        listener(documents)
      }
      await wait(seconds * 1000)
    }
  }
  void pollUntilStopped()
  return () => {
    isWatched = false
  }
}

// The functions below change a document. They return false if that fails, and never throw.

/** Adds a document. The service chooses its id. */
export const addDocument = (collection: string, fields: object) =>
  isSaved(post(Environment.urlDocuments, buildDocumentPath(collection), fields, withoutToken))

/** Creates the document with this id, or replaces it. */
export const saveDocument = (collection: string, id: string | number, fields: object) =>
  isSaved(put(Environment.urlDocuments, buildDocumentPath(collection, id), fields, withoutToken))

/** Changes some fields of an existing document. */
export const updateDocument = (collection: string, id: string | number, fields: object) =>
  isSaved(patch(Environment.urlDocuments, buildDocumentPath(collection, id), fields, withoutToken))

/** Adds 1 to a field. The service does the sum, so that simultaneous taps of several customers all count. */
export const incrementField = (collection: string, id: string | number, field: string) =>
  isSaved(
    patch(
      Environment.urlDocuments,
      buildDocumentPath(collection, id),
      { [field]: 1 },
      { ...withoutToken, query: { increment: true } },
    ),
  )

const withoutToken = { token: 'none' } as const

const isSaved = (answer: ReturnType<typeof put>) =>
  answer.then(
    ({ status }) => status >= 200 && status < 300,
    () => false,
  )

const buildDocumentPath = (collection: string, ...id: (string | number)[]) =>
  [...collection.split('/'), ...id].map(name => `/${encodeURIComponent(name)}`).join('')
