import type { ComponentType } from 'react'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { waitForIdleNetwork } from '#/core/repository/http'
import { randomId } from '#/platform/randomId'
import { runWhenIdle } from '#/platform/runWhenIdle'
import { buildPageAddress } from './address'
import { type PageName, type Pages, pages } from './pages'
import type { ParamsArgument, ReturnOf } from './table'

/** An open page. The browser's history stores `params`, so they survive a reload. The parameters in `memoryOnly` don't. */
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

/** Opens a page. The promise resolves when the page is closed, for whatever reason, with the value that it returns. */
export function push<Name extends PageName>(name: Name, ...[params]: ParamsArgument<Pages[Name]>) {
  return openPageAbove(stack.entries, name, params)
}

export function replace<Name extends PageName>(name: Name, ...[params]: ParamsArgument<Pages[Name]>) {
  return openPageAbove(stack.entries.slice(0, -1), name, params)
}

/** Closes all pages and opens a new one. The customer can't go back from it. */
export function replaceAll<Name extends PageName>(name: Name, ...[params]: ParamsArgument<Pages[Name]>) {
  return openPageAbove([], name, params)
}

/** By page id: the function that resolves the promise of `push` when the page is closed. */
const pushResolvers = new Map<string, (returnValue: unknown) => void>()

