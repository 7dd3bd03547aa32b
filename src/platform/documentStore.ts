import { get, patch, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { wait } from './wait'

export interface StoredDocument {
  id: string
  /** Unchecked JSON: parse it with `read` from `core/models/read.ts`. Times are ISO texts. */
  fields: unknown
}

/** Fetches all documents of a collection. A collection inside a document has a path, such as "hotsite_ppl/7/produtos". */
export function fetchCollection(name: string) {
  const request = get(Environment.urlDocuments, buildDocumentPath(name), withoutToken)
  return toResult(request, answer => answer.parseWholeList(json => json as StoredDocument))
}

/**
 * Loads the collection every few seconds while the app is visible. Calls the listener with the first result, and again after each
 * change. Ignores failures. Returns a function that stops the loading.
 */
export function watchCollection(name: string, listener: (documents: StoredDocument[]) => void, { seconds = 10 } = {}) {
  let isWatched = true
  let lastText = ''

  async function fetchAndReportChange() {
    const { value: documents } = await fetchCollection(name)
    // the caller may have stopped watching during the request
    if (!documents || !isWatched) return
    const text = JSON.stringify(documents)
    if (text === lastText) return
    lastText = text
    listener(documents)
  }

  async function pollUntilStopped() {
    while (isWatched) {
      // don't load anything while the customer uses another app
      if (!document.hidden) await fetchAndReportChange()
      await wait(seconds * 1000)
    }
  }

  void pollUntilStopped()
  return function stop() {
    isWatched = false
  }
}

// The functions below change a document. They return false if that fails, and never throw.

/** Adds a document. The service chooses its id. */
export const addDocument = (collection: string, fields: object) =>
  checkSuccess(post(Environment.urlDocuments, buildDocumentPath(collection), fields, withoutToken))

/** Creates the document with this id, or replaces it. */
export const saveDocument = (collection: string, id: string | number, fields: object) =>
  checkSuccess(put(Environment.urlDocuments, buildDocumentPath(collection, id), fields, withoutToken))

export const updateDocument = (collection: string, id: string | number, fields: object) =>
  checkSuccess(patch(Environment.urlDocuments, buildDocumentPath(collection, id), fields, withoutToken))

/** Adds 1 to a field. The service does the sum, so that simultaneous taps of several customers all count. */
export function incrementField(collection: string, id: string | number, field: string) {
  const options = { ...withoutToken, query: { increment: true } }
  return checkSuccess(patch(Environment.urlDocuments, buildDocumentPath(collection, id), { [field]: 1 }, options))
}

/** The document store isn't one of the shop's own services, so it must not get the app's token. */
const withoutToken = { token: 'none' } as const

async function checkSuccess(request: ReturnType<typeof put>) {
  try {
    const answer = await request
    return answer.isSuccess
  } catch {
    return false
  }
}

/** Returns the path of a collection, or of the document with the id: "hotsite_ppl" and 7 become "/hotsite_ppl/7". */
const buildDocumentPath = (collection: string, ...id: (string | number)[]) =>
  [...collection.split('/'), ...id].map(name => `/${encodeURIComponent(name)}`).join('')
