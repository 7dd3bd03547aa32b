import type { ComponentType } from 'react'

/**
 * A room's part of the table of pages. The type names each page with its parameters, so that pages
 * can open each other in circles; the value says how to reach it.
 */
export type PageTable<Pages> = { [Name in keyof Pages]: Page<Pages[Name]> }

interface Page<Params> {
  title: string
  /**
   * What stands in the address bar, and by which a link is read: `#id` is a whole number, `:slug` a text.
   * Of several patterns the first holds whose parameters are all there.
   */
  address: string | string[]
  /** What a link leaves unsaid; false where the page can't do without it, so that no link opens it. */
  link?: Partial<Params> | false
  /** The page's chunk. */
  load: () => Promise<ComponentType<Params>>
  /** Parameters that can't or mustn't lie in the browser's history: records, controllers, callbacks. */
  memoryOnly?: (keyof Params)[]
  /** A reload ends the stack before this page, and no link opens it: it can't do without what was in memory. */
  endsAtReload?: true
  /** It goes with whoever opened it. A page whose parameters name its `customer` does so anyway. */
  endsWithCustomer?: true
}

/** Declares what a page or a dialog gives back to whoever opened it. */
export interface Returns<Answer> {
  readonly answer?: Answer
}
export type ReturnOf<Params> = Params extends Returns<infer Answer> ? Answer : never

export type NoParams = Record<never, never>
