import { scope } from '#/appConfig/scope'

interface Outcome {
  response: boolean
  message: string
}

interface Change {
  ask: () => Promise<Outcome | undefined>
  /** Whether the list, read anew, shows that it was done. */
  isMade: () => boolean
  /** Shows it on the list that is there, when that can't be read anew. */
  apply?: () => void
}

/**
 * Changes to a list that the service keeps, where a repeat would do harm: make a second entry, switch something back.
 * Without a word of the service the list, read anew, tells whether it was done; until it can be read, nothing more is sent.
 */
function listChanges(reload: () => Promise<boolean>) {
  let isInDoubt = false
  const told = (isMade: boolean) => (isMade ? { response: true, message: '' } : undefined)

  return async ({ ask, isMade, apply }: Change): Promise<Outcome | undefined> => {
    if (isInDoubt) {
      isInDoubt = !(await reload())
      if (isInDoubt) return
      if (isMade()) return told(true)
    }
    const outcome = await ask().catch(() => undefined)
    isInDoubt = !(await reload())
    if (!outcome) return told(!isInDoubt && isMade())
    if (outcome.response && isInDoubt) apply?.()
    return outcome
  }
}

export const changeAddresses = listChanges(() => scope.userController.getAddress())
export const changeCompanies = listChanges(() => scope.userController.getCompany())
export const changeCards = listChanges(() => scope.userController.updateCards())
