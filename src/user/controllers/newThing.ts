import { type Outcome, settled } from '#/user/repository/outcome'

export interface Kind<Thing, Sent> {
  /** As `settled` wants it named. */
  of: string
  /** What is sent holds secrets: no try of it outlasts its form. */
  isSecret?: boolean
  /** What one of these tries has made; the last one is the present one. `null`: nothing; `undefined`: nobody can tell. */
  find: (tries: Sent[]) => Promise<Thing | null | undefined>
  /** Whether it holds all that was sent. */
  isSame: (thing: Thing, sent: Sent) => boolean
  /** These two send bare requests, or changes of another name: one of the same name would wait for ever. */
  create: (sent: Sent) => Promise<Outcome | undefined>
  change: (thing: Thing, sent: Sent) => Promise<Outcome | undefined>
  /** For the customer, where the service finds no words. */
  done?: string
  failure?: string
}

/** Tries that may have arrived, by name: who leaves the form after a lost answer, and begins anew, still means the same thing. */
const inDoubt = new Map<string, unknown[]>()

/** Whether an earlier try of this name may have made something. */
export const isInDoubt = (of: string) => inDoubt.has(of)

/**
 * Gives what makes something new, however often the customer tries and corrects it. What an earlier try has made, though its
 * answer was lost, is changed then, not made again. `thing` is what was found.
 */
export function newThing<Thing, Sent>({ of, isSecret, find, isSame, create, change, ...words }: Kind<Thing, Sent>) {
  const doubts: typeof inDoubt = isSecret ? new Map() : inDoubt
  const tries = () => (doubts.get(of) ?? []) as Sent[]

  return async (sent: Sent) => {
    let thing: Thing | null | undefined
    let isNothingMade = false
    const look = async () => {
      thing = await find([...tries(), sent])
      return thing ? isSame(thing, sent) : thing === null ? false : undefined
    }

    async function make() {
      const outcome = await create(sent)
      if (outcome?.response !== false) return outcome
      isNothingMade = !tries().length
      // an earlier try may have arrived just before this one, which is refused for it
      if (isNothingMade || (await look()) || !thing) return outcome
      return change(thing, sent)
    }

    const outcome = await settled({
      of,
      ...words,
      // read once it is this try's turn: another form's may have been under way
      get looksFirst() {
        return tries().length > 0
      },
      ask: () => (thing ? change(thing, sent) : make()),
      holds: async () => !isNothingMade && look(),
    })
    if (outcome.isDone) doubts.delete(of)
    else if (outcome.isUnclear) doubts.set(of, [...tries(), sent])
    return { ...outcome, thing }
  }
}
