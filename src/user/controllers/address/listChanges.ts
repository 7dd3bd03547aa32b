import type { Found } from '#/core/models/Found'
import { getAddress, getCompany, updateCards } from '#/user/controllers/ownData'

export interface Outcome {
  response: boolean
  /** What the service says of it, and what it finds wrong with the data. */
  message?: string
  fault?: string
}

interface Change {
  ask: () => Promise<Outcome | undefined>
  /** Whether the list, read anew, shows that it was done. */
  isMade: () => boolean
  /** Shows it on the list that is there, when that can't be read anew. */
  apply?: () => void
  /** What it leads to, also where only the list tells that it was done. */
  next?: () => Promise<unknown>
}

const done: Outcome = { response: true }

/**
 * Changes to a list that the service keeps, where a repeat would do harm: make a second entry, switch something back.
 * Without a yes of the service the list, read anew, tells whether it was done; until it can be read, nothing more is sent.
 */
function listChanges(reload: () => Promise<Found<unknown>>) {
  /** The service may hold more than the list shows. */
  let isOld = false

  async function read() {
    isOld = !!(await reload()).failure
    return !isOld
  }

  async function change({ ask, isMade, apply, next }: Change): Promise<Outcome | undefined> {
    const goOn = () => next?.().catch(() => undefined)
    async function recognise() {
      if (next) {
        await goOn()
        await read()
      }
      return done
    }

    if (isOld) {
      if (!(await read())) return
      if (isMade()) return recognise()
    }
    const outcome = await ask().catch(() => undefined)
    if (outcome?.response) await goOn()
    const isRead = await read()
    if (outcome?.response) {
      if (!isRead) apply?.()
      return outcome
    }
    // also where the service refuses what is done already
    if (isRead && isMade()) return recognise()
    // without a word it may still be at it
    isOld ||= !outcome
    return outcome
  }

  return Object.assign(change, {
    /** For whoever shows the list. */
    refresh: async () => void (isOld && (await read())),
  })
}

export const changeAddresses = listChanges(getAddress)
export const changeCompanies = listChanges(getCompany)
export const changeCards = listChanges(updateCards)

/** What came with the customer. None may also mean that nobody answered when they signed in. */
export const notEmpty = <T>(list: T[] | undefined) => (list?.length ? list : undefined)
