import type { ComponentType } from 'react'

/** Each module lists its pages in a table of this type. `Pages` contains their names and parameters. */
export type PageTable<Pages> = { [Name in keyof Pages]: Page<Name, Pages[Name]> }

interface Page<Name extends PropertyKey, Params> {
  title: string
  /**
   * The pattern of the page's address, which also tells which links open the page: "/categorias/#categoryId/:slug" matches
   * "/categorias/7/serras". `#categoryId` must be a whole number. If there are several patterns, the address bar shows the first
   * one whose parameters are all given.
   */
  address: string | string[]
  /** Fixed parameters that the page gets if a link opens it, besides those in the address. `false` if links can't open it. */
  link?: Partial<Params> | false
  /** Imports the file that exports the page's component. The component has the name of the page. */
  load: () => Promise<Record<Name, ComponentType<Params>>>
  /** Parameters that the browser's history can't or mustn't store: records, controllers, callbacks. A reload loses them. */
  memoryOnly?: (keyof Params)[]
  /**
   * Set it for a page that can't work without data in memory, such as `memoryOnly` parameters. A reload or a sign-out closes the
   * page and all pages above it, and no link can open it.
   */
  endsAtReload?: true
  /** Closes the page when the customer signs out. A page with a `customer` parameter closes anyway. */
  endsAtSignOut?: true
}

/**
 * Add this type to the parameters of a page or a dialog that returns something when it closes. For example,
 * `{ text: string } & Returns<boolean>` makes `push` or `openDialog` return a boolean.
 */
export interface Returns<Answer> {
  readonly answer?: Answer
}
export type ReturnOf<Params> = Params extends Returns<infer Answer> ? Answer : never

/** For a page or a dialog without parameters: `push` and `openDialog` then need only its name. */
export type NoParams = Record<never, never>

/** The last argument of `push` and `openDialog`. It can be left out if the page or the dialog needs no parameters. */
export type ParamsArgument<Params> = NoParams extends Params ? [params?: Params] : [params: Params]
