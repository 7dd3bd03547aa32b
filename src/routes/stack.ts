import type { ComponentType } from 'react'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { whenNetworkIdle } from '#/core/repository/http'
import { randomId } from '#/platform/randomId'
import { whenIdle } from '#/platform/whenIdle'
import { buildAddress } from './address'
import { type PageName, type Pages, pages } from './pages'
import type { NoParams, ReturnOf } from './table'

/** A page on the stack. Its plain parameters lie in the browser's history, the handed ones only here. */
export interface Entry {
  id: string
  name: PageName
  params: object
  memoryOnly?: object
}

/** What each place of the browser's history holds. Place 0 is empty: "back" on the first page arrives there, if it still exists. */
interface Place {
  position: number
  stack: Entry[]
  /** The first place that the browser still remembers: a reload couldn't tell. */
  oldest: number
}

class PageStack extends ChangeNotifier {
  entries: Entry[] = []
  /** The customer has changed: what was there before must not stay in sight. */
  isReset = false

  get top() {
    return this.entries.at(-1)
  }
}

export const stack = new PageStack()

type PageParameters<Name extends PageName> = NoParams extends Pages[Name] ? [params?: Pages[Name]] : [params: Pages[Name]]

/** Opens a page. The promise resolves when the page has left the stack, however it left, with what it gave back. */
export function push<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([...stack.entries, createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Puts a page in the place of the one on top. */
export function replace<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([...stack.entries.slice(0, -1), createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Leaves nothing but the new page: no older one can be called back. */
export function replaceAll<Name extends PageName>(name: Name, ...[params]: PageParameters<Name>) {
  return setEntries([createEntry(name, params)]) as Promise<ReturnOf<Pages[Name]> | undefined>
}

/** Closes the page on top. The first page stays. */
export function pop() {
  if (stack.top) closePage(stack.top.id)
}

/** Closes a page whose work is done, whatever lies over it; `usePageId()` or `stack.top.id` tell which it is. The only page stays. */
export function closePage(id: string, answer?: unknown) {
  const others = stack.entries.filter(entry => entry.id !== id)
  if (!others.length || others.length === stack.entries.length) return
  returnValues.set(id, answer)
  void setEntries(others)
}

/** Closes all pages above the newest one of that name; without one, all but the first. */
export function popUntil(name: PageName) {
  const place = stack.entries.findLastIndex(entry => entry.name === name)
  void setEntries(stack.entries.slice(0, Math.max(place, 0) + 1))
}

/** What a reload does, in place: the pages that outlive one are made anew, and nothing of what they held is left. */
export function resetStack() {
  const kept = getRestorableEntries(stack.entries).filter(
    entry => !pages[entry.name].endsWithCustomer && getCustomer(entry) === undefined,
  )
  const renewed = kept.map(({ name, params }) => createEntry(name, params))
  void setEntries(hasFirstPage(kept) ? renewed : [createEntry('HomePage'), ...renewed], true)
}

/** Leaves only those pages about somebody's own records that were opened by this customer. */
export function closePagesOfOtherCustomers(customer: number | undefined) {
  const kept = stack.entries.filter(entry => [undefined, customer].includes(getCustomer(entry)))
  if (kept.length < stack.entries.length) void setEntries(hasFirstPage(kept) ? kept : [createEntry('HomePage'), ...kept], true)
}

/** Whether the first page is still there: from any other the way back would lead nowhere. */
const hasFirstPage = ([first]: Entry[]) => !!first && first === stack.entries[0]

/** A page about somebody's own records names its customer. */
const getCustomer = ({ params }: Entry) => (params as { customer?: number }).customer

/** What comes before the first page that can't outlive a reload. */
function getRestorableEntries(entries: Entry[]) {
  const end = entries.findIndex(({ name }) => pages[name].endsAtReload)
  return end < 0 ? entries : entries.slice(0, end)
}

/** What the page on top has come to: a reload finds it so. */
export function updateParams<Name extends PageName>(name: Name, params: Pages[Name]) {
  const { top } = stack
  if (top?.name !== name) return
  stack.entries = [...stack.entries.slice(0, -1), { ...top, params }]
  stack.notifyListeners()
  void writeHistory()
}

function createEntry(name: PageName, params: object = {}): Entry {
  const isHanded = (key: string) => (pages[name].memoryOnly as string[] | undefined)?.includes(key)
  const pairs = Object.entries(params)
  return {
    id: randomId(),
    name,
    params: Object.fromEntries(pairs.filter(([key]) => !isHanded(key))),
    memoryOnly: Object.fromEntries(pairs.filter(([key]) => isHanded(key))),
  }
}

// Whoever opened a page waits for it here.

const closeCallbacks = new Map<string, (answer: unknown) => void>()
const returnValues = new Map<string, unknown>()

function setEntries(entries: Entry[], isReset = false): Promise<unknown> {
  const left = stack.entries.filter(entry => !entries.includes(entry))
  const opened = entries.at(-1)!
  const isNew = !stack.entries.includes(opened)
  stack.entries = entries
  stack.isReset = isReset
  stack.notifyListeners()
  void writeHistory()
  for (const { id } of left) {
    closeCallbacks.get(id)?.(returnValues.get(id))
    closeCallbacks.delete(id)
    returnValues.delete(id)
  }
  return isNew ? new Promise(resolve => closeCallbacks.set(opened.id, resolve)) : Promise.resolve()
}

// The way back: one list for pages, dialogs and sheets.

interface BackHandler {
  page: string | undefined
  handler: () => boolean
}
let backHandlers: BackHandler[] = []

/**
 * The newest handler of the page on top is asked first; true means that it took the step, or refuses it.
 * Gives the way to take it out again. Components call `useBackHandler`.
 */
export function addBackHandler(page: string | undefined, handler: () => boolean) {
  const added = { page, handler }
  backHandlers.push(added)
  return () => {
    backHandlers = backHandlers.filter(each => each !== added)
  }
}

const runBackHandlers = () => backHandlers.toReversed().some(({ page, handler }) => page === stack.top?.id && handler())

/** An arrow on the screen. */
export function back() {
  if (!runBackHandlers()) pop()
}

/** Android's back key. False when there is nothing left to go back from. */
export function handleBackKey() {
  if (stack.entries.length < 2) return runBackHandlers()
  back()
  return true
}

// The browser's history follows the stack: what is shown never waits for it.

/** A browser keeps so many places, and drops the oldest. */
const maxPositions = 50

let writtenEntries: Entry[] = []
let currentPosition = 0
let oldestPosition = 0
/** By how much a place's number is ahead of its page's: more than none once a place that was wanted had been dropped. */
let positionOffset = 0
let onArrival: (() => void) | undefined
let writing = Promise.resolve()

function goInHistory(steps: number) {
  currentPosition += steps
  return new Promise<void>(resolve => {
    onArrival = resolve
    history.go(steps)
  })
}

/** Goes back to the last place that still holds true and writes from there. What one time fails is written with the next. */
function writeHistory() {
  writing = writing
    .catch(() => undefined)
    .then(async () => {
      const target = stack.entries
      const firstChange = target.findIndex((entry, place) => entry !== writtenEntries[place])
      const isCut = firstChange < 0
      const landing = isCut ? target.length : firstChange + 1
      // nobody arrives at a place that was dropped: the oldest one takes its page
      const isDropped = positionOffset + landing < oldestPosition
      if (isDropped) positionOffset = oldestPosition - landing
      if (positionOffset + landing < currentPosition) await goInHistory(positionOffset + landing - currentPosition)
      for (const [place, entry] of [...target.entries()].slice(isCut && !isDropped ? landing : landing - 1)) {
        const next = positionOffset + place + 1
        oldestPosition = Math.max(oldestPosition, next - maxPositions + 1)
        const state: Place = {
          position: next,
          stack: target.slice(0, place + 1).map(({ memoryOnly: _, ...kept }) => kept),
          oldest: oldestPosition,
        }
        const address = buildAddress<PageName>(entry.name, entry.params as never)
        if (next === currentPosition) history.replaceState(state, '', address)
        else history.pushState(state, '', address)
        currentPosition = next
      }
      writtenEntries = target
    })
  return writing
}

function onPopState({ state }: PopStateEvent) {
  const here = (state as Place | null) ?? { position: 0, stack: [], oldest: 0 }
  const { position: place, stack: kept } = here
  // more was opened since it was written, and older places were dropped for that
  if (here.oldest < oldestPosition) history.replaceState({ ...here, oldest: oldestPosition } satisfies Place, '')
  if (onArrival) {
    // a quick second press on "back" came between
    if (place !== currentPosition) return history.go(currentPosition - place)
    onArrival()
    onArrival = undefined
    return
  }
  const steps = place - currentPosition
  // What lies ahead was closed: an order that is placed, a customer who signed out. It stays closed.
  const isRefused = steps > 0 || runBackHandlers()
  currentPosition = place
  if (isRefused) {
    writing = writing.then(() => goInHistory(-steps))
  } else if (kept.length) {
    writtenEntries = writtenEntries.slice(0, kept.length)
    void setEntries(stack.entries.slice(0, kept.length))
  } else {
    history.back()
  }
}

/** Takes up the stack that a reload left in the history; false when there is none. */
export function restoreStack() {
  addEventListener('popstate', onPopState)
  const place = history.state as Place | null
  if (!place?.position) {
    history.replaceState({ position: 0, stack: [], oldest: 0 } satisfies Place, '')
    return false
  }
  writtenEntries = place.stack
  currentPosition = place.position
  oldestPosition = place.oldest
  positionOffset = currentPosition - writtenEntries.length
  const kept = getRestorableEntries(place.stack.filter(entry => entry.name in pages))
  if (!kept.length) return false
  void setEntries(kept)
  return true
}

// Chunks: a page that was fetched ahead is drawn at once.

const loadedPages = new Map<PageName, ComponentType<never>>()

export const getLoadedPage = (name: PageName) => loadedPages.get(name)

/** For a page whose code came with the start. */
export const registerPage = <Name extends PageName>(name: Name, component: ComponentType<Pages[Name]>) =>
  void loadedPages.set(name, component as ComponentType<never>)

/** Fetches a page's code before it is needed. */
export async function preload(name: PageName) {
  if (!loadedPages.has(name)) loadedPages.set(name, (await pages[name].load()) as ComponentType<never>)
}

/** Fetches likely pages while the phone has nothing else to do, and nobody waits for an answer. */
export function preloadWhenIdle(...names: PageName[]) {
  void whenNetworkIdle().then(() => {
    // a chunk that can't be had now is asked for again when its page opens
    for (const name of names) whenIdle(() => preload(name).catch(() => undefined))
  })
}
