import type { ComponentType } from 'react'

/**
 * The pages of one module. `Pages` lists their names and parameters as a type, so that pages can open each other without
 * importing each other.
 */
export type PageTable<Pages> = { [Name in keyof Pages]: Page<Pages[Name]> }

interface Page<Params> {
  title: string
  /**
   * The pattern of the page's address, also for links that open the page. `#id` stands for a whole number, `:slug` for a text.
   * If there are several patterns, the address comes from the first one whose parameters are all given.
   */
  address: string | string[]
  /** Parameters that the page gets if a link opens it, besides those in the address. If this is false, no link can open it. */
  link?: Partial<Params> | false
  /** Loads the page's code. */
  load: () => Promise<ComponentType<Params>>
  /** Parameters that the browser's history can't or mustn't store: records, controllers, callbacks. A reload loses them. */
  memoryOnly?: (keyof Params)[]
  /**
   * Set it for a page that can't work without data in memory, such as `memoryOnly` parameters. A reload closes the page and all
   * pages above it, and no link can open it.
   */
  endsAtReload?: true
  /** Closes the page when the customer signs out. A page with a `customer` parameter does so anyway. */
  endsWithCustomer?: true
}

/** Part of a page's or dialog's parameters: the type of the value that `push` or `open` returns when it closes. */
export interface Returns<Answer> {
  readonly answer?: Answer
}
export type ReturnOf<Params> = Params extends Returns<infer Answer> ? Answer : never

export type NoParams = Record<never, never>
