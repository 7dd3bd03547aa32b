/*
 * Runs the page stack against a simulated browser history, to check that both still match after
 * "back", "forward", dropped positions and a reload. The stack changes at once, but the history
 * follows in queued updates, so the tests call `waitForHistory` before they move the browser. The
 * tests share one history and one stack, so positions continue from test to test, while
 * `replaceAll` gives each a known first page.
 */
import { expect, test, vi } from 'vitest'
import { wait } from '#/platform/wait'
import { addBackHandler, pop, popUntil, push, replaceAll, restoreStack, stack } from './stack'

/** Behaves like Chromium's history: it keeps 50 positions, and a move to one that doesn't exist does nothing. */
class ShortHistory {
  states: unknown[] = [null]
  index = 0

  get state() {
    return this.states[this.index]
  }

  replaceState(state: unknown) {
    this.states[this.index] = state
  }

  pushState(state: unknown) {
    // Drops the positions after the current one, then the oldest above 50. With 50 states and
    // index 49, a push leaves 50 states and the index at 49.
    this.states = [...this.states.slice(0, this.index + 1), state].slice(-50)
    this.index = this.states.length - 1
  }

  back = () => this.go(-1)

  go(steps: number) {
    if (!(this.index + steps in this.states)) return
    this.index += steps
    // The event comes later, as in a browser, and reads the state only then: after two quick
    // moves, both events carry the final state.
    setTimeout(() => dispatchEvent(new PopStateEvent('popstate', { state: this.state })))
  }
}

const browser = new ShortHistory()
// Must come before `restoreStack`, which reads and writes `history` at once.
vi.stubGlobal('history', browser)
restoreStack()

const openPages = () => stack.entries.map(({ name }) => name)
/** The pages that a reload would restore. */
const storedPages = () => (browser.state as typeof stack & { stack: typeof stack.entries }).stack.map(({ name }) => name)
const waitForHistory = () => vi.waitFor(() => expect(storedPages()).toEqual(openPages()))

test.each([
  ['goes back from the page after an order, which opens the home instead of closing,', 'FinishOrderPage'],
  ['goes back from the home of a new tab, where there is nothing before the shop,', 'HomePage'],
] as const)('a customer who %s can still go back from the next page', async (_, firstPage) => {
  void replaceAll(firstPage)
  await waitForHistory()
  const removeBackHandler = addBackHandler(stack.top!.id, () => {
    if (firstPage === 'HomePage') return false
    void replaceAll('HomePage')
    return true
  })
  browser.back()
  // With the home, "back" changes no page that `waitFor` could look for, so give the events a
  // fixed time.
  await wait(20)
  removeBackHandler()

  void push('SearchPage')
  await waitForHistory()
  browser.back()
  await vi.waitFor(() => expect(openPages()).toEqual(['HomePage']))
})

test('a customer who opens more pages than the browser remembers can still go back to each of them', async () => {
  void replaceAll('HomePage')
  for (let opened = 1; opened < 60; opened++) void push('OrdersPage')
  await waitForHistory()
  // the browser has dropped the position of the home, and some after it
  popUntil('HomePage')
  await waitForHistory()
  expect(openPages()).toEqual(['HomePage'])

  // "forward" doesn't open closed pages again
  browser.go(1)
  // `go` has already set the index to 1, so this passes only after the app has moved the browser
  // back.
  await vi.waitFor(() => expect(browser.index).toBe(0))
  void push('CartPage')
  await waitForHistory()
  browser.back()
  await vi.waitFor(() => expect(openPages()).toEqual(['HomePage']))

  for (let opened = 1; opened < 60; opened++) void push('OrdersPage')
  await waitForHistory()
  // after a reload, the app knows only what the state of this position tells
  browser.back()
  await vi.waitFor(() => expect(openPages()).toHaveLength(59))
  restoreStack()
  // The 60 pages had positions 11 to 70, so the oldest one left is 21. After the step back to 69,
  // the new page must go to 21: a move to 20 would do nothing, and the update would wait forever.
  void replaceAll('CategoriesPage')
  await waitForHistory()
  void push('CartPage')
  await waitForHistory()
  browser.back()
  await vi.waitFor(() => expect(openPages()).toEqual(['CategoriesPage']))
})

test('"back" closes one page at a time, also after the customer has pressed it while the app was closing a page', async () => {
  void replaceAll('HomePage')
  for (let opened = 1; opened < 4; opened++) void push('OrdersPage')
  await waitForHistory()
  pop()
  // Both steps happen before the queued update for `pop` starts. Its first move therefore ends at
  // a wrong position, and `moveInHistory` has to move again.
  browser.back()
  browser.back()
  await waitForHistory()
  // Only `pop` has closed a page: 4 - 1 = 3.
  expect(openPages()).toHaveLength(3)
  browser.back()
  await vi.waitFor(() => expect(openPages()).toHaveLength(2))
})
