import { get, patch, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { wait } from './wait'

/** A document's fields are read with `read(fields)`; times are ISO texts. */
export interface StoredDocument {
  id: string
  fields: unknown
}

/** The documents of a collection; one inside a document is named like "hotsite_ppl/7/produtos". */
export const readCollection = (name: string) =>
  toResult(get(Environment.urlDocuments, documentPath(name), { token: 'none' }), answer =>
    answer.list(undefined, json => json as StoredDocument),
  )

/** Tells the collection now and whenever it has changed, but of no failure: read it first. Gives the way to stop. */
export function watchCollection(name: string, listener: (documents: StoredDocument[]) => void, { seconds = 10 } = {}) {
  let isWatched = true
  async function watch() {
    let last = ''
    while (isWatched) {
      const documents = document.hidden ? undefined : (await readCollection(name)).value
      const text = JSON.stringify(documents)
      if (isWatched && documents && text !== last) {
        last = text
        listener(documents)
      }
      await wait(seconds * 1000)
    }
  }
  void watch()
  return () => {
    isWatched = false
  }
}

// Each tells whether the store has it: whoever counts a tap need not listen.

/** Adds a document under an id of the store's choice. */
export const addDocument = (collection: string, fields: object) =>
  isSaved(post(Environment.urlDocuments, documentPath(collection), fields, withoutToken))

/** Puts a document in the place of whatever has this id. */
export const setDocument = (collection: string, id: string | number, fields: object) =>
  isSaved(put(Environment.urlDocuments, documentPath(collection, id), fields, withoutToken))

/** Changes some fields of a document that is there. */
export const updateDocument = (collection: string, id: string | number, fields: object) =>
  isSaved(patch(Environment.urlDocuments, documentPath(collection, id), fields, withoutToken))

/** Counts one more on a field in the store itself, so that the taps of many add up. */
export const increment = (collection: string, id: string | number, field: string) =>
  isSaved(
    patch(
      Environment.urlDocuments,
      documentPath(collection, id),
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

const documentPath = (collection: string, ...id: (string | number)[]) =>
  [...collection.split('/'), ...id].map(name => `/${encodeURIComponent(name)}`).join('')
