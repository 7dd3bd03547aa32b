import type { ComponentType } from 'react'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { waitForIdleNetwork } from '#/core/repository/http'
import { randomId } from '#/platform/randomId'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { buildPageAddress } from './address'
import { type PageName, type Pages, pages } from './pages'
import type { NoParams, ReturnOf } from './table'

/** An open page. The browser's history stores `params`, so they survive a reload. `memoryOnly` parameters don't. */
export interface Entry {
  id: string
  name: PageName
  params: object
  memoryOnly?: object
}

class PageStack extends ChangeNotifier {
  entries: Entry[] = []
  /** True if the last change closed pages of an earlier customer: they must disappear at once, even while the next page loads. */
  isReset = false

  get top() {
    return this.entries.at(-1)
  }
}

export const stack = new PageStack()

type PageParameters<Name extends PageName> = NoParams extends Pages[Name] ? [params?: Pages[Name]] : [params: Pages[Name]]

/** Opens a page. The promise resolves when the page is closed, for whatever reason, with the value that it returns. */
export function push<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([...stack.entries, createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Replaces the page on top. */
export function replace<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([...stack.entries.slice(0, -1), createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Closes all pages and opens a new one. The customer can't go back from it. */
export function replaceAll<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Closes the page on top, unless it is the only one. */
export function pop() {
  if (stack.top) closePage(stack.top.id)
}

/** Closes a page, also if another one covers it, but never the only page. Get its id from `usePageId()` or `stack.top.id`. */
export function closePage(id: string, returnValue?: unknown) {
  const others = stack.entries.filter(entry => entry.id !== id)
  const isOpen = others.length < stack.entries.length
  if (!others.length || !isOpen) return
  returnValues.set(id, returnValue)
  void setEntries(others)
}

/** Closes all pages above the topmost one with this name. If there is none, closes all but the first page. */
export function popUntil(name: PageName) {
  const index = stack.entries.findLastIndex(entry => entry.name === name)
  void setEntries(stack.entries.slice(0, Math.max(index, 0) + 1))
}

/**
 * Removes everything of a customer who has left. Closes the pages that a reload would close, and all pages about the customer.
 * The others are created again, so that they keep no data.
 */
export function resetPagesAfterSignOut() {
  const remaining = getRestorableEntries(stack.entries).filter(
    entry => !pages[entry.name].endsWithCustomer && getCustomer(entry) === undefined,
  )
  const renewed = remaining.map(({ name, params }) => createEntry(name, params))
  void setEntries(hasFirstPage(remaining) ? renewed : [createEntry('HomePage'), ...renewed], { isReset: true })
}

/** Closes all pages that show the records of anybody but this customer. */
export function closePagesOfOtherCustomers(customer: number | undefined) {
  const remaining = stack.entries.filter(entry => [undefined, customer].includes(getCustomer(entry)))
  if (remaining.length === stack.entries.length) return
  void setEntries(hasFirstPage(remaining) ? remaining : [createEntry('HomePage'), ...remaining], { isReset: true })
}

/** Tells whether the first page is still among the entries. Any other page needs the home below it, to go back to. */
const hasFirstPage = ([first]: Entry[]) => !!first && first === stack.entries[0]

/** Returns whose records a page shows: such pages have a `customer` parameter. */
const getCustomer = ({ params }: Entry) => (params as { customer?: number }).customer

/** Returns the pages that survive a reload: all below the first one that can't. */
function getRestorableEntries(entries: Entry[]) {
  const end = entries.findIndex(({ name }) => pages[name].endsAtReload)
  return end < 0 ? entries : entries.slice(0, end)
}

/** Changes the parameters of the page on top. A reload opens it with them too. Does nothing if `name` isn't on top. */
export function updatePageParams<Name extends PageName>(name: Name, params: Pages[Name]) {
  const { top } = stack
  if (top?.name !== name) return
  stack.entries = [...stack.entries.slice(0, -1), { ...top, params }]
  stack.notifyListeners()
  queueHistoryUpdate()
}

function createEntry(name: PageName, params: object = {}): Entry {
  const isMemoryOnly = (key: string) => (pages[name].memoryOnly as string[] | undefined)?.includes(key)
  const pairs = Object.entries(params)
  return {
    id: randomId(),
    name,
    params: Object.fromEntries(pairs.filter(([key]) => !isMemoryOnly(key))),
    memoryOnly: Object.fromEntries(pairs.filter(([key]) => isMemoryOnly(key))),
  }
}

/** Resolves the promise that `push` returned, when the page with this id closes. */
const closeCallbacks = new Map<string, (returnValue: unknown) => void>()
const returnValues = new Map<string, unknown>()

/** Changes the stack. If the page on top is new, the promise resolves when that page is closed, otherwise at once. */
function setEntries(entries: Entry[], { isReset = false } = {}): Promise<unknown> {
  const closed = stack.entries.filter(entry => !entries.includes(entry))
  const top = entries.at(-1)!
  const isNew = !stack.entries.includes(top)
  stack.entries = entries
  stack.isReset = isReset
  stack.notifyListeners()
  queueHistoryUpdate()
  for (const { id } of closed) {
    closeCallbacks.get(id)?.(returnValues.get(id))
    closeCallbacks.delete(id)
    returnValues.delete(id)
  }
  return isNew ? new Promise(resolve => closeCallbacks.set(top.id, resolve)) : Promise.resolve()
}

// Going back: pages, dialogs and sheets share one list of handlers.

interface BackHandler {
  page: string | undefined
  handler: () => boolean
}
let backHandlers: BackHandler[] = []

/**
 * Adds a function that runs when the customer goes back while this page is on top. If it returns true, the page stays open, and
 * older handlers don't run. Returns a function that removes the handler. Components call `useBackHandler`.
 */
export function addBackHandler(page: string | undefined, handler: () => boolean) {
  const backHandler = { page, handler }
  backHandlers.push(backHandler)
  return () => {
    backHandlers = backHandlers.filter(other => other !== backHandler)
  }
}

/** Returns true if a handler keeps the page on top open. */
const runBackHandlers = () => backHandlers.toReversed().some(({ page, handler }) => page === stack.top?.id && handler())

/** Goes back to the page below, unless a handler keeps the page on top open. */
export function goBack() {
  if (!runBackHandlers()) pop()
}

/** Goes back after a press on Android's back key. Returns false if there is nothing to go back to. */
export function handleBackKey() {
  if (stack.entries.length < 2) return runBackHandlers()
  goBack()
  return true
}

/*
 * The browser's history is a copy of the stack: each open page has a position there. It is written after the stack has changed,
 * and nothing on the screen waits for it.
 *
 * Position 0 belongs to no page. Going back from the first page leads there, and from there out of the shop. A browser keeps only
 * the newest positions, so position 0 may no longer exist.
 */

/** What the browser's history stores at each position. */
interface HistoryState {
  position: number
  /** The page of this position, and all pages below it. */
  stack: Entry[]
  /** The oldest position that the browser still has. After a reload, the app can learn it only from here. */
  oldest: number
}

/** The number of positions that a browser keeps. */
const maxPositions = 50

/** The entries that the history contains. They differ from `stack.entries` until `queueHistoryUpdate` is done. */
let writtenEntries: Entry[] = []
let currentPosition = 0
let oldestPosition = 0
/** How far the pages' positions are shifted: 0 until the app returns to a page whose position the browser has dropped. */
let positionOffset = 0
/** Ends the waiting of `moveInHistory`. Undefined if the app isn't moving in the history itself. */
let onArrival: (() => void) | undefined
let writing = Promise.resolve()

/** Returns the position of a page in the history. `index` is its place on the stack. */
const getPosition = (index: number) => positionOffset + index + 1

function moveInHistory(steps: number) {
  currentPosition += steps
  return new Promise<void>(resolve => {
    onArrival = resolve
    history.go(steps)
  })
}

/** Copies the stack to the browser's history, after earlier changes are written. If that fails, the next call tries again. */
function queueHistoryUpdate() {
  writing = writing.catch(() => undefined).then(updateHistoryFromFirstChange)
}

/** Goes back to the first page that has changed, and writes the history from there. */
async function updateHistoryFromFirstChange() {
  const { entries } = stack
  const firstChange = entries.findIndex((entry, index) => entry !== writtenEntries[index])
  const hasOnlyClosedPages = firstChange < 0
  const start = hasOnlyClosedPages ? entries.length - 1 : firstChange

  const isDropped = getPosition(start) < oldestPosition
  // the browser can't go back to a dropped position, so the page gets the oldest one that is left
  if (isDropped) positionOffset = oldestPosition - start - 1
  if (getPosition(start) < currentPosition) await moveInHistory(getPosition(start) - currentPosition)

  const isUpToDate = hasOnlyClosedPages && !isDropped
  if (!isUpToDate) {
    for (let index = start; index < entries.length; index++) writeHistoryEntry(entries, index)
  }
  writtenEntries = entries
}

function writeHistoryEntry(entries: Entry[], index: number) {
  const { name, params } = entries[index]!
  const position = getPosition(index)
  oldestPosition = Math.max(oldestPosition, position - maxPositions + 1)
  const state: HistoryState = {
    position,
    stack: entries.slice(0, index + 1).map(({ memoryOnly: _, ...storable }) => storable),
    oldest: oldestPosition,
  }
  const address = buildPageAddress<PageName>(name, params as never)
  if (position === currentPosition) history.replaceState(state, '', address)
  else history.pushState(state, '', address)
  currentPosition = position
}

/** Runs after every move in the history: the app's own, and those of the browser's "back" and "forward". */
function onPopState({ state }: PopStateEvent) {
  const arrival = (state as HistoryState | null) ?? { position: 0, stack: [], oldest: 0 }
  // the browser has dropped positions since this state was written: note that for a reload
  if (arrival.oldest < oldestPosition) history.replaceState({ ...arrival, oldest: oldestPosition } satisfies HistoryState, '')
  if (onArrival) finishMoveInHistory(arrival, onArrival)
  else handleBackOrForward(arrival)
}

function finishMoveInHistory({ position }: HistoryState, resolve: () => void) {
  // the customer has pressed "back" meanwhile: go on to where the app wanted to go
  if (position !== currentPosition) return history.go(currentPosition - position)
  resolve()
  onArrival = undefined
}

function handleBackOrForward({ position, stack: storedEntries }: HistoryState) {
  const pageCount = storedEntries.length
  const steps = position - currentPosition
  // Pages ahead were closed, for example because an order was placed or a customer has signed out. They stay closed.
  const isRefused = steps > 0 || runBackHandlers()
  currentPosition = position
  if (isRefused) {
    writing = writing.then(() => moveInHistory(-steps))
  } else if (pageCount) {
    writtenEntries = writtenEntries.slice(0, pageCount)
    void setEntries(stack.entries.slice(0, pageCount))
  } else {
    // the customer has gone back from the first page: leave the shop
    history.back()
  }
}

/** Opens the pages that were open before a reload. Returns false if there are none. */
export function restoreStack() {
  addEventListener('popstate', onPopState)
  const state = history.state as HistoryState | null
  if (!state?.position) {
    history.replaceState({ position: 0, stack: [], oldest: 0 } satisfies HistoryState, '')
    return false
  }
  writtenEntries = state.stack
  currentPosition = state.position
  oldestPosition = state.oldest
  positionOffset = currentPosition - writtenEntries.length
  // an earlier version of the app may have stored pages that no longer exist
  const entries = getRestorableEntries(state.stack.filter(entry => entry.name in pages))
  if (!entries.length) return false
  void setEntries(entries)
  return true
}

// The code of pages: if it is loaded before a page opens, the page appears at once.

const loadedPages = new Map<PageName, ComponentType<never>>()

/** Returns the component of a page, or undefined if its code isn't loaded yet. */
export const getLoadedPage = (name: PageName) => loadedPages.get(name)

/** Adds a page whose code is part of the first script. */
export const registerPage = <Name extends PageName>(name: Name, component: ComponentType<Pages[Name]>) =>
  void loadedPages.set(name, component as ComponentType<never>)

/** Loads the code of a page before it is needed. */
export async function preloadPage(name: PageName) {
  if (!loadedPages.has(name)) loadedPages.set(name, (await pages[name].load()) as ComponentType<never>)
}

/** Loads the code of pages that will probably open next. Waits until the phone is idle and no request is pending. */
export function preloadPagesWhenIdle(...names: PageName[]) {
  void waitForIdleNetwork().then(() => {
    // after a failure, the code is requested again when the page opens
    for (const name of names) runWhenIdle(() => preloadPage(name).catch(() => undefined))
  })
}
