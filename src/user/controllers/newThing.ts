import { type Outcome, settled } from '#/user/repository/outcome'

export interface Kind<Thing, Sent> {
  /** As `settled` wants it named. */
  of: string | undefined
  /** What one of these tries has made; the last one is the present one. `null`: nothing, none: nobody can tell. */
  find: (tries: Sent[]) => Promise<Thing | null | undefined>
  /** Whether it holds all that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /** These two ask the service, or for changes of another name. */
  create: (sent: Sent) => Promise<Outcome | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** For the customer, where the service finds no words. */
  done?: string
  failure?: string
}

/**
 * Gives what makes something new, however often the customer tries and corrects it. What an earlier try has made, though its
 * answer was lost, is changed then, not made again. `thing` is what was found.
 */
export function newThing<Thing, Sent>({ of, find, isSame, create, change, ...words }: Kind<Thing, Sent>) {
  /** Tries that may have arrived. */
  let inDoubt: Sent[] = []

  return async (sent: Sent) => {
    let thing: Thing | null | undefined
    let isNothingMade = false
    const look = async () => {
      thing = await find([...inDoubt, sent])
      return thing ? isSame(thing, sent) : thing === null ? false : undefined
    }

    async function make() {
      const outcome = await create(sent)
      if (outcome?.response !== false) return outcome
      isNothingMade = !inDoubt.length
      // an earlier try may have arrived just before this one, which is refused for it
      if (isNothingMade || (await look()) || !thing) return outcome
      return change(thing, sent)
    }

    const outcome = await settled({
      of,
      ...words,
      looksFirst: inDoubt.length > 0,
      ask: () => (thing ? change(thing, sent) : make()),
      holds: async () => !isNothingMade && look(),
    })
    if (outcome.isDone) inDoubt = []
    else if (outcome.isUnclear) inDoubt.push(sent)
    return { ...outcome, thing }
  }
}