function openPageAbove<Name extends PageName>(entriesBelow: Entry[], name: Name, params: object | undefined) {
  const entry = createEntry(name, params)
  changeOpenPages([...entriesBelow, entry])
  const closing = new Promise<unknown>(resolve => pushResolvers.set(entry.id, resolve))
  return closing as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Closes the page on top, unless it is the only one. */
export function pop() {
  if (stack.top) closePage(stack.top.id)
}

/** Closes a page, also if another one covers it, but never the only page. Get its id from `usePageId()` or `stack.top.id`. */
export function closePage(id: string, returnValue?: unknown) {
  const isOpen = stack.entries.some(entry => entry.id === id)
  const isOnlyPage = stack.entries.length === 1
  if (!isOpen || isOnlyPage) return
  const remaining = stack.entries.filter(entry => entry.id !== id)
  changeOpenPages(remaining, { returnValue })
}

/** Closes all pages above the topmost one with this name. */
export function popUntil(name: PageName) {
  const index = stack.entries.findLastIndex(entry => entry.name === name)
  const isOpen = index >= 0
  // if no page has this name, only the first page stays open
  const remainingCount = isOpen ? index + 1 : 1
  changeOpenPages(stack.entries.slice(0, remainingCount))
}

/** Runs after a sign-out. */
export function closeCustomerPagesAndReopenOthers() {
  const isAboutCustomer = (entry: Entry) => pages[entry.name].endsAtSignOut || getCustomer(entry) !== undefined
  // Close also the pages that a reload would close: they may have the customer's data in memory, such as a credit card.
  const pagesThatSurviveReload = getRestorableEntries(stack.entries)
  const remaining = pagesThatSurviveReload.filter(entry => !isAboutCustomer(entry))
  // open the remaining pages anew, because they still hold data that was loaded for the customer
  const recreated = addHomeIfFirstPageIsMissing(remaining).map(({ name, params }) => createEntry(name, params))
  changeOpenPages(recreated, { isReset: true })
}

/** Closes all pages with another customer's data. If `customer` is undefined, closes all pages with any customer's data. */
export function closePagesOfOtherCustomers(customer: number | undefined) {
  const remaining = stack.entries.filter(entry => {
    const owner = getCustomer(entry)
    return owner === undefined || owner === customer
  })
  const isAnyClosed = remaining.length < stack.entries.length
  // `isReset` removes the closed pages from the screen at once, even while the code of the next page is loading
  if (isAnyClosed) changeOpenPages(addHomeIfFirstPageIsMissing(remaining), { isReset: true })
}

/** If the first page was closed, puts the home page below the remaining pages, so that the customer can go back from them. */
function addHomeIfFirstPageIsMissing(remaining: Entry[]) {
  const isFirstPageKept = remaining.includes(stack.entries[0]!)
  return isFirstPageKept ? remaining : [createEntry('HomePage'), ...remaining]
}

/** Returns the page's parameter `customer`: the customer for whom the page was opened. Undefined if it has no such parameter. */
const getCustomer = ({ params }: Entry) => (params as { customer?: number }).customer

function getRestorableEntries(entries: Entry[]) {
  // a reload closes the first page with `endsAtReload`, and also all pages above it, which were opened from that page
  const firstClosed = entries.findIndex(({ name }) => pages[name].endsAtReload)
  return firstClosed < 0 ? entries : entries.slice(0, firstClosed)
}

/** Replaces the parameters of the page on top. Pass no `memoryOnly` ones: unlike `push`, this writes all to the history. */
export function replaceTopPageParams<Name extends PageName>(name: Name, params: Pages[Name]) {
  const { top } = stack
  // do nothing if the customer has already opened another page or gone back
  if (top?.name !== name) return
  stack.entries = [...stack.entries.slice(0, -1), { ...top, params }]
  stack.notifyListeners()
  queueHistoryUpdate()
}

/** Creates the stack's entry for a page. Separates the `memoryOnly` parameters, which aren't written to the browser's history. */
function createEntry(name: PageName, allParams: object = {}): Entry {
  const memoryOnlyKeys = (pages[name].memoryOnly ?? []) as string[]
  const pairs = Object.entries(allParams)
  const storedPairs = pairs.filter(([key]) => !memoryOnlyKeys.includes(key))
  const memoryOnlyPairs = pairs.filter(([key]) => memoryOnlyKeys.includes(key))
  return { id: randomId(), name, params: Object.fromEntries(storedPairs), memoryOnly: Object.fromEntries(memoryOnlyPairs) }
}

type ChangeOptions = { isReset?: boolean; returnValue?: unknown }

/** Changes the stack. For each page that this closes, the promise of `push` resolves with the `returnValue`. */
function changeOpenPages(entries: Entry[], { isReset = false, returnValue }: ChangeOptions = {}) {
  const closed = stack.entries.filter(entry => !entries.includes(entry))
  stack.entries = entries
  stack.isReset = isReset
  stack.notifyListeners()
  queueHistoryUpdate()
  for (const { id } of closed) {
    pushResolvers.get(id)?.(returnValue)
    pushResolvers.delete(id)
  }
}

// Going back: the newest handler of the page on top runs first. For example, it closes a dialog and keeps the page open.

interface BackHandler {
  page: string | undefined
  /** Called when the customer goes back from the page. Returns true if the page must stay open. */
  handler: () => boolean
}
let backHandlers: BackHandler[] = []

/**
 * Calls the handler when the customer goes back from the page. The handler returns true if the page must stay open. Returns a
 * function that removes the handler.
 */
export function addBackHandler(page: string | undefined, handler: () => boolean) {
  const backHandler = { page, handler }
  backHandlers.push(backHandler)
  return () => {
    backHandlers = backHandlers.filter(other => other !== backHandler)
  }
}

/** Runs the back handlers of the page on top, the newest first, until one keeps the page open. Returns false if none does. */
function letPageHandleBack() {
  for (const { page, handler } of backHandlers.toReversed()) {
    const isOnTop = page === stack.top?.id
    if (isOnTop && handler()) return true // the handler keeps the page open
  }
  return false
}

/** Goes back to the page below, unless a handler keeps the page on top open. */
export function goBack() {
  const isPageKeptOpen = letPageHandleBack()
  if (!isPageKeptOpen) pop()
}

export function handleBackKey(minimizeApp: () => void) {
  const isOnlyPage = stack.entries.length < 2
  if (!isOnlyPage) return goBack()
  // the only page can't close, but may handle the key, for example by closing a dialog
  const isHandled = letPageHandleBack()
  if (!isHandled) minimizeApp()
}

/*
 * The browser's history is a copy of the stack: each open page has a position there. It is written after the stack has changed,
 * and nothing on the screen waits for it. For example:
 *
 * | position in the history | index on the stack | page                |
 * | ----------------------- | ------------------ | ------------------- |
 * | 0                       |                    | none                |
 * | 1                       | 0                  | `HomePage`          |
 * | 2                       | 1                  | `SearchPage`        |
 * | 3                       | 2                  | `ProductDetailPage` |
 *
 * Going back from the first page leads to position 0, and from there out of the shop.
 *
 * A browser keeps only the newest 50 positions. After 60 pages, the oldest is 11. If the customer then returns to the home, whose
 * position 1 is gone, the home gets position 11, and the page above it 12: `firstPagePosition` is 11 from then on.
 */

interface HistoryState {
  position: number
  /** The page of this position, and all pages below it. */
  stack: Entry[]
  /** The oldest position that the browser hasn't deleted yet. It is stored, because a reload clears `oldestKeptPosition`. */
  oldest: number
}

/** The history stores this at position 0, which has no page. The browser arrives there after a step back from the first page. */
const stateBelowFirstPage: HistoryState = { position: 0, stack: [], oldest: 0 }

/** The number of history entries that a browser keeps. It deletes older ones. */
const maxPositions = 50

/** The pages that the history contains. They differ from `stack.entries` until `writeStackToHistory` has finished. */
let writtenEntries: Entry[] = []
/** The browser's position in the history. */
let currentPosition = 0
/** The oldest position that is left in the browser's history. The browser deletes older ones when there are too many. */
let oldestKeptPosition = 0
/** The history position of the first page on the stack. */
let firstPagePosition = 1
/** Ends the wait of `moveInHistory` when the browser has reached another position. Undefined if `moveInHistory` isn't waiting. */
let onArrival: (() => void) | undefined
let writing = Promise.resolve()

/** Returns the history position of the page with this index on the stack. */
const getPosition = (index: number) => firstPagePosition + index

async function moveInHistory(targetPosition: number) {
  // one move is enough, unless the customer presses "back" meanwhile: the browser then arrives at another position
  while (currentPosition !== targetPosition) {
    await new Promise<void>(resolve => {
      onArrival = resolve // `handleHistoryMove` calls it
      history.go(targetPosition - currentPosition)
    })
  }
}

/** Copies the stack to the browser's history after earlier updates. If an update fails, the next one writes the missing pages. */
function queueHistoryUpdate() {
  writing = writing.catch(() => undefined).then(writeStackToHistory)
}

async function writeStackToHistory() {
  const { entries, top } = stack
  // Start with the first page that has changed. If none has, write the page on top again: after a reload, the app reads `oldest`
  // from there, so it must be up to date.
  const startIndex = entries.findIndex((entry, index) => entry !== writtenEntries[index] || entry === top)

  const isPositionDeleted = getPosition(startIndex) < oldestKeptPosition
  // the page at `startIndex` has lost its position: it gets the oldest one that is left, and the pages above it get the next ones
  if (isPositionDeleted) firstPagePosition = oldestKeptPosition - startIndex

  const isNewPosition = startIndex === writtenEntries.length
  // The browser adds a position directly after its current one. So first go to the position of the page below the new page.
  await moveInHistory(getPosition(isNewPosition ? startIndex - 1 : startIndex))
  for (let index = startIndex; index < entries.length; index++) writeHistoryEntry(entries, index)
  writtenEntries = entries
}

function writeHistoryEntry(entries: Entry[], index: number) {
  const position = getPosition(index)
  // the browser's history keeps only the newest 50 positions: if this one is 60, the oldest is 11
  oldestKeptPosition = Math.max(oldestKeptPosition, position - maxPositions + 1)
  const pageAndThoseBelow = entries.slice(0, index + 1).map(removeMemoryOnlyParams)
  const state: HistoryState = { position, stack: pageAndThoseBelow, oldest: oldestKeptPosition }
  const { name, params } = entries[index]!
  const address = buildPageAddress<PageName>(name, params as never)
  // `writeStackToHistory` writes one position after another, so this is either the browser's current position or the next one
  const isCurrentPosition = position === currentPosition
  if (isCurrentPosition) history.replaceState(state, '', address)
  else history.pushState(state, '', address)
  currentPosition = position
}

/** Leaves out `memoryOnly`: the browser's history can't store controllers and callbacks, and mustn't store credit cards. */
const removeMemoryOnlyParams = ({ id, name, params }: Entry): Entry => ({ id, name, params })

/** Runs after every move in the history: the app's own, and those of the browser's "back" and "forward". */
function handleHistoryMove({ state }: PopStateEvent) {
  const newState = (state as HistoryState | null) ?? stateBelowFirstPage // null if the app hasn't written this position
  // `onArrival` is set while the app itself moves the browser. If it isn't set, the customer has gone back or forward.
  if (!onArrival) return handleBackOrForward(newState)
  currentPosition = newState.position
  onArrival()
  onArrival = undefined
}

function handleBackOrForward({ position, stack: storedEntries }: HistoryState) {
  // "forward" leads only to pages that the customer or the app has already closed, and these pages stay closed
  const isForward = position > currentPosition
  currentPosition = position
  const isPageKeptOpen = isForward || letPageHandleBack()
  // the page on top stays open, but the browser has already left its position: this update returns the browser to it
  if (isPageKeptOpen) return queueHistoryUpdate()

  // the history lacks the `memoryOnly` parameters, so take only the number of pages from it, and the pages from `stack.entries`
  const pageCount = storedEntries.length
  // the customer has gone back from the first page: leave the shop
  if (!pageCount) return history.back()
  // otherwise, if another page opened now, the browser would go forward to the position of a closed page to overwrite it
  writtenEntries = writtenEntries.slice(0, pageCount)
  changeOpenPages(stack.entries.slice(0, pageCount))
}

/** Opens the pages from before a reload. Returns false if there are none. */
export function restoreStack() {
  addEventListener('popstate', handleHistoryMove)
  const wasPageOpen = history.state?.position > 0
  if (!wasPageOpen) history.replaceState(stateBelowFirstPage, '')
  const state: HistoryState = history.state
  adoptHistoryState(state)
  // an earlier version of the app may have stored pages that no longer exist
  const entries = getRestorableEntries(state.stack.filter(entry => entry.name in pages))
  if (!entries.length) return false
  changeOpenPages(entries)
  return true
}

/** Sets the variables of the history to what they were before a reload. */
function adoptHistoryState({ stack: storedEntries, position, oldest }: HistoryState) {
  writtenEntries = storedEntries
  currentPosition = position
  oldestKeptPosition = oldest
  // `position` is that of the last stored page, so count back from there to the first page
  firstPagePosition = position - storedEntries.length + 1
}

/** The components of all pages whose code is loaded. Such a page appears at once when it opens. */
const loadedPages = new Map<PageName, ComponentType<never>>()

export const getLoadedPage = (name: PageName) => loadedPages.get(name)

/** Registers a page whose code is in the main bundle, so that it needn't be loaded. */
export const registerPage = <Name extends PageName>(name: Name, component: ComponentType<Pages[Name]>) =>
  void loadedPages.set(name, component as ComponentType<never>)

export async function preloadPage(name: PageName) {
  if (loadedPages.has(name)) return
  // the file of a page exports the component under the page's name
  const module = (await pages[name].load()) as Record<PageName, ComponentType<never>>
  loadedPages.set(name, module[name])
}

/** Loads the code of pages that will probably open next. Waits until the phone is idle and no request is pending. */
export function preloadPagesWhenIdle(...names: PageName[]) {
  void waitForIdleNetwork().then(() => {
    // a failure needs no handling here, because the code is requested again when the page opens
    for (const name of names) runWhenIdle(() => preloadPage(name).catch(() => undefined))
  })
}
