import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { wait } from './wait'

/** A document's fields are read with `read(fields)`; times are ISO texts. */
export interface StoredDocument {
  id: string
  fields: unknown
}

const pause = 10_000

/** The documents of a collection; one inside a document is named like "hotsite_ppl/7/produtos". */
export async function readCollection(name: string) {
  const answer = await get(Environment.urlDocuments, `/${name}`, { token: 'none' })
  return answer.list(undefined, json => json as StoredDocument) ?? []
}

/** Tells the collection now and whenever it has changed. Gives the way to stop. */
export function watchCollection(name: string, listener: (documents: StoredDocument[]) => void) {
  let isWatched = true
  async function watch() {
    let last = ''
    while (isWatched) {
      const documents = document.hidden ? undefined : await readCollection(name).catch(() => undefined)
      const text = JSON.stringify(documents)
      if (isWatched && documents && text !== last) {
        last = text
        listener(documents)
      }
      await wait(pause)
    }
  }
  void watch()
  return () => {
    isWatched = false
  }
}
